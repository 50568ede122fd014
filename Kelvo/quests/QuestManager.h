#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct QuestInfo;
struct QuestTotalInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class HeroBehaviour;

// Decides on which task the hero works by himself.
class QuestManager : public Living {
 public:
  static inline Live<QuestManager> instance;
  Event<const Ref<QuestInfo>&, const Ref<QuestTotalInfo>&> OnQuestChanged;  // the active one, and all
  Event<int> OnQuestDungeonFailed;
  virtual void fireQuestChanged(bool /*cheat*/) {}
  virtual void fireQuestDungeonFailed(int questId) { OnQuestDungeonFailed.raise(questId); }
  virtual Ref<QuestInfo> activeQuest() const = 0;  // on which he works
  virtual void Update(float deltaTime) = 0;        // in each frame in which the hero may act
  virtual void OnHeroBehave(const Ref<HeroBehaviour>& newBehaviour) = 0;
  virtual void releaseQuest() {}  // he works on none
  virtual void activateQuest(const Ref<QuestInfo>& /*quest*/, bool /*fromServer*/) {}
};

}  // namespace Kelvo
