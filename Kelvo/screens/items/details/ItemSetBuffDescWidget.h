#pragma once
#include "engine/assets/Asset.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct ItemSetBuffData;
}

namespace Kelvo {

class SmartGrid;
class TabMenu;
class TabMenuGroup;

// One step of the bonus for a full set.
class SetItemListItem : public Component {
 public:
  Live<Image> icon, cardImg, deco_bg, strengthen_icon, grade_icon;
  Live<Label> tmp_desc, tmp_type, tmp_value;
  Live<Node> selectedObj;  // highlights the step that the character has reached
  FIELDS(icon, cardImg, deco_bg, strengthen_icon, grade_icon, tmp_desc, tmp_type, tmp_value, selectedObj)
  void plain(Node& node);
  void Set(bool isSelected, const ItemSetBuffData& buff);
};

// The bonuses for a full set. They depend on the lowest strengthening and the lowest grade of all worn items.
class ItemSetBuffDescWidget : public WidgetBase {
 public:
  using Pictures = List<Asset<Sprite>>;
  Live<TabMenu> strengthenEffectTab, gradeEffectTab;
  Live<SmartGrid> grid_setitem;
  Pictures grade_icons = empty, strengthen_icons = empty;  // one per step
  // One picture for the step that the character has reached, and one for all others.
  Pictures strengthen_deco = empty, grade_deco = empty;
  FIELDS(strengthenEffectTab, gradeEffectTab, grid_setitem, grade_icons, strengthen_icons, strengthen_deco, grade_deco)

  using Steps = List<Ptr<const ItemSetBuffData>>;
  static Steps stepsOf(bool isGradeType);  // weakest first

  void Set(const Ref<MonsterInfo>& who, Live<TabMenu> selectedTab);  // scrolls to the top
  Live<TabMenu> current_tab() const;
  void DoInvalidate() override;

 private:
  void OnInit();
  void show(const Ref<MonsterInfo>& who, Live<TabMenu> selectedTab);
  void showPictures(SetItemListItem& card, const ItemSetBuffData& step, bool isReached) const;
  Ref<TabMenuGroup> tabs_;
};

}  // namespace Kelvo
