#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct QuestInfo;
}

namespace Kelvo {

class HeroBehaviour;

// Decides on which task the hero works by himself.
class QuestManager : public Living {
 public:
  static inline Live<QuestManager> instance;
  virtual Ref<QuestInfo> activeQuest() const = 0;  // on which he works
  virtual void Update(float deltaTime) = 0;        // in each frame in which the hero may act
  virtual void OnHeroBehave(const Ref<HeroBehaviour>& newBehaviour) = 0;
  virtual void releaseQuest() {}  // he works on none
  virtual void activateQuest(const Ref<QuestInfo>& /*quest*/, bool /*fromServer*/) {}
};

}  // namespace Kelvo
