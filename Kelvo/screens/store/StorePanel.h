#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct StoreData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class StorePanel : public WidgetBase {
 public:
  void Set(const List<Ptr<const StoreData>>& /*stores*/, Callback<Ptr<const StoreData>> /*onPicked*/) {}
};

}  // namespace Kelvo
