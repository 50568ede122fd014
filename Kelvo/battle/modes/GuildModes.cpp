/*
 * Runs the client side of raids, experience dungeons, castles, flag battles and the field with sky
 * light towers. Each doInit makes the UI of its mode and registers handlers, through which the
 * server's messages drive the battle. Raids and experience dungeons end in a result window opened
 * by finish, while castles and flag battles show their own panel and leave through returnLater.
 * Handlers of state messages let the UI show the event before they copy the new parameters. The UI
 * may be missing at any message, so handlers check for it first.
 */
#include "Kelvo/battle/modes/GuildModes.h"

#include <algorithm>

#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/CastleBattleUI.h"
#include "Kelvo/battle/widgets/DamageRankingWidget.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/battle/widgets/GuildBattleUIs.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/EtcEffId.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/screens/guild/battles/GuildBattleFieldResultWindow.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/models/Character.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/ModeObjects.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(GuildBattleSceneParam, GuildRaidBattleSceneParam, GuildExpDungeonBattleSceneParam, CastleBattleSceneParam,
        GuildPvPBattleSceneParam, GuildBattleFieldBattleSceneParam)

// --- GuildBattleSceneParam

void GuildBattleSceneParam::doStart() {
  hideUntilStart();
  showBoss();
}

// Called at the start and again after the units have moved to a new area, so that the hud follows
// the boss of that area. Modes against other players have no such hud.
void GuildBattleSceneParam::showBoss() {
  if (auto hud = isAgainstBoss() ? MainUI::bossTargetHud() : nullptr) hud->Set(simul()->world().findBoss(), simul());
}

// Looks the unit up anew instead of keeping it, because doPrepareArea waits between its steps and
// a unit may be gone by then. Returns null if the world or the unit is missing.
Live<Combatant> GuildBattleSceneParam::fighter(uint64_t uid) const {
  auto proxy = worldProxy();
  return proxy ? proxy->findCombatant(uid) : nullptr;
}

// Goes through the positions twice, first to hide the units and then to show them at their new
// places. Each pass takes one second in all, after a breath of one second. With four positions the
// interval is 0.25 s: the units disappear at 1, 1.25, 1.5 and 1.75 s, reappear at 3, 3.25, 3.5 and
// 3.75 s, and the routine ends at 4 s.
Routine GuildBattleSceneParam::doPrepareArea(int, Ref<AreaPreparedNotify> notify) {
  constexpr float breath = 1, duration = 1;
  // The lower bound of 1 avoids a division by zero for an empty list, for which only the two
  // breaths pass.
  float interval = duration / float(std::max(notify->positions.size(), 1));
  co_await seconds(breath);
  for (auto& place : notify->positions) {
    if (auto one = fighter(place->monsterUid)) {
      one->SpawnEffect(EtcEffId::disappear);
      one->disappear(interval);
    }
    // Waits for units that weren't found as well, so a missing one doesn't shift the times of the
    // others.
    co_await seconds(interval);
  }
  co_await seconds(breath);
  for (auto& place : notify->positions) {
    if (auto one = fighter(place->monsterUid)) {
      // The unit of the simulation and the combatant that shows it are placed separately. Both
      // must be at the new position before appear, or the unit would be seen at its old place.
      one->monster()->setPos(place->pos.pos);
      one->setRot(place->pos.rot);
      one->setPos(place->pos.pos);
      one->appear();
      if (auto body = one->character()) body->StartSequence("idle", {.priority = 30});
      one->SpawnEffect(EtcEffId::appearpc);
    }
    co_await seconds(interval);
  }
  showBoss();
}

// Deaths of other units are ignored. The popup depends on isAgainstBoss, so raids and experience
// dungeons use dungeonDie, castles and flag battles die.
void GuildBattleSceneParam::onMonsterDie(Monster& monster) {
  if (!isHero(monster)) return;
  if (isAgainstBoss())
    handleHeroDeath(MainUI::popups.dungeonDie);
  else
    handleHeroDeath(MainUI::popups.die);
}

