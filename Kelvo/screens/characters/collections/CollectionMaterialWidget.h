#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

class CollectionNotifierWidget;
class ItemIconWidget;

// A slot of a collection: what it asks for, and how much of that it has.
class CollectionMaterialWidget : public WidgetBase {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_num;
  Live<Node> canCompleted, completed, completedAll;  // there is something for it; it is full; the collection is
  Live<CollectionNotifierWidget> notifier;
  Live<Node> fxObtain;
  bool handleEvent = true;  // false: presses go to what lies behind
  FIELDS(icon, tmp_num, canCompleted, completed, completedAll, notifier, fxObtain, handleEvent)
  static void plain(Node& node);

  Callback<int> onClick;  // with its place in the collection
  void Set(Ptr<const CollectionData> collection, int matIdx);
  void setObtained();  // plays the effect

  void onWake() override;
  void onDisable() override;

 private:
  void openTooltip();
  Routine obtain();
  Ptr<const CollectionData> collection_;
  int matIdx_ = 0;
};

}  // namespace Kelvo
