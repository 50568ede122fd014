#pragma once
#include "Kelvo/core/contents/AcquirableInfoManager.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class SmartGrid;

// A place where an item can be had. A press leads there, and closes the details around it.
class AcquirableListItem : public Component {
 public:
  using Source = Ref<AcquirableInfoManager::AcquirableData>;
  Live<Label> text;
  FIELDS(text)
  void Set(const Source& source);
  void OnClick();
  void onWake() override;

 private:
  Source data_;
};

class AcquirableListWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  static void plain(Node& node);
  void Set(ItemType itemType);  // hides it when there is none
};

}  // namespace Kelvo
