/*
 * Implements the dungeon modes on one shared base. The doInit() of a mode creates its UI and
 * registers its handlers, after which deaths and messages from the server drive it. Most modes end
 * in finish(), which takes the reward and then opens the common result window; normal dungeons and
 * world bosses open windows of their own. The save() methods write a mode's settings into the
 * field data, and the initTest() routines let developers enter a dungeon directly.
 */
#include "Kelvo/battle/modes/DungeonModes.h"

#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/DamageRankingWidget.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/battle/widgets/SimpleDungeonUIs.h"
#include "Kelvo/battle/widgets/WorldBossUI.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/TestSelectWindow.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/screens/dungeons/NormalDungeonResult.h"
#include "Kelvo/screens/tower/WorldBossResult.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/messages/people/DatingMessages.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo {

RECORDS(DungeonBattleSceneParam, NormalDungeonBattleSceneParam, BossDungeonBattleSceneParam,
        ChaosDungeonBattleSceneParam, ExpDungeonBattleSceneParam, DailyDungeonBattleSceneParam,
        DatingDungeonBattleSceneParam, ResourceDungeonBattleSceneParam, WorldBossBattleSceneParam)

// --- DungeonBattleSceneParam

void DungeonBattleSceneParam::removeUI() {
  if (auto ui = getUI()) destroy(ui->node());
}

void DungeonBattleSceneParam::hideUntilStart() {
  auto proxy = worldProxy();
  // Once the battle is running, the units stay visible, for example for a player who enters late.
  if (!proxy || simul()->IsStarted()) return;
  for (auto [uid, combatant] : Dict(proxy->combatants()))
    if (combatant) combatant->disappear(0);
}

bool DungeonBattleSceneParam::handleDeathOfWatched(const Monster& dead) {
  if (isHero(dead)) {
    if (QuestManager::instance) QuestManager::instance->releaseQuest();
    SceneHelper::setActive(MainUI::heroControlWidget(), false);
  }
  auto proxy = worldProxy();
  auto combatant = proxy ? proxy->findCombatant(&dead) : nullptr;
  // Only the death of the camera's target counts. If the player is watching A, the death of B
  // returns false and that of A returns true. Without a camera or a combatant the answer is false.
  return combatant && BattleCamera::instance && BattleCamera::instance->mainTarget() == combatant;
}

Routine DungeonBattleSceneParam::onlyCountDown(int area, Ref<AreaStartedNotify> notify) {
  if (auto countDown = area == 0 ? MainUI::popups.readyStart : nullptr) countDown->Show(simul(), notify->startTick);
  // Without a co_await or co_return this function wouldn't be a coroutine and would have to return
  // a Routine itself.
  co_await nextFrame();
}

void DungeonBattleSceneParam::finish(bool win, const Ref<RewardInfo>& reward, bool rewardMailSent,
                                     std::string_view entryWindow) {
  takeReward(reward, rewardMailSent);
  auto onReturn = DungeonUI::windowOpener(entryWindow);
  // The lambda copies what it needs, because `reward` refers to the caller's message, which may be
  // gone when the window opens.
  showResult<DungeonResult>(win, [=](DungeonResult& window) { window.Set(win, rewardMailSent, reward, onReturn); });
}

Routine DungeonBattleSceneParam::enterForTest(Ref<NetMsgBase> request) {
  constexpr double timeout = 60;
  auto client = GameClient::Instance();
  if (!client) co_return;
  bool begun = false, refused = false;
  // Both listeners are in place before the request is sent, so that even a quick reply is noticed.
  // They refer to local variables and must not outlive this routine.
  auto begins = client->packets<BattleStateNotifyToClient::Result>().listen([&](auto&) { begun = true; });
  // Errors are matched by packet index, so the failure of some other request doesn't count as a
  // refusal.
  auto errors =
      client->packets<ServerError>().listen([&](auto& error) { refused |= error.reqPacketIdx == request->packetIdx; });
  NetMsgExtension::Request(request);
  // If the request is sent 12 seconds after the start, the waiting ends at 72.
  double end = frameTime.sinceStart + timeout;
  co_await until([&] { return begun || refused || frameTime.sinceStart > end; });
  // A timeout counts as a refusal too, because only a battle that has begun clears this flag.
  wasRefused_ = !begun;
}

bool DungeonBattleSceneParam::isForDevelopers() { return KelvoBuildSetting::runtimeStage() == BuildStage::INTERNAL; }

