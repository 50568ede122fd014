#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"

namespace Kelvo {

// The server's hot times: periods with better drops or chances.
class GlobalDropManager : public Module<GlobalDropManager>, public IReceiveFilter {
 public:
  Event<> onChanged;

  float rate(HotTimeType type) const { return rates_.get(type); }  // bonus as a fraction, such as 0.5 for 50% more
  float hotTimeItemCombineRate() const { return rate(HotTimeType::ItemCombine); }
  float hotTimeStrengthenRate() const { return rate(HotTimeType::ItemStrengthen); }
  float hotTimePetCombineRate() const { return rate(HotTimeType::PetCombine); }
  float hotTimeVehicleCombineRate() const { return rate(HotTimeType::VehicleCombine); }
  bool anyHottime() const { return rates_.size() > 0; }
  const List<Ref<EventDataInfo>>& GetActivateds() const { return activateds_; }
  List<std::pair<HotTimeType, float>> GetList() const;

  // Calls the method at once and after each change.
  template <class X, class M>
  void Subscribe(X& object, M method) {
    onChanged.add(object, method);
    std::invoke(method, object);
  }

  Routine Init() override { co_return; }
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onFrame() override;

 private:
  void update();
  List<Ref<EventDataInfo>> all_ = empty, activateds_ = empty;
  Dict<HotTimeType, float> rates_ = empty;  // contains only rates above 0
  uint32_t lastUpdate_ = 0;
};

}  // namespace Kelvo
