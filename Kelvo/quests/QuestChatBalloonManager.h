#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

class LobbyNpc;
class WorldProxy;
struct QuestChatBalloonData;

// Chat balloons of NPCs about the task of the active quest. Their look isn't defined yet, so nothing is shown.
class QuestChatBalloonManager {
 public:
  // Active until the returned Subscription is destroyed. The proxy must exist longer.
  [[nodiscard]] static Subscription init(WorldProxy& worldProxy);

 private:
  static void OnQuestChanged(const WorldProxy& worldProxy, const Ref<QuestInfo>& activeQuest);
  static void ShowChatBalloon(LobbyNpc&, const QuestChatBalloonData&) {}
};

}  // namespace Kelvo