Routine DungeonBattleSceneParam::addTicketsForTest(ContentType content) {
  // In other builds this ends without a request, and the callers go on to start the battle anyway.
  if (!isForDevelopers()) co_return;
  auto request = make<AddPaidTickets>();
  request->contentType = content;
  co_await NetMsgExtension::RequestCoroutine(request);
}

// Waits until a dungeon of this type has begun. If it runs on another server, this one closes the connection instead.
static Routine waitForDungeon(BattleType type) {
  // The end of this wait doesn't prove that the dungeon was entered, since a lost connection ends
  // it as well. A field of another type keeps it waiting.
  co_await until([type] {
    auto client = GameClient::Instance();
    auto field = WorldProxy::getFieldData();
    return !client || !client->IsConnected(false) || (field && field->type == type);
  });
}

template <class Start>
static Ref<Start> startOf(const Text& dungeonId, int difficulty = 0) {
  auto request = make<Start>();
  request->dungeonId = dungeonId;
  // This is decided at compile time, so the template also accepts messages that have no
  // difficulty. For those the argument is ignored.
  if constexpr (requires { request->difficulty; }) request->difficulty = difficulty;
  return request;
}

// --- normal dungeons

void NormalDungeonBattleSceneParam::doInit() {
  // This has to exist before the dice handler is registered, because that handler merges into it
  // without a check.
  accumedReward_ = make<RewardInfo>();
  makeUI<NormalDungeonUI>();
  addMsgHandler<NormalDungeon_Result::Result>(*this, &NormalDungeonBattleSceneParam::OnGameResult);
  addMsgHandler<DiceResultNotify>(*this, &NormalDungeonBattleSceneParam::OnDiceResultNotify);
}

void NormalDungeonBattleSceneParam::onMonsterDie(Monster& monster) {
  if (isHero(monster)) handleHeroDeath(MainUI::popups.dungeonDie, {});
}

void NormalDungeonBattleSceneParam::OnDiceResultNotify(DiceResultNotify& message) {
  // The sum is only collected for the result window. This handler doesn't apply it to the session.
  if (message.teamId == Session::teamId()) accumedReward_->Merge(message.reward);
}

void NormalDungeonBattleSceneParam::OnGameResult(NormalDungeon_Result::Result& message) {
  removeUI();
  Session::applyReward(message.reward);
  // The mode passes true without looking at a winner, so this message always counts as a victory.
  // The rewards are captured by value, as the window may open after this mode is gone.
  showResult<NormalDungeonResult>(true, [reward = message.reward, won = accumedReward_](NormalDungeonResult& window) {
    // The hero may have died shortly before the end, and the pop-up would otherwise stay open
    // along with the result.
    if (auto popUp = MainUI::popups.dungeonDie) popUp->Close();
    window.SetCompleteReward(reward);
    window.SetReward(won);
    window.onReturnToField = DungeonUI::windowOpener("NormalDungeonWindow");
  });
  // Shows the damage of the last hit.
  if (MainUI::instance) SceneHelper::setActive(MainUI::instance->hudTextRoot, true);
}

void NormalDungeonBattleSceneParam::save(FieldData& data) const {
  BattleSceneParam::save(data);
  // rowOf() throws if the data belongs to another mode. The base has already written its part by
  // then.
  rowOf<NormalDungeonData>(data).recommendedLevel = recommendedLevel;
}

Routine NormalDungeonBattleSceneParam::initTest(Text fieldId) {
  // This waits only for the reply to the request, not for the battle to begin as enterForTest()
  // does.
  co_await NetMsgExtension::RequestCoroutine(startOf<NormalDungeon_StartBattle>(fieldId));
}

// --- boss dungeons

void BossDungeonBattleSceneParam::doInit() {
  ui_ = makeUI<BossDungeonUI>();
  addMsgHandler<BossDungeon_Result>(*this, &BossDungeonBattleSceneParam::OnGameResult);
}

void BossDungeonBattleSceneParam::doStart() {
  hideUntilStart();
  handleDeadHero();
}

void BossDungeonBattleSceneParam::onMonsterDie(Monster& monster) {
  // If the camera is following someone who is still alive, it stays there.
  if (handleDeathOfWatched(monster)) C(watchAnother());
}

