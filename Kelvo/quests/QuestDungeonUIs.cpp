#include "Kelvo/quests/QuestDungeonUIs.h"

#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

RECORDS(QuestDungeonEscortUI, QuestDungeonDefenseUI, QuestDungeonSingleBossUI)

template <class Data>
static Ptr<const Data> dataOf(const DungeonUI& ui) {
  return dynamic_cast<const Data*>(ui.simul()->world().fieldData().get());
}

// The first one counts. False when he isn't there.
static bool watch(const Live<MainTargetHud>& panel, const DungeonUI& ui, uint64_t entityId) {
  Ref<Monster> who = ui.simul()->world().findMonster(entityId);
  if (panel) panel->Set(who, ui.simul(), false);
  return bool(who);
}

void QuestDungeonEscortUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(std::move(simul));
  auto data = dataOf<QuestDungeonEscortData>(*this);
  if (data && !data->vipIds.isEmpty()) watch(vipHud, *this, data->vipIds[0]);
}

void QuestDungeonSingleBossUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(std::move(simul));
  if (auto data = dataOf<QuestDungeonSingleBossData>(*this)) watch(bossHud, *this, data->bossId);
}

// --- with a timer

void QuestDungeonDefenseUI::plain(Node& node) {
  DungeonUI::plain(node);
  node.get<QuestDungeonDefenseUI>()->timer = addTimer(node);
}

void QuestDungeonDefenseUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(std::move(simul));
  data_ = dataOf<QuestDungeonDefenseData>(*this);
  if (!data_) return;
  if (timer) timer->SetRemainTime(GameTime::secToTicks(data_->totalTime), 0);
  SceneHelper::setActive(vipHud, !data_->vipIds.isEmpty() && watch(vipHud, *this, data_->vipIds[0]));
}

void QuestDungeonDefenseUI::onFrame() {
  DungeonUI::onFrame();
  if (simul() && data_ && timer) timer->SetRemainTime(GameTime::secToTicks(data_->totalTime), simul()->elapsedTicks());
}

}  // namespace Kelvo
