/*
 * Handles the three messages of an area in turn: prepared, started and ended. Each handler records
 * what must be known at once and leaves the longer work to a Routine. Preparing places the units,
 * plays the opening dialog and answers with StartArea; starting shows the HUDs and, if the area
 * has tasks, sends EndAreaRequest once they are done; ending plays the closing dialog and stops
 * the units. The rest computes the wave display and picks whom to watch.
 */
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/hud/HUDVisibleManager.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/widgets/DungeonUI.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/effects/sound/Soundtrack.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/world/maps/FieldPopUps.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

// Leads the client through the areas of a dungeon, as directed by the server.
namespace Kelvo {

template <class... A>
static void log(std::string_view pattern, const A&... args) {
  MYLOG::Log("BattleScene", format(pattern, args...));
}

static List<Live<Combatant>> combatantsOf(const Ref<WorldProxy>& proxy) {
  // Collected into a list of its own, so that callers don't walk through the proxy's combatants
  // while they change HUDs and units. Without a proxy it is empty.
  List<Live<Combatant>> found = empty;
  if (proxy)
    for (auto [uid, combatant] : proxy->combatants())
      if (combatant) found.add(combatant);
  return found;
}

static Ptr<const AreaData> dataOf(const Ptr<const FieldData>& field, int area) {
  // Null stands for an area without data. endArea() also uses this to find out whether another
  // area follows.
  return field ? field->getAreaData(area) : nullptr;
}

// Returns the banner that announces areas, or null if this mode has none.
static Live<EnterFieldPopUp> bannerOf(const BattleSceneParam& mode) {
  switch (mode.battleType()) {
    case BattleType::ExpDungeon:
    case BattleType::GuildExpDungeon:
    case BattleType::GuildPvP:
    case BattleType::GuildRaid:
    case BattleType::CastleBattle:
      return MainUI::popups.enterField;
    default:
      return nullptr;
  }
}

// --- preparing an area

void BattleSceneParam::OnAreaPrepared(AreaPreparedNotify& message) {
  if (auto dungeon = paramOfBattle().as<DungeonBattleParam>()) dungeon->curArea = message.area;
  if (message.needPause) {
    // The entities are told before the simulation is paused.
    for (auto& entity : simul_->world().all<Entity>()) entity->onAreaPrepared();
    simul_->pause(-1);  // until the area is started
  }
  if (auto ui = getUI()) ui->StartGame();
  C(prepareArea(message.area, &message));
}

Routine BattleSceneParam::prepareArea(int area, Ref<AreaPreparedNotify> notify) {
  log("area {0} is being prepared", area);
  SetWave(area);
  co_await doPrepareArea(area, notify);
  auto field = fieldData();
  if (field && field->type != BattleType::TutorialDungeon) Soundtrack::PlaySoundTrack(*field);
  auto data = dataOf(field, area);
  // add() is tested last and succeeds once per area, so only areas with a dialog are recorded. If
  // area 2 is prepared again, its dialog is skipped but StartArea is still sent.
  if (data && !data->predialog.isEmpty() && predlgProcessed_.add(area)) {
    log("dialog {0}", data->predialog);
    co_await playDialog(data->predialog);
  }
  log("area {0} is ready", area);
  // Sent last, so that the area isn't reported as ready while units are being placed or the dialog
  // is playing.
  send(make<StartArea>());
}

// Moves the unit in the simulation and its figure in the scene together. The unit's movement and
// selected skill are dropped, so that neither carries on from the old place. The figure may be
// missing.
static void putAt(const PosRot& place, Monster& unit, const Live<Combatant>& figure) {
  unit.setPos(place.pos);
  unit.setRot(place.rot);
  unit.stopMove(place.pos);
  unit.unselectSkill();
  if (!figure) return;
  figure->setPos(place.pos);
  figure->setRot(place.rot);
}

Routine BattleSceneParam::doPrepareArea(int area, Ref<AreaPreparedNotify> notify) {
  auto proxy = worldProxy();
  for (auto& entry : notify->positions)
    if (auto* unit = simul_->world().findMonster(entry->monsterUid))
      putAt(entry->pos, *unit, proxy ? proxy->findCombatant(unit) : nullptr);
  SetWave(area);
  co_await nextFrame();
}

// --- starting an area

void BattleSceneParam::OnAreaStarted(AreaStartedNotify& message) {
  constexpr int64_t none = -1;
  if (auto dungeon = paramOfBattle().as<DungeonBattleParam>()) {
    dungeon->curArea = message.area;
    dungeon->areaStartedTick = message.startTick;
  }
  // Without a start tick, the pause is left as it is.
  if (message.startTick != none) simul_->pauseUntil(message.startTick);
  C(startArea(message.area, &message));
}

Routine BattleSceneParam::startArea(int area, Ref<AreaStartedNotify> notify) {
  log("area {0} starts", area);
  simul_->world().startArea();
  if (auto banner = bannerOf(*this)) banner->ShowDungeonAreaEnter(area);
  co_await doStartArea(area, notify);
}

Routine BattleSceneParam::doStartArea(int area, Ref<AreaStartedNotify> notify) {
  // The countdown belongs to the first area of the battle only, and only if the battle's
  // parameters ask for it.
  if (area == 0 && battleParam()->showReadyStartEffect() && MainUI::instance)
    if (auto countDown = MainUI::popups.readyStart) countDown->Show(simul_, notify->startTick);
  co_await nextFrame();
  for (auto& combatant : combatantsOf(worldProxy())) {
    auto hud = combatant->hud();
    if (!hud) continue;
    // Also brings back the HUDs of other players, which endArea() has switched off.
    hud->activate(true);
    if (HUDVisibleManager::Instance) HUDVisibleManager::Instance->subscribe(hud);
  }
  auto data = dataOf(fieldData(), area);
  log("area {0} has {1}", area, data ? "data" : "no data");
  // Waits for the tasks, so this Routine can last as long as the area is being played.
  if (data && !data->tasks.isEmpty()) co_await processCustomTasks(area, data->tasks);
}

// The area is completed when its tasks are done. They are displayed as an additional quest.
Routine BattleSceneParam::processCustomTasks(int area, List<Ref<const QuestTask>> tasks) {
  auto team = Session::getTeamInfo();
  // Without a team there is no list to put the quest in, and the Routine ends without an
  // EndAreaRequest.
  if (!team || !team->quest) co_return;
  auto data = make<QuestData>();
  data->id = QuestInfo::customTaskQuestId;
  data->category = QuestCategory::BattleStage;
  data->tasks = tasks;
  auto quest = make<QuestInfo>(Ref<const QuestData>(data));
  // The quests of all areas share one ID. One left over from an earlier area would keep the wait
  // below from ending, so every one is removed first.
  while (team->quest->removeQuest(quest->questId)) {
  }
  team->quest->quests.add(quest);
  if (QuestManager::instance) QuestManager::instance->activateQuest(quest, false);
  // Completion is recognised by the quest vanishing from the team's list. The team is captured by
  // value, so it stays referenced during the wait.
  co_await until([team] { return !team->quest->findQuest(QuestInfo::customTaskQuestId); });
  auto request = make<EndAreaRequest>();
  request->area = area;
  send(request);
}

// --- ending an area

void BattleSceneParam::OnAreaEnded(AreaEndedNotify& message) { C(endArea(message.area, &message, true)); }

Routine BattleSceneParam::endArea(int area, Ref<AreaEndedNotify> notify, bool fromServer) {
  auto data = dataOf(fieldData(), area);
  log("area {0} ends, it has {1}", area, data ? "data" : "no data");
  bool isWon = notify->winTeamFlag == myTeamFlag();
  if (data && !data->postdialog.isEmpty() && isWon) {
    log("dialog {0}", data->postdialog);
    // Like the opening dialog, this plays once per area, and only for the winning side.
    if (postdlgProcessed_.add(area)) co_await playDialog(data->postdialog);
  }
  // Announced only if another area follows: with areas 0 to 2, the banner appears after 0 and 1
  // but not after 2.
  if (isWon && dataOf(fieldData(), area + 1))
    if (auto banner = bannerOf(*this)) banner->ShowDungeonAreaClear(area);
  auto proxy = worldProxy();
  auto hero = proxy ? proxy->heroInfo() : nullptr;
  for (auto& combatant : combatantsOf(proxy)) {
    auto info = combatant->monsterInfo();
    // Units without a team ID aren't players and keep their HUDs. If the hero is unknown, every
    // unit with a team ID counts as another player.
    bool isOtherPlayer = info && info->teamId && (!hero || info->teamId != hero->teamId);
    if (auto hud = isOtherPlayer ? combatant->hud() : nullptr) hud->activate(false);
    // Applies to all units, the hero included.
    if (auto unit = combatant->monster()) unit->stopAll();
  }
  co_await doEndArea(area, notify, fromServer);
}

Routine BattleSceneParam::doEndArea(int, Ref<AreaEndedNotify>, bool) { co_await nextFrame(); }

// --- waves

int BattleSceneParam::getTotalWaveNum(int) const {
  auto field = fieldData();
  return field ? field->areaNum() : 0;
}

int BattleSceneParam::getCurWaveNum(int area) const {
  auto field = fieldData();
  // Waves count from 1, relative to the first area in the field's list. If that is area 3, area 4
  // is wave 2; without a list, area 4 is wave 5.
  return field && !field->areas.isEmpty() ? area - field->areas[0]->area + 1 : area + 1;
}

void BattleSceneParam::SetWave(int area) {
  int total = getTotalWaveNum(area), current = getCurWaveNum(area);
  if (auto ui = getUI()) ui->SetWave(current, total);
}

// --- watching other players

void BattleSceneParam::setWatching(Live<Combatant> combatant) {
  if (BattleCamera::instance) BattleCamera::instance->setMainTarget(combatant);
  watching_ = combatant;
  if (auto ui = getUI()) ui->onWatchingChanged(combatant);
}

Routine BattleSceneParam::watchOtherPlayer() {
  constexpr float mourning = 3, interval = 1;
  co_await seconds(mourning);
  // Has no end of its own; it keeps checking once per second for as long as the Routine is run.
  while (true) {
    // A new player is chosen only if nobody is watched yet or the watched one's death is over, so
    // the camera doesn't jump between living players.
    if (auto proxy = worldProxy(); proxy && (!watching_ || watching_->isDeadDone())) {
      for (auto& unit : simul_->world().all<Monster>()) {
        // Only living units of the red team are candidates, and never the hero.
        if (unit->teamFlag != MonsterTeamFlagType::Red || unit->IsDead() || isHero(*unit)) continue;
        if (auto combatant = proxy->findCombatant(unit.get())) setWatching(combatant);
      }
    }
    co_await seconds(interval);
  }
}

}  // namespace Kelvo
