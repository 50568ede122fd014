#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"

namespace KelvoBattleLib {
struct QuestDungeonDefenseData;
}

namespace Kelvo {

class BattleTimer;
class MainTargetHud;

// Panel of a quest dungeon in which an NPC must be escorted.
class QuestDungeonEscortUI : public DungeonUI {
 public:
  Live<MainTargetHud> vipHud;
  FIELDS(base<DungeonUI>(this), vipHud)
  void onFrame() override;
  void OnExit() override { confirmReturn("confirm_exit_dungeon"); }
};

// Panel of a quest dungeon in which an NPC must be protected for a certain time.
class QuestDungeonDefenseUI : public DungeonUI {
 public:
  Live<BattleTimer> timer;
  Live<MainTargetHud> vipHud;
  FIELDS(base<DungeonUI>(this), timer, vipHud)
  void plain(Node& node);
  void init(Ref<BattleSimulation> simul) override;
  void OnExit() override { confirmReturn("confirm_exit_dungeon"); }
  void onFrame() override;

 private:
  Ptr<const QuestDungeonDefenseData> data_;
};

// Panel of a quest dungeon in which a boss must be defeated.
class QuestDungeonSingleBossUI : public DungeonUI {
 public:
  Live<MainTargetHud> bossHud;
  FIELDS(base<DungeonUI>(this), bossHud)
  void plain(Node& node);
  void init(Ref<BattleSimulation> simul) override;
  void OnExit() override { confirmReturn("confirm_exit_dungeon"); }
};

}  // namespace Kelvo
