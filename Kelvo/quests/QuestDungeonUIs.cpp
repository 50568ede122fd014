/*
 * Fills three quest dungeon panels from the battle simulation. Each panel asks for the field data
 * of the type it expects through one shared cast, which gives null in another kind of field; the
 * panel then leaves its widgets as they are. The escort and defense panels look for their NPC
 * again in each frame, while the boss panel binds its monster once in init.
 */
#include "Kelvo/quests/QuestDungeonUIs.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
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

// Shows the first of the protected NPCs, who may appear long after the hero.
static void follow(const Live<MainTargetHud>& panel, const DungeonUI& ui, const List<uint64_t>& vipIds) {
  if (!panel || vipIds.isEmpty()) return;
  // The comparison with the current target keeps follow() from being called again for an NPC that
  // is already shown.
  Ref<Monster> who = ui.simul()->world().findMonster(vipIds[0]);
  if (who && who != panel->target()) panel->follow(who, ui.simul());
}

void QuestDungeonEscortUI::onFrame() {
  DungeonUI::onFrame();
  if (auto data = simul() ? dataOf<QuestDungeonEscortData>(*this) : nullptr) follow(vipHud, *this, data->vipIds);
}

// Leaves out the boss panel, since the main screen has one.
void QuestDungeonSingleBossUI::plain(Node& node) {
  DungeonUI::plain(node);
  skipPlainFields(node, {"bossHud"});
}

void QuestDungeonSingleBossUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(std::move(simul));
  auto data = dataOf<QuestDungeonSingleBossData>(*this);
  // The parameter has been moved into the base class and hides the method of the same name, hence
  // this->simul().
  if (data && bossHud) bossHud->Set(this->simul()->world().findMonster(data->bossId), this->simul(), false);
}

// --- QuestDungeonDefenseUI

void QuestDungeonDefenseUI::plain(Node& node) {
  DungeonUI::plain(node);
  node.get<QuestDungeonDefenseUI>()->timer = addTimer(node);
}

void QuestDungeonDefenseUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(std::move(simul));
  data_ = dataOf<QuestDungeonDefenseData>(*this);
  // With 0 elapsed ticks the full time is shown until onFrame() passes the real ones.
  if (data_ && timer) timer->SetRemainTime(GameTime::secToTicks(data_->totalTime), 0);
}

void QuestDungeonDefenseUI::onFrame() {
  DungeonUI::onFrame();
  if (!simul() || !data_) return;
  follow(vipHud, *this, data_->vipIds);
  if (timer) timer->SetRemainTime(GameTime::secToTicks(data_->totalTime), simul()->elapsedTicks());
}

}  // namespace Kelvo
