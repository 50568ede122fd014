#pragma once
#include "Kelvo/quests/QuestBehaviour.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

// Behaviours of the hero for each kind of quest task.
namespace Kelvo {

class LobbyNpcMove;

// --- with people: QuestErrands.cpp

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

// Brings people to the end of their path. They wait for him, but he mustn't stay behind too far.
class QuestBehaviour_Follow : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  bool canRideVehicle() const override { return false; }
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
  void stop(Monster* hero, SkillUseHandler& useHandler) override;  // he may walk on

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

// --- with monsters and ore: QuestHunts.cpp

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

// As the rules of the dungeon say.
class QuestBehaviour_ClearDungeon : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  Place getQuestPosition(Monster& hero) override;
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
  void onStop(Monster* hero, SkillUseHandler& useHandler) override;
};

// --- on other screens: QuestScreens.cpp

class QuestBehaviour_Reward : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 private:
  Ref<IPopupQueue> popUp_;
};

// Gives up when the player closes the window.
class QuestBehaviour_Window : public QuestBehaviour {
 public:
  QuestBehaviour_Window(Ref<QuestInfo> quest, std::string_view window)
      : QuestBehaviour(std::move(quest)), window_(window) {}
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 private:
  const std::string_view window_;  // its class
};

class QuestBehaviour_BuyCostume : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  void onStart(Monster& hero, SkillUseHandler& useHandler) override;
};

// Leaves the player at the door of a dungeon or an arena.
class QuestBehaviour_Dungeon : public QuestBehaviour {
 public:
  using QuestBehaviour::QuestBehaviour;
  Status onAction(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
};

}  // namespace Kelvo
