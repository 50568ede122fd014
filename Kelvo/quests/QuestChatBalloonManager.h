#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class WorldProxy;

// What people on a field say about the player's quests.
class QuestChatBalloonManager : public Living {
 public:
  static inline Live<QuestChatBalloonManager> instance;
  virtual void init(WorldProxy& worldProxy) = 0;
  virtual void release() = 0;
};

}  // namespace Kelvo
