#pragma once
#include "Kelvo/battle/control/HeroBehaviour.h"

namespace KelvoBattleLib {
struct QuestTask;
}

namespace Kelvo {

class LobbyNpc;
struct IPopupQueue;

// Carries out one task of a quest: leads the hero to its place, plays its dialog, and does what it asks until the
// server has counted it. Used as it is, it only waits for that. Times are real seconds.
class QuestBehaviour : public HeroBehaviour {
 public:
  // Behaviour for the quest's present task: perhaps go to another field first. None for what he can't do by himself.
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
    float dist = 0;  // so near he is there
  };
  virtual Place getQuestPosition(Monster& hero);  // at the task's NPC, or where he stands
  // At the place, after the dialog. Seconds since then are `elapsed()`.
  virtual void onStart(Monster& /*hero*/, SkillUseHandler& /*useHandler*/) {}
  virtual Status onAction(Monster& /*hero*/, SkillUseHandler& /*useHandler*/, bool /*isIdle*/) {
    return Status::Processing;
  }
  virtual void onStop(Monster* /*hero*/, SkillUseHandler& /*useHandler*/) {}  // also when he never came so far

  Ptr<const QuestTask> task() const;
  Live<LobbyNpc> npc() const { return npc_; }
  void setNpc(Live<LobbyNpc> npc) { npc_ = npc; }
  float elapsed() const { return elapsed_; }
  bool acts() const { return questActionStarted_; }
  static Status fail(const char* toast);
  // The server has refused what counted as done here. The hero stops, or he would ask again and again.
  void takeBack(int count);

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

// Wait in a dungeon until the hero has left it for an open field.
class WaitForFieldBehaviour : public HeroBehaviour {
 public:
  explicit WaitForFieldBehaviour(Text fieldId) : fieldId_(std::move(fieldId)) {}
  Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 private:
  const Text fieldId_;
};

}  // namespace Kelvo
