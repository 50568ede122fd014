#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"

namespace KelvoBattleLib {
struct AreaStartedNotify;
}

namespace Kelvo {

// Panels of modes that add little to DungeonUI.
class DailyDungeonUI : public DungeonUI {
 public:
  FIELDS(base<DungeonUI>(this))
  void OnExit() override { confirmReturn("confirm_exit_dungeon"); }
};

class DatingDungeonUI : public DungeonUI {
 public:
  FIELDS(base<DungeonUI>(this))
  void OnExit() override { confirmReturn("confirm_exit_dungeon"); }
};

class NormalDungeonUI : public DungeonUI {
 public:
  FIELDS(base<DungeonUI>(this))
  static void plain(Node& node);
  void OnExit() override;
};

// Panel of resource dungeons, with an icon for the dungeon's job.
class ResourceDungeonUI : public DungeonUI {
 public:
  Live<Image> icon_miner, icon_gardener, icon_fishing;
  FIELDS(base<DungeonUI>(this), icon_miner, icon_gardener, icon_fishing)
  void plain(Node& node);
  void init(Ref<BattleSimulation> simul) override;
  void OnExit() override { confirmReturn("confirm_exit_dungeon", "ResourceDungeonWindow"); }
};

// Base of panels with a countdown for the whole battle.
class TimedDungeonUI : public DungeonUI {
 public:
  Live<BattleTimer> timer;
  FIELDS(base<DungeonUI>(this), timer)
  void plain(Node& node);
  void onFrame() override;

 protected:
  int64_t limitTicks_ = 0, startTick_ = 0;  // in ticks of the battle's own clock
  void startCountdown(double seconds);
};

class ExpDungeonUI : public TimedDungeonUI {
 public:
  Live<Node> moving;  // shown on the way to the next area
  Live<Label> tmp_areaLabel;
  FIELDS(base<TimedDungeonUI>(this), moving, tmp_areaLabel)
  void plain(Node& node);
  void init(Ref<BattleSimulation> simul) override;
  void showMoving(bool on);
  void setArea(int area, int areanum);
  void OnExit() override { confirmReturn("confirm_exit_dungeon", "ExpDungeonWindow"); }
};

class ChaosDungeonUI : public TimedDungeonUI {
 public:
  FIELDS(base<TimedDungeonUI>(this))
  void init(Ref<BattleSimulation> simul) override;
  void OnExit() override { confirmReturn("confirm_exit_dungeon"); }
};

// Panel of quest dungeons. Some areas have their own time limit.
class QuestDungeonUI : public TimedDungeonUI {
 public:
  FIELDS(base<TimedDungeonUI>(this))
  void init(Ref<BattleSimulation> simul) override;
  void startArea(int area, const AreaStartedNotify& notify);
  void OnExit() override { confirmReturn("confirm_exit_dungeon"); }
};

class BossDungeonUI : public DungeonUI {
 public:
  Live<BattleTimer> timer;
  Live<Node> moving;
  Live<Node> watching;  // shown while another player is watched, with the name in watchingName
  Live<TextWithBg> watchingName;
  FIELDS(base<DungeonUI>(this), timer, moving, watching, watchingName)
  void plain(Node& node);
  void init(Ref<BattleSimulation> simul) override;
  void showMoving(bool on);
  void setAreaEnd();
  void onWatchingChanged(Live<Combatant> combatant) override;
  void OnExit() override { confirmReturn("confirm_exit_dungeon", "BossDungeonWindow"); }
};

}  // namespace Kelvo
