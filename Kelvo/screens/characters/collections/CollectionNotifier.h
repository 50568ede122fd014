#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

// Checks whether any collection can be continued. It goes through all of them, so it only runs after changes.
struct CollectionNotifier : Notifier {
  int check() override;
};

// Badge of a slot, of a collection, or of all collections of a type.
class CollectionNotifierWidget : public NotifierWidget {
 public:
  FIELDS(base<NotifierWidget>(this))
  CollectionNotifierWidget() { types = {NotifierManager::NotifyType::Collection}; }

  void Set(Ptr<const CollectionData> collection, int matIdx = -1);  // a negative index stands for the whole collection
  void Set(CollectionType type);
  int Check() override;

 private:
  Ptr<const CollectionData> collection_;
  int matIdx_ = -1;
  CollectionType type_{};
};

}  // namespace Kelvo
