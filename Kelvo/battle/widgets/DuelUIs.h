#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"

namespace KelvoBattleLib {
struct ShowDownSingleBattleParam;
}

namespace Kelvo {

class ArenaVSWindow;
class AvatarWidget;
class ShowDownSingleVSWindow;

// Players against each other: first the window that shows them, then the fight.
class ArenaUI : public DungeonUI {
 public:
  float readyDuration = 3;  // seconds before the start at which the fight shows
  Live<Node> playing;
  Live<BattleTimer> timer;
  FIELDS(base<DungeonUI>(this), readyDuration, playing, timer)
  static void plain(Node& node);

  void init(Ref<BattleSimulation> simul) override;
  void setPlaying(bool on);
  bool vsWindowOpened() const;
  void startArea(int64_t /*pauseUntil*/) {}
  void OnExit() override { confirmReturn("confirm_exit_dungeon", "ArenaWindow"); }
  void onFrame() override;

 private:
  Live<ArenaVSWindow> vsWindow_;
};

// Who beat whom.
class ShowDownSingleKillPopUp : public Component {
 public:
  Live<AvatarWidget> killer, target;
  Live<Node> storm;  // in place of a killer
  FIELDS(killer, target, storm)
  static void plain(Node& node);
  void Set(uint64_t killerUid, uint64_t targetUid);  // 0 for the storm
};

class ShowDownSingleUI : public DungeonUI {
 public:
  float readyDuration = 3;
  Live<Node> playing;
  Live<BattleTimer> timer;
  Live<ShowDownSingleKillPopUp> killPopUp;  // a sample
  Live<Node> stormNotify;
  Live<Label> remainPlayer;
  FIELDS(base<DungeonUI>(this), readyDuration, playing, timer, killPopUp, stormNotify, remainPlayer)
  static void plain(Node& node);

  Ref<ShowDownSingleBattleParam> battleParam() const;  // none in another battle
  void init(Ref<BattleSimulation> simul) override;
  void setPlaying(bool on);
  bool vsWindowOpened() const;
  void ShowKill(uint64_t killerUid, uint64_t targetUid);
  void ShowStorm();
  void startArea(int64_t /*pauseUntil*/) {}
  void OnExit() override { confirmReturn("confirm_exit_showdownsingle", "ShowDownSingleWindow"); }
  void onFrame() override;

 private:
  Live<ShowDownSingleVSWindow> vsWindow_;
};

}  // namespace Kelvo
