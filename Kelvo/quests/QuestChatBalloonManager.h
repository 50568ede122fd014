#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

class LobbyNpc;
class WorldProxy;
struct QuestChatBalloonData;

// Speech balloons of NPCs about the task at which the hero works. Nobody has decided yet how that looks, so nothing is
// shown.
class QuestChatBalloonManager {
 public:
  // For as long as the token is kept; the proxy has to outlive it.
  [[nodiscard]] static Subscription init(WorldProxy& worldProxy);

 private:
  static void OnQuestChanged(const WorldProxy& worldProxy, const Ref<QuestInfo>& activeQuest);
  static void ShowChatBalloon(LobbyNpc&, const QuestChatBalloonData&) {}
};

}  // namespace Kelvo