// Follows the last living player in the world's list.
Routine BossDungeonBattleSceneParam::watchAnother() {
  constexpr float mourning = 3;
  co_await seconds(mourning);
  // The world is fetched after the pause, because the player may have left the dungeon during
  // those three seconds.
  auto proxy = worldProxy();
  if (!proxy) co_return;
  for (auto& unit : simul()->world().all<Monster>()) {
    // Only living players of the red team other than the hero qualify. The loop doesn't stop at a
    // match, so with B and D alive the camera is set to B and then to D. If nobody is left, it
    // stays where it is.
    if (unit->teamFlag != MonsterTeamFlagType::Red || !unit->isPlayer() || unit->IsDead() || isHero(*unit)) continue;
    if (auto combatant = proxy->findCombatant(unit.get())) setWatching(combatant);
  }
}

void BossDungeonBattleSceneParam::OnGameResult(BossDungeon_Result& message) {
  // The UI isn't removed here as in most other modes, but told that the area has ended.
  if (ui_) ui_->setAreaEnd();
  finish(message, "BossDungeonWindow");
}

void BossDungeonBattleSceneParam::save(FieldData& data) const {
  BattleSceneParam::save(data);
  auto& row = rowOf<BossDungeonData>(data);
  row.dayOfWeek = dayOfWeek;
  row.limitLevels = limitLevels;
  row.achievementType = achievementType;
}

Routine BossDungeonBattleSceneParam::initTest(Text fieldId) {
  co_await enterForTest(startOf<DungeonQueue_Enqueue>(fieldId));
}

// --- chaos dungeons

void ChaosDungeonBattleSceneParam::GoToBattle(uint64_t chaosId) {
  using Result = ChaosDungeon_StartBattle::Result;
  auto request = make<ChaosDungeon_StartBattle>();
  request->chaosId = chaosId;
  NetMsgExtension::Request(request, [](Result& reply) {
    // Success needs no action here, since the start of the battle changes the scene. Any other
    // result is turned into the key of a message for the player.
    if (reply.result != Result::ResultType::Success)
      Toast::ShowMsg(Toast::Key(format("chaosdungeon.{0}", reply.result)));
  });
}

void ChaosDungeonBattleSceneParam::doInit() {
  makeUI<ChaosDungeonUI>();
  addMsgHandler<ChaosDungeon_Result::Result>(*this, &ChaosDungeonBattleSceneParam::OnGameResult);
  payTicket();
}

// The server has already taken the ticket. After a reconnect, it is already missing from the inventory as well.
void ChaosDungeonBattleSceneParam::payTicket() {
  auto ticket = getData<ChaosDungeonData>()->ticketType;
  auto param = getParam<ChaosDungeonBattleParam>();
  auto team = Session::getTeamInfo();
  // Before the first area the index is negative, which marks a fresh entry. After a reconnect in
  // area 0 or later this is false, so the ticket isn't taken twice.
  bool isNew = param && param->curArea < 0;
  // `isNew` also covers a missing param, so it has to be tested before masterId is read. Only the
  // team that is the master of the dungeon pays, and only if it still holds a ticket.
  if (ticket != ItemType::None && isNew && param->masterId == Session::teamId() &&
      team->inventory->hasMaterial(ticket, 1))
    team->inventory->payMaterial(ticket, 1);
}

void ChaosDungeonBattleSceneParam::onMonsterDie(Monster& monster) {
  if (!isHero(monster)) return;
  Logger::log(format("ChaosDungeonBattleSceneParam.onMonsterDie {0}", monster.Id()));
  handleHeroDeath(MainUI::popups.dungeonDie);
}

void ChaosDungeonBattleSceneParam::OnGameResult(ChaosDungeon_Result::Result& message) {
  removeUI();
  // No entry window is named, so no window opens after the return to the field.
  finish(message);
}

void ChaosDungeonBattleSceneParam::save(FieldData& data) const {
  BattleSceneParam::save(data);
  auto& row = rowOf<ChaosDungeonData>(data);
  row.ticketType = ticketType;
  row.limitLevel = limitLevel;
  row.spawnCount = spawnCount;
  row.durationInSec = durationInSec;
}

Routine ChaosDungeonBattleSceneParam::initTest(Text) {
  auto request = make<ChaosDungeon_StartBattle>();
  // The field id passed to the test is ignored, as a chaos dungeon is entered by the id of its
  // gate.
  request->chaosId = Uid::CHAOSTEST;
  co_await enterForTest(request);
  // After a refusal the client is still connected and no such dungeon comes, so the wait below
  // might never end.
  if (wasRefused()) co_return;
  co_await waitForDungeon(battleType());
  Logger::log("ChaosDungeon.initTest done");
}