// The page is a member function of GuildWindow, from which the result window gets its way back to
// the guild's screen. The lambda copies its values, so it doesn't need finish to be still running
// when the window is filled.
void GuildBattleSceneParam::finish(bool win, void (GuildWindow::*page)(uint64_t guildId)) {
  showResult<DungeonResult>(win,
                            [=](DungeonResult& window) { window.Set(win, false, nullptr, guildWindowOpener(page)); });
}

// Takes the callback by value, so that the coroutine owns it during the ten seconds of waiting.
static Routine goBackToField(GuildBattleSceneParam&, Callback<> onReturn) {
  constexpr float panelTime = 10;
  co_await seconds(panelTime);
  FieldBattleSceneParam::GoBackToField(std::move(onReturn));
}
void GuildBattleSceneParam::returnLater(Callback<> onReturn) { C(goBackToField(*this, std::move(onReturn))); }

// --- raids

void GuildRaidBattleSceneParam::doInit() {
  ui_ = makeUI<GuildRaidDungeonUI>();
  addMsgHandler<GuildRaidBattleResult>(*this, &GuildRaidBattleSceneParam::OnGameResult);
  addMsgHandler<DamageRanking>(*this, &GuildRaidBattleSceneParam::OnDamageRanking);
}

void GuildRaidBattleSceneParam::OnDamageRanking(DamageRanking& message) {
  if (ui_ && ui_->damageRankWidget) ui_->damageRankWidget->Set(message.elems);
}

// The guild may have several raids, so checks the id.
void GuildRaidBattleSceneParam::OnGameResult(GuildRaidBattleResult& message) {
  if (ui_) SceneHelper::setActive(ui_->timer, false);
  // The parameters are null if they aren't those of a raid, and then the result is ignored. The
  // battle is won if the winning side is the player's: for a player on side 0, a winTeamFlag of 0
  // is a win and 1 a defeat.
  auto param = battleParam().as<GuildRaidBattleParam>();
  if (param && param->raidId == message.raidId)
    finish(message.winTeamFlag == myTeamFlag(), &GuildWindow::showGuildRaid);
}

// Looks for a raid of the guild on this field, creates one if there is none, and enters it by its
// id. If neither reply brings a raid, it ends without entering.
Routine GuildRaidBattleSceneParam::initTest(Text fieldId) {
  auto raid = std::make_shared<Ref<GuildRaidSchema>>();  // replies may arrive after this routine has ended
  // Holds its own copies of the shared pointer and the field's id, so a late reply still has
  // somewhere to write.
  Callback<GetGuildRaidList::Result&> find = [=](auto& reply) {
    *raid = reply.list.getIf([&](auto& one) { return one->fieldId == fieldId; });
  };
  co_await NetMsgExtension::RequestCoroutine(make<GetGuildRaidList>(), find);
  if (!*raid) {
    auto request = make<CreateGuildRaid>();
    request->fieldId = fieldId;
    Callback<CreateGuildRaid::Result&> take = [=](auto& reply) { *raid = reply.info; };
    co_await NetMsgExtension::RequestCoroutine(request, take);
  }
  if (!*raid) co_return;
  auto request = make<EnterGuildRaidBattle>();
  request->raidId = (*raid)->Id;
  co_await enterForTest(request);
}

// --- experience dungeons; the server only reports that they were cleared

void GuildExpDungeonBattleSceneParam::doInit() {
  makeUI<GuildExpDungeonUI>();
  addMsgHandler<GuildExpDungeonResult>(*this, &GuildExpDungeonBattleSceneParam::OnGameResult);
}

// Ignores the end of other dungeons. Since the message only exists for a cleared dungeon, it
// counts as a win even for a player who is dead.
void GuildExpDungeonBattleSceneParam::OnGameResult(GuildExpDungeonResult& message) {
  auto param = battleParam();
  if (!param || param->id != message.dungeonId) return;
  // The cast relies on doInit, which makes exactly this type of UI.
  if (auto ui = getUI()) SceneHelper::setActive(static_cast<GuildExpDungeonUI&>(*ui).timer, false);
  finish(true, &GuildWindow::showGuildExpDungeon);
}

// --- castles

void CastleBattleSceneParam::doInit() {
  ui_ = makeUI<CastleBattleUI>();
  addMsgHandler<CastleBattle_Result>(*this, &CastleBattleSceneParam::OnGameResult);
  addMsgHandler<CastleBattle_StateNotify>(*this, &CastleBattleSceneParam::OnStateNotify);
}

