#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct RewardInfo;
struct StoreData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Turns over what was bought, card by card.
class StoreResultWindow : public WidgetWindow {
 public:
  struct IRecombineWidget {
    virtual ~IRecombineWidget() = default;
    virtual int GetGrade() = 0;
    virtual int GetCombineableCount() = 0;
    virtual void DoRecombine() = 0;
  };
  static Live<StoreResultWindow> showResultEff(const Ref<RewardInfo>& /*reward*/, uint64_t /*mailTarget*/,
                                               int /*highGrade*/, Callback<> onClose) {
    onClose();
    return nullptr;
  }
  // The same for a reward that the character has already; none while there are no cards.
  static Live<StoreResultWindow> showCards(const Ref<RewardInfo>& /*reward*/, uint64_t /*mailTarget*/) {
    return nullptr;
  }
  void SetRebuy(const StoreData& /*entry*/) {}  // offers to buy it once more
  void SetRecombine(Live<IRecombineWidget> /*widget*/) {}
};

}  // namespace Kelvo
