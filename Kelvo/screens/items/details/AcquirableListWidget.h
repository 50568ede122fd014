#pragma once
#include "Kelvo/core/contents/AcquirableInfoManager.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class SmartGrid;

// A place where an item can be obtained. A press goes there and closes the surrounding details.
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
  void plain(Node& node);
  void Set(ItemType itemType);  // hides the widget if there are no places
};

}  // namespace Kelvo