// The UI shows the event with the previous state, so the parameters are updated afterwards.
void CastleBattleSceneParam::OnStateNotify(CastleBattle_StateNotify& message) {
  auto param = battleParam().as<CastleBattleParam>();
  if (!param) return;
  if (ui_ && message.evt != CastleBattle_StateNotify::EventType::None) ui_->onEvent(message);
  // A message may bring an event without parameters. The known state then stays as it is, and only
  // the UI is refreshed.
  if (message.param) param->CopyFrom(*message.param);
  if (ui_) ui_->Refresh();
}

// Adds the frame's share of the building time to each tower under construction. If building took
// 20 s, a frame of 0.1 s would add 0.005. The rate stops at 1, but the state remains Building
// until the server reports another one.
void CastleBattleSceneParam::onFrame() {
  auto param = battleParam().as<CastleBattleParam>();
  if (!param) return;
  float duration = Data::table<GameParameters>()->castleBattle->buildTowerDuration;
  for (auto& tower : param->towerStates)
    if (tower->state == CastleBattleTowerState::State::Building)
      tower->buildingRate = std::clamp(tower->buildingRate + frameTime.delta / duration, 0.f, 1.f);
}

void CastleBattleSceneParam::OnGameResult(CastleBattle_Result& message) {
  dismountHero();
  // The end time is passed on because the UI adds points for towers held, and must not count
  // beyond the end.
  if (ui_) ui_->onResult(message.winnerGuild, message.endTime);
  returnLater(guildWindowOpener());
}

// Makes new items on each call. A side outside 0 to 3 gives null, which GetOverrideItems
// distinguishes from an empty list: null leaves a unit all its items, while an empty list still
// takes away everything but its weapons.
List<Ref<ItemSchema>> CastleBattleSceneParam::GetCostumes(int teamFlag) const {
  const List<ItemType>* lists[] = {&teamItem0, &teamItem1, &teamItem2, &teamItem3};
  if (teamFlag < 0 || teamFlag >= int(std::size(lists))) return nullptr;
  return lists[teamFlag]->convertAll([](ItemType type) {
    auto item = make<ItemSchema>();
    item->type = int(type);
    // A type without a row in the table still becomes an item, only without a slot from the table.
    if (auto data = Data::row<ItemTable>(type)) item->equipedSlot = data->slot;
    return item;
  });
}

// Keeps the unit's own weapons, and replaces its other items by the costumes of its side.
List<Ref<ItemSchema>> CastleBattleSceneParam::GetOverrideItems(bool, Monster& monster) const {
  auto param = battleParam().as<CastleBattleParam>();
  // The side comes from the unit's guild, not from the unit's own flag. A guild that doesn't take
  // part has no costumes, so its members keep what they wear.
  auto costumes = param ? GetCostumes(param->getTeamFlag(monster.getGuildId())) : nullptr;
  auto items = monster.getInfo().items;
  if (costumes.isAbsent()) return items;
  items.removeIf([](auto& item) {
    // Items that the table doesn't know can't be recognised as weapons, so they are removed too.
    auto data = Data::row<ItemTable>(item->itemType());
    return !data || !data->isWeapon();
  });
  items.addAll(costumes);
  return items;
}

// Doesn't wait for the reply, unlike the routines for raids and flag battles, and ends after one
// frame.
Routine CastleBattleSceneParam::initTest(Text fieldId) {
  auto request = make<CastleBattle_Enter>();
  request->castleId = fieldId;
  NetMsgExtension::Request(request);
  co_await nextFrame();
}

// --- flag battles

int GuildPvPBattleSceneParam::myTeamFlag() const {
  return getParam<GuildPvPBattleParam>()->getPlayerTeamFlag(Session::teamId());
}

void GuildPvPBattleSceneParam::doInit() {
  ui_ = makeUI<GuildPvPUI>();
  addMsgHandler<GuildPvPBattle_Result>(*this, &GuildPvPBattleSceneParam::OnGameResult);
  addMsgHandler<GuildPvPBattle_StateNotify>(*this, &GuildPvPBattleSceneParam::OnStateNotify);
}