// --- experience dungeons

Handle ExpDungeonBattleSceneParam::GoToBattle(const Text& dungeonId, int difficulty) {
  // An unknown dungeon is turned down without asking the server. Callers have to expect an empty
  // handle.
  if (!Data::row<FieldTable>(dungeonId)) return nullptr;
  return NetMsgExtension::RequestCoroutine(startOf<ExpDungeon_StartBattle>(dungeonId, difficulty));
}

void ExpDungeonBattleSceneParam::doInit() {
  auto ui = makeUI<ExpDungeonUI>();
  addMsgHandler<ExpDungeon_Result::Result>(*this, &ExpDungeonBattleSceneParam::OnGameResult);
  auto param = getParam<ExpDungeonBattleParam>();
  // Difficulties count from 0 but are displayed from 1, so difficulty 2 is passed as 3.
  if (ui && param) ui->setArea(1, param->difficulty + 1);
}

void ExpDungeonBattleSceneParam::OnGameResult(ExpDungeon_Result::Result& message) {
  removeUI();
  finish(message, "ExpDungeonWindow");
}

Routine ExpDungeonBattleSceneParam::initTest(Text fieldId) {
  if (auto parameters = Data::table<GameParameters>(); isForDevelopers() && parameters && parameters->expDungeon) {
    auto price = make<CheatPoint>();
    price->type = RewardType::Crystal;
    // The amount requested is exactly the price of one ticket reset. Each request is awaited
    // before the next, so the points and tickets are dealt with before the battle is requested.
    price->count = parameters->expDungeon->tickets->resetPrice;
    co_await NetMsgExtension::RequestCoroutine(price);
  }
  co_await addTicketsForTest(ContentType::Battle_ExpDungeon);
  co_await NetMsgExtension::RequestCoroutine(startOf<ExpDungeon_StartBattle>(fieldId));
}

// --- daily dungeons and dating dungeons

Handle DailyDungeonBattleSceneParam::GoToBattle(const Text& dungeonId, int difficulty) {
  if (!Data::row<FieldTable>(dungeonId)) return nullptr;
  return NetMsgExtension::RequestCoroutine(startOf<DailyDungeon_StartBattle>(dungeonId, difficulty));
}

void DailyDungeonBattleSceneParam::doInit() {
  makeUI<DailyDungeonUI>();
  addMsgHandler<DailyDungeon_Result::Result>(*this, &DailyDungeonBattleSceneParam::OnGameResult);
}
void DailyDungeonBattleSceneParam::OnGameResult(DailyDungeon_Result::Result& message) {
  removeUI();
  finish(message, "DailyDungeonWindow");
}
void DailyDungeonBattleSceneParam::save(FieldData& data) const {
  BattleSceneParam::save(data);
  rowOf<DailyDungeonData>(data).day = day;
}

Routine DailyDungeonBattleSceneParam::initTest(Text fieldId) {
  co_await addTicketsForTest(ContentType::Battle_DailyDungeon);
  // The optional tells "nothing chosen yet" apart from the choice of index 0.
  auto chosen = std::make_shared<std::optional<int>>();  // the window may respond after this routine has ended
  if (auto window = TestSelectWindow::getOrCreate()) {
    List<TestSelectWindow::Option> options = empty;
    // The options are listed in order from 0, so the index of the chosen one is also its number:
    // "3" is found at index 3 and becomes difficulty 3.
    for (auto* number : {"0", "1", "2", "3", "4"}) options.add({number, number});
    window->Show({}, options,
                 [=](Text number) { *chosen = options.indexIf([&](auto& o) { return o.value == number; }); });
    co_await until([=] { return chosen->has_value(); });
  }
  // If no window could be created, nothing was chosen and difficulty 0 is used.
  co_await enterForTest(startOf<DailyDungeon_StartBattle>(fieldId, chosen->value_or(0)));
  if (wasRefused()) co_return;
  co_await waitForDungeon(battleType());
  Logger::log("DailyDungeon.initTest done");
}

