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

// Manages the active quest, on which the hero works automatically. Exists for the whole run, and receives the server's
// quest messages before the screens do.
class QuestManager : public Living, public IReceiveFilter {
 public:
  static inline Live<QuestManager> instance;
  static void init();                         // creates the manager
  void init(Ref<HeroController> controller);  // called for each hero that enters a battle; the active quest continues

  Event<const Ref<QuestInfo>&, const Ref<QuestTotalInfo>&> OnQuestChanged;  // arguments: active quest, and all quests
  Event<int> OnQuestDungeonFailed;                                          // argument: id of the quest
  static void fireQuestChanged(bool cheat);  // notifies the listeners and the NPCs of the field
  void fireQuestDungeonFailed(int questId) { OnQuestDungeonFailed.raise(questId); }

  static Ref<QuestTotalInfo> all();  // quests of the signed-in character
  const Ref<QuestInfo>& activeQuest() const { return activeQuest_; }
  // Makes the hero work on the quest, or stop if it is null or not available. With `fromServer`, an automatic fight
  // continues until the behaviour for the quest starts.
  void activateQuest(const Ref<QuestInfo>& quest, bool fromServer);
  void releaseQuest() { activateQuest(nullptr, false); }
  // Whether the hero can work on it here; shows the reason to the player if not.
  static bool checkAvailable(const QuestInfo& quest);

  void Update();  // called in each frame in which the hero can act
  void OnHeroBehave(const Ref<HeroBehaviour>& newBehaviour);
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  Ref<HeroBehaviour> createBehaviour(const Ref<QuestInfo>& quest) const;
  void OnQuestBehaviourCompleted(bool completed);
  void OnReceiveUpdateQuest(const UpdateQuestNotify& news);
  List<Ref<QuestInfo>> takeCompleted(QuestTotalInfo& quests);
  void continueAfter(const QuestInfo& done, const QuestTotalInfo& quests);
  void showCompletion(const List<Ref<QuestInfo>>& finished, QuestTotalInfo& quests) const;
  void Stop();
  bool isInList() const;

  Ref<HeroController> controller_;
  uint64_t teamId_ = 0;
  Ref<QuestInfo> activeQuest_;
  Ref<HeroBehaviour> questBehaviour_;  // behaviour for the active quest; also kept after it has ended
  bool cannotContinueHere_ = false;    // the active quest can't be continued automatically here
};

}  // namespace Kelvo
