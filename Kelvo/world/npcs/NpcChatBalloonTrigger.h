#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

ENUM(NpcChatType, None = -1, Greeting1, Greeting2, QuestStart, QuestAccept, QuestComplete, Count, TaskComplete);

// Notices when the hero stays near somebody who has something to say.
class NpcChatBalloonTrigger : public Component {
 public:
  struct IHandler {
    virtual ~IHandler() = default;
    virtual void onStay() = 0;
    virtual void onQuestProcess(NpcChatType type) = 0;
  };
  static void AddTo(Node& object, Live<IHandler> handler, bool triggerable);
  static void UpdateTriggers(const Vector3& heroPos);  // in each frame; far away when there is no hero
  void fireQuestAccept();
  void fireQuestComplete();
  void fireTaskComplete();
};

}  // namespace Kelvo