void GuildPvPBattleSceneParam::onEntityAdded(Entity& entity) {
  if (ui_) ui_->onEntityAdded(entity);
}
void GuildPvPBattleSceneParam::onEntityRemoved(Entity& entity) {
  if (ui_) ui_->onEntityRemoved(entity);
}

// The UI shows the event with the previous state, so the parameters are updated afterwards. Their object must stay the
// same, since the simulation and the UI refer to it.
void GuildPvPBattleSceneParam::OnStateNotify(GuildPvPBattle_StateNotify& message) {
  auto param = battleParam().as<GuildPvPBattleParam>();
  if (!param) return;
  // A score is thus announced with the names known so far. If Owls score and the same message
  // renames them to Ravens, the UI still announces Owls.
  if (ui_ && message.evt != GuildPvPBattle_StateNotify::EventType::None) ui_->onEvent(message);
  if (message.param) copyFields(*message.param, *param);
  if (ui_) ui_->refreshScoreBoard();
}

// Doesn't look at who has won, since the panel is shown by the BattleEnded event of the state
// messages. No window is opened after the return, unlike after a castle battle.
void GuildPvPBattleSceneParam::OnGameResult(GuildPvPBattle_Result& message) {
  takeReward(message.reward, message.rewardMailSent);
  dismountHero();
  returnLater({});
}

Routine GuildPvPBattleSceneParam::initTest(Text fieldId) {
  auto request = make<GuildPvP_TestBattle>();
  request->dungeonId = fieldId;
  co_await enterForTest(request);
}

// --- sky light towers

void GuildBattleFieldBattleSceneParam::doInit() {
  using Mode = GuildBattleFieldBattleSceneParam;
  makeUI<GuildBattleFieldUI>();
  addMsgHandler<GuildBattleField_Result>(*this, &Mode::OnGameResult);
  addMsgHandler<GuildBattleField_SkyLightTowerStateNotify>(*this, &Mode::OnTowerStateNotify);
  addMsgHandler<GuildBattleField_SkyLightTowerRewardNotify>(*this, &Mode::OnTowerRewardNotify);
}

// Players may attack each other here, too.
void GuildBattleFieldBattleSceneParam::onMonsterDie(Monster& monster) {
  if (isHero(monster)) handleHeroDeath(MainUI::popups.die);
}

// All participants win. Doesn't dismount the hero.
void GuildBattleFieldBattleSceneParam::OnGameResult(GuildBattleField_Result&) {
  removeUI();
  // Captures nothing, so it can be called after this handler has returned.
  auto showWindow = [] {
    openResultWindow<GuildBattleFieldResultWindow>([](GuildBattleFieldResultWindow& window) {
      window.Set(true, DungeonUI::windowOpener("GuildBattleFieldWindow"));
    });
  };
  // With a hero, setResult receives the window as its next step. Without one, the window is opened
  // directly, so the player sees it in either case.
  auto proxy = worldProxy();
  if (auto hero = proxy ? proxy->hero() : nullptr)
    setResult(*hero, true, showWindow);
  else
    showWindow();
}

// Gives null both for an unknown uid and for an entity that isn't a tower.
static SkyLightTower* findTower(const BattleSceneParam& mode, uint64_t uid) {
  return dynamic_cast<SkyLightTower*>(mode.simul()->world().findEntity(uid));
}

void GuildBattleFieldBattleSceneParam::OnTowerStateNotify(GuildBattleField_SkyLightTowerStateNotify& message) {
  // A count for a missing tower is only logged and not kept for later.
  if (auto* tower = findTower(*this, message.towerUid))
    tower->SetRemainCount(message.remainCount);
  else
    Logger::error(format("[SkyLightTowerStateNotify] tower is null {0}", message.towerUid));
}

// The server has already given the reward, even if the tower doesn't exist on this client.
void GuildBattleFieldBattleSceneParam::OnTowerRewardNotify(GuildBattleField_SkyLightTowerRewardNotify& message) {
  if (!findTower(*this, message.towerUid))
    Logger::error(format("[SkyLightTowerRewardNotify] tower is null {0}", message.towerUid));
  SoundPlayer::play("tower_captured");
  Session::applyReward(message.reward);
}

}  // namespace Kelvo
