#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"

namespace Kelvo {

// Keeps the cooldowns of the gathering points in the current field.
class HarvestManager : public Living, public IReceiveFilter {
 public:
  static inline Live<HarvestManager> instance;
  static void init();
  void listen();  // called at each sign-in and battle stage, since either may create a new client

  virtual bool IsInCooltime(uint64_t npcUid);
  virtual void AddCooltime(uint64_t npcUid, float seconds);
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  List<HarvestCooltime> list_ = empty;
};

}  // namespace Kelvo
