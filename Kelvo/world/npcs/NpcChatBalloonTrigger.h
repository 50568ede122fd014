#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

ENUM(NpcChatType, None = -1, Greeting1, Greeting2, QuestStart, QuestAccept, QuestComplete, Count, TaskComplete);

// Notices when the hero stays near somebody who has something to say. He greets half a second after the hero came, and
// again only when the hero leaves later than five seconds after that, and comes back.
class NpcChatBalloonTrigger : public Component {
 public:
  struct IHandler {
    virtual ~IHandler() = default;
    virtual void onStay() = 0;
    virtual void onQuestProcess(NpcChatType type) = 0;
  };
  static constexpr float radius = 5;  // on the ground

  // One that is there already is bound anew. One that can't be triggered only tells of quests.
  static void AddTo(Node& object, Live<IHandler> handler, bool triggerable);
  static void UpdateTriggers(const Vector3& heroPos);  // in each frame; far away when there is no hero
  bool CheckIn(const Vector3& pos) const;

  void OnEnter();
  void OnExit();
  void onPlayerStay();
  void fireQuestAccept() { tell(NpcChatType::QuestAccept); }
  void fireQuestComplete() { tell(NpcChatType::QuestComplete); }
  void fireTaskComplete() { tell(NpcChatType::TaskComplete); }

  void onEnable() override { _triggers.add(*this); }
  void onDisable() override { _triggers.remove(*this); }

 private:
  static constexpr float stayTriggerTime = 0.5f, triggerTerm = 5;  // seconds
  Routine stay();
  void tell(NpcChatType type);

  static inline List<Live<NpcChatBalloonTrigger>> _triggers = empty;  // that are switched on
  Live<IHandler> handler_;
  float stayElaps_ = 0;  // seconds since he greeted
  bool triggerable_ = false, entered_ = false;
  Handle staying_;
};

}  // namespace Kelvo
