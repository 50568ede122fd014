#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"

namespace Kelvo {

// Badges for recipes that the player hasn't viewed yet: on the recipe's row, and on the tab of its trade.
class CraftNotifierWidget : public LocalSavedNotifierWidget<CraftData> {
 public:
  FIELDS(base<NotifierWidget>(this))
  Ptr<const CraftData> data;
  void Set(Ptr<const CraftData> recipe) { data = recipe; }
  Text id() const override { return data ? data->notifierId : Text(); }
};

class CraftTabNotifierWidget : public LocalSavedNotifierCategoryWidget<CraftData> {
 public:
  FIELDS(base<NotifierWidget>(this))
  void Set(JobType job) { category_ = toText(job); }
  Text category() const override { return category_; }

 private:
  Text category_;
};

// The menu has no badge for crafting.
struct CraftNotifier : Notifier {
  int check() override { return 0; }
};

}  // namespace Kelvo
