#pragma once
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

class CollectionNotifierWidget;
class SmartGrid;
class TabMenu;

// A collection in a list.
class CollectionListItem : public WidgetBase {
 public:
  Live<Image> icon;
  Live<Label> tmp_name;
  Live<Node> completed, selected;
  Live<Slider> progress;  // fraction of slots that are full
  Live<SmartGrid> materials;
  Live<CollectionNotifierWidget> notifier;
  List<Live<Image>> icons;   // icons of the abilities that it raises
  List<Live<Node>> iconBgs;  // backgrounds of `icons`
  FIELDS(icon, tmp_name, completed, selected, progress, materials, notifier, icons, iconBgs)
  void plain(Node& node);

  void Set(Ptr<const CollectionData> collection, bool isSelected);
};

// Lists the collections of one type, of which one is selected.
class CollectionListWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<TabMenu> includeCompleted;
  FIELDS(grid, includeCompleted)
  void plain(Node& node);

  Event<> onClicked;  // raised when the player selects a collection
  void Set(CollectionType type);
  const Ptr<const CollectionData>& selected() const { return selected_; }

  void DoInvalidate() override;
  void onWake() override;

 private:
  void OnToggled(TabMenu& toggle);
  CollectionType type_ = CollectionType::Costume;
  Ptr<const CollectionData> selected_;
  TestClick cheatClick_{3, 1};
};

}  // namespace Kelvo
