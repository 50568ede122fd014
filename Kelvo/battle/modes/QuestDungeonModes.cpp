/*
 * Runs battles in quest dungeons on the client, from the request to enter until the return to the
 * field. Each mode creates its own user interface in doInit and listens for the result there. When
 * the result arrives, the quests hear of a defeat or the mode reacts to a win, the reward is
 * taken, and a coroutine ends the battle and leaves. The save methods work on the scene instead:
 * they give the chosen spawn points a uid and write it into the row of the field, where the escort
 * later finds its path.
 */
#include "Kelvo/battle/modes/QuestDungeonModes.h"

#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/PathData.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/battle/widgets/SimpleDungeonUIs.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/quests/QuestDungeonUIs.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/world/field/FieldSettings.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(QuestBattleSceneParam, QuestDungeonBattleSceneParam, QuestDungeonEscortBattleSceneParam,
        QuestDungeonDefenseBattleSceneParam, QuestDungeonSingleBossBattleSceneParam)

// --- entering

static Ref<QuestDungeon_StartBattle> startOf(const Text& dungeonId, int questId) {
  auto request = make<QuestDungeon_StartBattle>();
  request->dungeonId = dungeonId;
  request->questId = questId;
  return request;
}

bool QuestBattleSceneParam::GoToBattle(const Text& dungeonId, int questId) {
  // Without this check the caller couldn't tell a wrong id from a slow server, as the request
  // itself reports nothing here.
  if (!Data::row<FieldTable>(dungeonId)) return false;
  NetMsgExtension::Request(startOf(dungeonId, questId));
  return true;
}

void QuestDungeonBattleSceneParam::GoToBattle(const Text& dungeonId, int questId) {
  if (!QuestBattleSceneParam::GoToBattle(dungeonId, questId)) Toast::ShowMsg("invalid dungeonid " + dungeonId.str());
}

Routine QuestBattleSceneParam::initTest(Text fieldId) {
  // Sends 0 as the quest id because only a field is given, and leaves out the table check of
  // GoToBattle.
  co_await NetMsgExtension::RequestCoroutine(startOf(fieldId, 0));
}

// --- result and return

void QuestBattleSceneParam::listenForResult() {
  addMsgHandler<QuestDungeon_Result::Result>(*this, &QuestBattleSceneParam::OnGameResult);
}

void QuestBattleSceneParam::OnGameResult(QuestDungeon_Result::Result& message) {
  bool win = message.winTeamFlag == myTeamFlag();
  // Comes before the reward and before setGameResult stops the units, so onWon still finds the
  // battle as the result message left it.
  win ? onWon() : notifyQuestFailed();
  takeReward(message.reward, message.rewardMailSent);
  C(setGameResult(win));
}

// Notifies the quests of the defeat. Shows the reason unless the player has abandoned the quest meanwhile.
void QuestBattleSceneParam::notifyQuestFailed() {
  auto param = battleParam().as<QuestDungeonBattleParam>();
  if (!param) return;
  auto team = Session::getTeamInfo();
  // If the quest is no longer in the list, only the message is left out. The id used below comes
  // from the battle's parameters, so the listeners still hear of the defeat.
  if (auto quest = team && team->quest ? team->quest->findQuest(param->questId) : nullptr) {
    auto reason = QuestDescTool::BuildTaskFailMsg(*quest);
    if (reason.isEmpty())
      Toast::ShowMsg(Toast::Key("questfailed.dungeonfailed"));
    else
      Toast::ShowMsg(reason);
  }
  if (!QuestManager::instance) return;
  QuestManager::instance->fireQuestDungeonFailed(param->questId);
  QuestManager::instance->releaseQuest();
}

static Routine leave(BattleSceneParam& mode) {
  constexpr float breath = 0.5f;
  co_await seconds(breath);
  auto proxy = mode.worldProxy();
  // The hero is looked up after the pause, so one that has disappeared by then leads to the plain
  // return.
  if (auto* hero = proxy ? proxy->heroMonster() : nullptr)
    FieldBattleSceneParam::LeaveQuestDungeon({}, *hero, {});
  else
    FieldBattleSceneParam::GoBackToField({});
}

