#pragma once
#include "Kelvo/battle/control/HeroBehaviour.h"

namespace KelvoBattleLib {
struct QuestTask;
}

namespace Kelvo {

class LobbyNpc;
struct IPopupQueue;

// Performs a task of a quest: moves the hero to its place, plays its dialog, and acts until the server has counted the
// task. This base class does nothing at the place but wait. Times are real seconds.
class QuestBehaviour : public HeroBehaviour {
 public:
  // Creates the behaviour for the current task of the quest, which may be to change the field first. Returns null for
  // tasks that the hero can't perform automatically.
  static Ref<HeroBehaviour> create(const Ref<QuestInfo>& quest, const FieldData& here);

  explicit QuestBehaviour(Ref<QuestInfo> quest) : quest_(std::move(quest)) {}
  const Ref<QuestInfo>& quest() const { return quest_; }

  bool alertAutoMove() const override { return place_.state == Place::PositionSet; }
  float GetAutoMoveRemainDist(Monster& hero) override;
  Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
  void start(Monster& hero, SkillUseHandler& useHandler, HeroController& controller) override;
  void stop(Monster* hero, SkillUseHandler& useHandler) override;

 protected:
  struct Place {
    enum State { Failed, PositionSet, Arrived } state;
    Vector3 pos;
    float dist = 0;  // distance at which the hero has arrived
  };
  virtual Place getQuestPosition(Monster& hero);  // position of the task's NPC, or Arrived if there is none
  // Called once at the place, after the dialog. `elapsed()` returns the seconds since then.
  virtual void onStart(Monster& /*hero*/, SkillUseHandler& /*useHandler*/) {}
  virtual Status onAction(Monster& /*hero*/, SkillUseHandler& /*useHandler*/, bool /*isIdle*/) {
    return Status::Processing;
  }
  virtual void onStop(Monster* /*hero*/, SkillUseHandler& /*useHandler*/) {}  // also called if onStart() wasn't

  Ptr<const QuestTask> task() const;
  Live<LobbyNpc> npc() const { return npc_; }
  void setNpc(Live<LobbyNpc> npc) { npc_ = npc; }
  float elapsed() const { return elapsed_; }
  bool hasStarted() const { return questActionStarted_; }
  static Status fail(const char* toast);
  // Resets the progress to `count` after the server has refused the task. Releases the quest, since the hero would
  // otherwise send the same request again and again.
  void revertProgress(int count);

 private:
  void playDialog();
  void onDlgEnded() { dlgEnded_ = true; }

  const Ref<QuestInfo> quest_;
  Place place_{Place::PositionSet, {}};
  Live<LobbyNpc> npc_;
  Ref<IPopupQueue> dlgQueue_;
  bool dlgEnded_ = false, questActionStarted_ = false;
  double lastTime_ = 0;
  float elapsed_ = 0;
};

// Waits in a dungeon until the hero has returned to an open field.
class WaitForFieldBehaviour : public HeroBehaviour {
 public:
  explicit WaitForFieldBehaviour(Text fieldId) : fieldId_(std::move(fieldId)) {}
  Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 private:
  const Text fieldId_;
};

}  // namespace Kelvo
