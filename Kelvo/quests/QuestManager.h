#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace KelvoBattleLib {
struct QuestTotalInfo;
struct UpdateQuestNotify;
}  // namespace KelvoBattleLib

namespace Kelvo {

class HeroBehaviour;
class HeroController;

// Decides on which quest the hero works by himself. There is one for the whole run, and it hears first what the server
// says about quests.
class QuestManager : public Living, public IReceiveFilter {
 public:
  static inline Live<QuestManager> instance;
  static void init();                         // makes it
  void init(Ref<HeroController> controller);  // of each hero who comes into a battle; the quest goes on with him

  Event<const Ref<QuestInfo>&, const Ref<QuestTotalInfo>&> OnQuestChanged;  // the active one, and all
  Event<int> OnQuestDungeonFailed;                                          // the quest's number
  static void fireQuestChanged(bool cheat);  // to all who listen, and to people in the field
  void fireQuestDungeonFailed(int questId) { OnQuestDungeonFailed.raise(questId); }

  static Ref<QuestTotalInfo> all();  // of the character who is signed in
  const Ref<QuestInfo>& activeQuest() const { return activeQuest_; }
  // The hero begins to work on it, unless he can't now; without a quest he stops. By the server's word he may go on
  // fighting by himself until he is on his way.
  void activateQuest(const Ref<QuestInfo>& quest, bool fromServer);
  void releaseQuest() { activateQuest(nullptr, false); }
  static bool checkAvailable(const QuestInfo& quest);  // here and now; tells the player why not

  void Update();  // in each frame in which the hero may act
  void OnHeroBehave(const Ref<HeroBehaviour>& newBehaviour);
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  Ref<HeroBehaviour> createBehaviour(const Ref<QuestInfo>& quest) const;
  void OnQuestBehaviourCompleted(bool completed);
  void OnReceiveUpdateQuest(const UpdateQuestNotify& news);
  List<Ref<QuestInfo>> takeCompleted(QuestTotalInfo& quests);
  void goOnAfter(const QuestInfo& done, const QuestTotalInfo& quests);
  void celebrate(const List<Ref<QuestInfo>>& finished, QuestTotalInfo& quests) const;
  void Stop();
  bool isInList() const;

  Ref<HeroController> controller_;
  uint64_t teamId_ = 0;
  Ref<QuestInfo> activeQuest_;
  Ref<HeroBehaviour> questBehaviour_;  // for the active quest, also when it has ended
  bool rests_ = false;                 // nothing can be done for it here by himself
};

}  // namespace Kelvo