void DatingDungeonBattleSceneParam::doInit() {
  makeUI<DatingDungeonUI>();
  addMsgHandler<DatingDungeon_Result>(*this, &DatingDungeonBattleSceneParam::OnGameResult);
}
void DatingDungeonBattleSceneParam::OnGameResult(DatingDungeon_Result& message) {
  removeUI();
  finish(message, "DatingDungeonWindow");
}

// --- resource dungeons

void ResourceDungeonBattleSceneParam::doInit() {
  makeUI<ResourceDungeonUI>();
  using Mode = ResourceDungeonBattleSceneParam;
  // No result message is handled in this mode. It has no victory or defeat, only notices about
  // limits and time.
  addMsgHandler<ResourceDungeon_AcquireDenialNotify>(*this, &Mode::OnDenied);
  addMsgHandler<ResourceDungeon_AcquisitionDailyReset>(*this, &Mode::OnNewDay);
  addMsgHandler<ResourceDungeon_Alarm_TimeLeft>(*this, &Mode::OnTimeLeft);
  addMsgHandler<ResourceDungeon_Alarm_KickOut>(*this, &ResourceDungeonBattleSceneParam::OnKickOut);
}

static void showToast(const char* toast) { Toast::ShowMsg(Toast::Key(toast)); }
void ResourceDungeonBattleSceneParam::OnDenied(ResourceDungeon_AcquireDenialNotify&) {
  showToast("resourcedungeon.limit");
}
void ResourceDungeonBattleSceneParam::OnNewDay(ResourceDungeon_AcquisitionDailyReset&) {
  showToast("resourcedungeon.reset");
}
void ResourceDungeonBattleSceneParam::OnTimeLeft(ResourceDungeon_Alarm_TimeLeft&) {
  showToast("resourcedungeon.alertout");
}

// The server then removes the hero from the dungeon.
void ResourceDungeonBattleSceneParam::OnKickOut(ResourceDungeon_Alarm_KickOut&) {
  // This has to be set before the scene changes, because it is used after the next scene has
  // loaded. The player then finds the dungeon's window open in the field.
  UnifiedSceneManager::postLoadCallback = DungeonUI::windowOpener("ResourceDungeonWindow");
  showToast("resourcedungeon.out");
}

void ResourceDungeonBattleSceneParam::onMonsterDie(Monster& monster) {
  // This mode uses a different pop-up from the other dungeons that handle the hero's death here.
  if (isHero(monster)) handleHeroDeath(MainUI::popups.die);
}

void ResourceDungeonBattleSceneParam::save(FieldData& data) const {
  BattleSceneParam::save(data);
  auto& row = rowOf<ResourceDungeonData>(data);
  row.difficulty = difficulty;
  row.job = job;
}

// --- world bosses

void WorldBossBattleSceneParam::doInit() {
  ui_ = makeUI<WorldBossUI>();
  addMsgHandler<WorldBoss_Result>(*this, &WorldBossBattleSceneParam::OnGameResult);
  addMsgHandler<DamageRanking>(*this, &WorldBossBattleSceneParam::OnDamageRanking);
}

void WorldBossBattleSceneParam::doStart() { handleDeadHero(); }

void WorldBossBattleSceneParam::onMonsterDie(Monster& monster) {
  if (isHero(monster)) handleHeroDeath(MainUI::popups.dungeonDie);
}

void WorldBossBattleSceneParam::OnDamageRanking(DamageRanking& message) {
  // A ranking that arrives while the widget doesn't exist is dropped.
  if (ui_ && ui_->damageRankWidget) ui_->damageRankWidget->Set(message.elems);
}

void WorldBossBattleSceneParam::OnGameResult(WorldBoss_Result& message) {
  if (ui_) ui_->EndGame();
  bool win = message.winTeamFlag == myTeamFlag(), mailed = message.rewardMailSent;
  // The reward is taken here rather than through finish(), which would open the common result
  // window instead of the one for world bosses.
  takeReward(message.reward, mailed);
  showResult<WorldBossResult>(win,
                              [=, field = getData<WorldBossData>(), reward = message.reward](WorldBossResult& window) {
                                window.Set(win, field, mailed, reward, DungeonUI::windowOpener("WorldBossWindow"));
                              });
}

Routine WorldBossBattleSceneParam::initTest(Text fieldId) {
  auto request = make<WorldBoss_Enter>();
  // The request is built by hand because startOf() wouldn't set this index.
  request->dungeonIndex = 0;
  request->dungeonId = fieldId;
  co_await enterForTest(request);
}

}  // namespace Kelvo
