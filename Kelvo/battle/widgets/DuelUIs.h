#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"

namespace KelvoBattleLib {
struct ShowDownSingleBattleParam;
}

namespace Kelvo {

class AvatarWidget;
class WidgetWindow;

// Players against each other: first the window that shows them, then the fight.
class DuelUI : public DungeonUI {
 public:
  float readyDuration = 3;  // seconds before the start at which the fight shows
  Live<Node> playing;
  Live<BattleTimer> timer;
  FIELDS(base<DungeonUI>(this), readyDuration, playing, timer)

  void init(Ref<BattleSimulation> simul) override;
  void setPlaying(bool on);
  bool vsWindowOpened() const;
  void startArea(int64_t /*pauseUntil*/) {}
  void onFrame() override;

 protected:
  virtual Live<WidgetWindow> showOpponents() = 0;

 private:
  void countDown();
  Live<WidgetWindow> vsWindow_;
};

// Two of them.
class ArenaUI : public DuelUI {
 public:
  FIELDS(base<DuelUI>(this))
  static void plain(Node& node);
  void OnExit() override { confirmReturn("confirm_exit_dungeon", "ArenaWindow"); }

 protected:
  Live<WidgetWindow> showOpponents() override;
};

// Notice of who beat whom in a showdown.
class ShowDownSingleKillPopUp : public Component {
 public:
  Live<AvatarWidget> killer, target;
  Live<Node> storm;  // in place of a killer
  FIELDS(killer, target, storm)
  static void plain(Node& node);
  void Set(uint64_t killerUid, uint64_t targetUid);  // 0 for the storm
};

// Many, each for himself.
class ShowDownSingleUI : public DuelUI {
 public:
  Live<ShowDownSingleKillPopUp> killPopUp;  // a sample
  Live<Node> stormNotify;
  Live<Label> remainPlayer;
  FIELDS(base<DuelUI>(this), killPopUp, stormNotify, remainPlayer)
  static void plain(Node& node);

  Ref<ShowDownSingleBattleParam> battleParam() const;  // none in another battle
  void init(Ref<BattleSimulation> simul) override;
  void ShowKill(uint64_t killerUid, uint64_t targetUid);
  void ShowStorm();
  void OnExit() override { confirmReturn("confirm_exit_showdownsingle", "ShowDownSingleWindow"); }
  void onFrame() override;

 protected:
  Live<WidgetWindow> showOpponents() override;
};

}  // namespace Kelvo
