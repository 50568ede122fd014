#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"

namespace Kelvo {

// Knows which points of this field can't be gathered yet.
class HarvestManager : public Living, public IReceiveFilter {
 public:
  static inline Live<HarvestManager> instance;
  static void init();
  void listen();  // at each sign-in and battle stage: either may bring another client

  virtual bool IsInCooltime(uint64_t npcUid);
  virtual void AddCooltime(uint64_t npcUid, float seconds);
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  List<HarvestCooltime> list_ = empty;
};

}  // namespace Kelvo
