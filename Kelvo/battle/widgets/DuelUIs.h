#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"

namespace KelvoBattleLib {
struct ShowDownSingleBattleParam;
}

namespace Kelvo {

class AvatarWidget;
class WidgetWindow;

// Base panel of battles between players. First opens a window with the opponents, then shows the fight.
class DuelUI : public DungeonUI {
 public:
  float readyDuration = 3;  // seconds before the start at which that window closes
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

// Panel of the arena.
class ArenaUI : public DuelUI {
 public:
  FIELDS(base<DuelUI>(this))
  void plain(Node& node);
  void OnExit() override { confirmReturn("confirm_exit_dungeon", "ArenaWindow"); }

 protected:
  Live<WidgetWindow> showOpponents() override;
};

// Notice of a kill in a free-for-all battle.
class ShowDownSingleKillPopUp : public Component {
 public:
  Live<AvatarWidget> killer, target;
  Live<Node> storm;  // shown in place of the killer
  FIELDS(killer, target, storm)
  void plain(Node& node);
  void Set(uint64_t killerUid, uint64_t targetUid);  // killerUid is 0 for the storm
};

// Panel of a free-for-all battle.
class ShowDownSingleUI : public DuelUI {
 public:
  Live<ShowDownSingleKillPopUp> killPopUp;  // template that is copied for each kill
  Live<Node> stormNotify;
  Live<Label> remainPlayer;
  FIELDS(base<DuelUI>(this), killPopUp, stormNotify, remainPlayer)
  void plain(Node& node);

  Ref<ShowDownSingleBattleParam> battleParam() const;  // null in any other battle
  void init(Ref<BattleSimulation> simul) override;
  void ShowKill(uint64_t killerUid, uint64_t targetUid);
  void ShowStorm();
  void OnExit() override { confirmReturn("confirm_exit_showdownsingle", "ShowDownSingleWindow"); }
  void onFrame() override;

 protected:
  Live<WidgetWindow> showOpponents() override;
};

}  // namespace Kelvo
