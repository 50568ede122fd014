#pragma once
#include "Kelvo/quests/QuestBehaviour.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

// The hero's behaviours for all kinds of quest tasks.
namespace Kelvo {

class LobbyNpcMove;

// --- NPCs, see QuestNpcBehaviours.cpp

class QuestBehaviour_StartQuest : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
};

class QuestBehaviour_VisitNpc : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
  void onStop(Monster* hero, SkillUseHandler& useHandler) override;

 private:
  float needTime_ = 0;
  bool sent_ = false;
};

class QuestBehaviour_Dialog : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
};

// Escorts NPCs to the end of their path. They wait for the hero, but the task fails if the hero gets too far away.
class QuestBehaviour_Follow : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  bool canRideVehicle() const override { return false; }
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
  void stop(Monster* hero, SkillUseHandler& useHandler) override;  // the hero may continue walking

 private:
  void arrive();

  List<Live<LobbyNpcMove>> moves_ = empty;
  Vector3 heroMoveTarget_;
};

class QuestBehaviour_CharacterLevelUp : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 private:
  bool sent_ = false;
};

// --- monsters, resources and dungeons, see QuestBattleBehaviours.cpp

class QuestBehaviour_HuntMonster : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  Place getQuestPosition(Monster& hero) override;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
};

class QuestBehaviour_Resource : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  Place getQuestPosition(Monster& hero) override;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 private:
  float reach_ = 0;
};

class QuestBehaviour_EnterDungeon : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
};

// Clears a dungeon, using the rules of its mode.
class QuestBehaviour_ClearDungeon : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  Place getQuestPosition(Monster& hero) override;
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
  void onStop(Monster* hero, SkillUseHandler& useHandler) override;
};

// --- other screens, see QuestScreenBehaviours.cpp

class QuestBehaviour_Reward : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 private:
  Ref<IPopupQueue> popUp_;
};

// Opens a window, and fails when the player closes it.
class QuestBehaviour_Window : public QuestBehaviour {
 public:
  QuestBehaviour_Window(Ref<QuestInfo> quest, std::string_view window)
      : QuestBehaviour(std::move(quest)), window_(window) {}
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 private:
  const std::string_view window_;  // class name
};

class QuestBehaviour_BuyCostume : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
};

// Leads the player to the entrance of a dungeon or an arena.
class QuestBehaviour_Dungeon : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
};

}  // namespace Kelvo