Routine QuestBattleSceneParam::setGameResult(bool win) {
  constexpr float lastLook = 2;
  // The units stop at once, but the result waits for two more seconds, so the player sees the
  // final scene standing still. Entries without a combatant or a unit are skipped.
  if (auto proxy = worldProxy())
    for (auto [uid, combatant] : Dict(proxy->combatants()))
      if (auto unit = combatant ? combatant->monster() : nullptr) unit->stopAll();
  co_await seconds(lastLook);
  // The mode may be gone by the time this callback runs, so it holds a Live handle and tests it
  // before leaving.
  endBattle(win, [self = Live(*this)] {
    if (self) self->C(leave(*self));
  });
}

// --- protected units

// Returns the uid of a unit in the scene. Assigns a name and a uid if they are missing.
static uint64_t idOf(const FieldSettingSpawn& setting, const Text& name) {
  // The setting is const, but its spawn point is changed, so the scene and the saved row carry the
  // same uid. Values that exist are kept, which lets a second save return the same uid.
  auto& point = *setting.spawnPoint;
  if (point.monsterUid.isEmpty()) point.monsterUid = name;
  if (point.uid == 0) point.GenUid();
  return point.uid;
}

// `numbered` gives each unit its own name, for modes with a separate field for each unit.
static List<uint64_t> idsOf(const List<Live<FieldSettingSpawn>>& vips, bool numbered) {
  List<uint64_t> ids = empty;
  // Empty entries are left out of the result but still use up their number: with units at 0 and 2
  // only, the names are AIvip0 and AIvip2, and the list has two uids. Without numbers, all unnamed
  // units share the name AIvip.
  for (int i = 0; i < vips.size(); ++i)
    if (vips[i]) ids.add(idOf(*vips[i], numbered ? format("AIvip{0}", i) : "AIvip"));
  return ids;
}

// --- QuestDungeonBattleSceneParam

void QuestDungeonBattleSceneParam::doInit() {
  ui_ = makeUI<QuestDungeonUI>();
  listenForResult();
}

Routine QuestDungeonBattleSceneParam::doStartArea(int area, Ref<AreaStartedNotify> notify) {
  if (ui_) ui_->startArea(area, *notify);
  co_await BattleSceneParam::doStartArea(area, notify);
}

void QuestDungeonBattleSceneParam::save(FieldData& data) const {
  BattleSceneParam::save(data);
  // Without units the row isn't touched, so vipIds stays as it was.
  if (!vips.isEmpty()) rowOf<QuestDungeonData>(data).vipIds = idsOf(vips, false);
}

// --- escort

QuestDungeonEscortBattleSceneParam::QuestDungeonEscortBattleSceneParam() = default;
// Defined here because the header only declares PathPointPathData, and the unique_ptr needs the
// complete type to delete it.
QuestDungeonEscortBattleSceneParam::~QuestDungeonEscortBattleSceneParam() = default;

void QuestDungeonEscortBattleSceneParam::doInit() {
  makeUI<QuestDungeonEscortUI>();
  listenForResult();
}

// The path points are relative to the initial position of the unit.
void QuestDungeonEscortBattleSceneParam::doStart() {
  // Each early return leaves pathData_ empty. The hero then still fights in onQuestActionUpdate,
  // but isn't led anywhere.
  auto field = getData<QuestDungeonEscortData>();
  if (!field) return;
  auto whom = field->vipIds.get(0);
  auto start = field->spawns.getIf([&](auto& point) { return point->monsterUid == whom; });
  if (!start || start->pathPoints.isEmpty()) return;
  auto from = Vec3::ToVector3(start->pos);
  // For a unit at (1, 0, 1), the offset (0, 0, 5) becomes the point (1, 0, 6).
  pathData_ = std::make_unique<PathPointPathData>(
      start->pathPoints.convertAll([&](auto& offset) { return from + offset.ToVector3(); }));
  auto proxy = worldProxy();
  if (auto hero = proxy ? proxy->hero() : nullptr) hero->SetPathData(*pathData_);
}

