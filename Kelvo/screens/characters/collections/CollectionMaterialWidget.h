#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

class CollectionNotifierWidget;
class ItemIconWidget;

// A slot of a collection: the required item, and how many have been given.
class CollectionMaterialWidget : public WidgetBase {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_num;
  // Shown, in this order, if the player has a matching item, the slot is full, or the collection is completed.
  Live<Node> canCompleted, completed, completedAll;
  Live<CollectionNotifierWidget> notifier;
  Live<Node> fxObtain;
  bool handleEvent = true;  // if false, the slot doesn't handle clicks itself
  FIELDS(icon, tmp_num, canCompleted, completed, completedAll, notifier, fxObtain, handleEvent)
  void plain(Node& node);

  Callback<int> onClick;  // receives the slot's index
  void Set(Ptr<const CollectionData> collection, int matIdx);
  void setObtained();  // plays the effect of a completed collection

  void onWake() override;
  void onDisable() override;

 private:
  void openTooltip();
  Routine obtain();
  Ptr<const CollectionData> collection_;
  int matIdx_ = 0;
};

}  // namespace Kelvo
