#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

ENUM(NpcChatType, None = -1, Greeting1, Greeting2, QuestStart, QuestAccept, QuestComplete, Count, TaskComplete);

// Detects when the hero stays near an NPC that has something to say. The NPC greets after half a second. It greets
// again only if the hero leaves at least five seconds later, and then returns.
class NpcChatBalloonTrigger : public Component {
 public:
  struct IHandler {
    virtual ~IHandler() = default;
    virtual void onStay() = 0;
    virtual void onQuestProcess(NpcChatType type) = 0;
  };
  static constexpr float radius = 5;  // horizontal distance

  // Resets the trigger if there is one already. If `triggerable` is false, the NPC doesn't greet, but still reacts to
  // quests.
  static void AddTo(Node& object, Live<IHandler> handler, bool triggerable);
  // Call this in each frame; if there is no hero, pass a distant position.
  static void UpdateTriggers(const Vector3& heroPos);
  bool CheckIn(const Vector3& pos) const;

  void OnEnter();
  void OnExit();
  void onPlayerStay();
  void fireQuestAccept() { notify(NpcChatType::QuestAccept); }
  void fireQuestComplete() { notify(NpcChatType::QuestComplete); }
  void fireTaskComplete() { notify(NpcChatType::TaskComplete); }

  void onEnable() override { _triggers.add(*this); }
  void onDisable() override { _triggers.remove(*this); }

 private:
  static constexpr float stayTriggerTime = 0.5f, triggerTerm = 5;  // in seconds
  Routine stay();
  void notify(NpcChatType type);

  static inline List<Live<NpcChatBalloonTrigger>> _triggers = empty;  // all active triggers
  Live<IHandler> handler_;
  float stayElaps_ = 0;  // seconds since the greeting
  bool triggerable_ = false, entered_ = false;
  Handle staying_;
};

}  // namespace Kelvo