HeroBehaviour::Status QuestDungeonEscortBattleSceneParam::onQuestActionUpdate(Monster& hero,
                                                                              SkillUseHandler& useHandler,
                                                                              bool isIdle) {
  constexpr float near = 1;
  // A hero who is busy or already has a main target is left alone, so no new order interrupts a
  // fight or a walk.
  if (!isIdle || hero.mainTarget()) return HeroBehaviour::Status::Processing;
  // Enemies come before the path: the hero walks on only when none is found, and so clears the way
  // for the unit.
  if (auto* enemy = hero.findNearestEnemy(empty))
    useHandler.SetMainTarget(hero, enemy);
  else if (auto next = pathData_ ? pathData_->GetNextPosition(hero.getPos()) : std::nullopt)
    useHandler.moveTo(hero, *next, near, true);
  return HeroBehaviour::Status::Processing;
}

void QuestDungeonEscortBattleSceneParam::save(FieldData& data) const {
  BattleSceneParam::save(data);
  // The order of the list decides the names: vip1 becomes AIvip1 and vip3 becomes AIvip3, also
  // when others are empty.
  rowOf<QuestDungeonEscortData>(data).vipIds = idsOf({vip, vip1, vip2, vip3}, true);
}

// --- defence

static void resetCountDown() {
  if (auto countDown = MainUI::popups.readyStart) countDown->ReadyStartReset();
}

void QuestDungeonDefenseBattleSceneParam::doInit() {
  makeUI<QuestDungeonDefenseUI>();
  listenForResult();
}
// The countdown is reset both here and in onDisable, so it also goes away when the mode is
// switched off without an end. For one battle the reset can therefore run twice.
void QuestDungeonDefenseBattleSceneParam::doEnd(int) { resetCountDown(); }
void QuestDungeonDefenseBattleSceneParam::onDisable() { resetCountDown(); }

void QuestDungeonDefenseBattleSceneParam::save(FieldData& data) const {
  BattleSceneParam::save(data);
  auto& row = rowOf<QuestDungeonDefenseData>(data);
  row.totalTime = totalTime;
  // There is no vip1 in this mode, so the numbers are one lower than in the fields: an unnamed
  // vip2 becomes AIvip1, and vip4 becomes AIvip3.
  row.vipIds = idsOf({vip, vip2, vip3, vip4}, true);
}

// --- duel

void QuestDungeonSingleBossBattleSceneParam::doInit() {
  makeUI<QuestDungeonSingleBossUI>();
  listenForResult();
}

// With a rate of 0 the boss had to die, and the rest of the Blue side falls with it. With another
// rate, such as 0.5, the boss has given up and nobody is killed here.
void QuestDungeonSingleBossBattleSceneParam::onWon() {
  if (clearBossHpRate != 0) return;
  for (auto& unit : simul()->world().all<Monster>()) {
    if (unit->teamFlag != MonsterTeamFlagType::Blue) continue;
    // The simulation gets the death first, then the figure shows it. A unit without a figure only
    // loses its HP.
    unit->setCurHp(0);
    auto proxy = worldProxy();
    if (auto figure = proxy ? proxy->findCombatant(unit.get()) : nullptr) figure->dead(nullptr, false, false);
  }
}

void QuestDungeonSingleBossBattleSceneParam::save(FieldData& data) const {
  BattleSceneParam::save(data);
  auto& row = rowOf<QuestDungeonSingleBossData>(data);
  // The boss and the rate are written even if no boss is set, with 0 as its uid, so the data must
  // be of the duel's type; other field data makes the save throw.
  row.bossId = boss ? idOf(*boss, "BOSSvip") : 0;
  row.clearBossHpRate = clearBossHpRate;
  if (!vips.isEmpty()) row.vipIds = idsOf(vips, false);
}

}  // namespace Kelvo
