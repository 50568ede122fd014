#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace KelvoBattleLib {
struct EventDataInfo;
}

namespace Kelvo {

// The server's happy hours.
class GlobalDropManager : public Module<GlobalDropManager>, public IReceiveFilter {
 public:
  ENUM(HotTimeType, None, Exp, FieldDrop, ItemCombine, ItemStrengthen, PetCombine, VehicleCombine, CraftGrade,
       CraftTier, CraftSocket);
  Event<> onChanged;

  float rate(HotTimeType type) const { return rates_.get(type); }  // 0.5 for half as much again
  bool anyHottime() const { return rates_.size() > 0; }
  const List<Ref<EventDataInfo>>& GetActivateds() const { return activateds_; }
  List<std::pair<HotTimeType, float>> GetList() const;

  Routine Init() override;
  void OnLogIn(const Ref<TeamInfo>& team) override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onFrame() override;

 private:
  void update();
  List<Ref<EventDataInfo>> all_ = empty, activateds_ = empty;
  Dict<HotTimeType, float> rates_ = empty;  // those above 0
  uint32_t lastUpdate_ = 0;
};

}  // namespace Kelvo
