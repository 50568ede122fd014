#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct StoreData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Something that is sold.
class StoreListItem : public WidgetBase {
 public:
  Callback<Ptr<const StoreData>> callback;
  void Set(Ptr<const StoreData> /*data*/, bool /*isSelected*/) {}
};

}  // namespace Kelvo
