#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

// Whether any collection can go on. It looks at all of them, so it is asked when something has changed.
struct CollectionNotifier : Notifier {
  int check() override;
};

// The badge of a slot, of a collection, or of all those of a type.
class CollectionNotifierWidget : public NotifierWidget {
 public:
  FIELDS(base<NotifierWidget>(this))
  CollectionNotifierWidget() { types = {NotifierManager::NotifyType::Collection}; }

  void Set(Ptr<const CollectionData> collection, int matIdx = -1);  // less than 0 for the whole collection
  void Set(CollectionType type);
  int Check() override;

 private:
  Ptr<const CollectionData> collection_;
  int matIdx_ = -1;
  CollectionType type_{};
};

}  // namespace Kelvo
