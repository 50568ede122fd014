/*
 * Tests quest dungeons with messages that are handed straight to the battle controller, so no
 * server takes part. The fixture adds the parameters of a quest and a result with a reward to the
 * base; a test first sets the field, then begins a mode, lets units enter and sends the result.
 * The hero stands on side 0, so a result for side 1 is a defeat. One test needs no battle and
 * checks the path alone, and another only saves modes.
 */
#include "Kelvo/battle/modes/QuestDungeonModes.h"

#include "engine/ui/Label.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/modes/ModeTest.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/PathData.h"
#include "Kelvo/battle/widgets/SimpleDungeonUIs.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/quests/QuestDungeonUIs.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/world/field/FieldSettings.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"

namespace Kelvo {
namespace {

TEST(PathPointPathData, LeadsForwardOnly) {
  PathPointPathData way({{5, 0, 5}, {5, 0, 15}, {5, 0, 25}});
  // The cases build on each other, because the path remembers the last point reached. At z = 12
  // the hero is 3 short of the second point, which counts as reached in spite of the height of 8,
  // so the goal moves on to 25. Going back to z = 5 doesn't bring the old goal back. At the end of
  // the path the last point stays the goal.
  struct {
    Vector3 hero;
    float goal;
    int reached;
  } cases[] = {{{5, 0, 5}, 15, 0}, {{5, 8, 12}, 25, 1}, {{5, 0, 5}, 25, 1}, {{20, 0, 26}, 25, 2}, {{5, 0, 5}, 25, 2}};
  for (auto& c : cases) {
    EXPECT_EQ(way.GetNextPosition(c.hero), Vector3(5, 0, c.goal));
    EXPECT_EQ(way.curIdx(), c.reached);
  }
  // A path of one point leads there from anywhere.
  EXPECT_EQ(PathPointPathData({{1, 0, 2}}).GetNextPosition({9, 0, 9}), Vector3(1, 0, 2));
}

struct QuestDungeonTest : ModeTest {
  static constexpr int quest = 51;
  QuestDungeonTest() { QuestManager::init(); }
  static Ref<QuestDungeonBattleParam> sent() {
    auto param = make<QuestDungeonBattleParam>();
    param->questId = quest;
    return param;
  }
  // Each result also checks the reward: the team must have exactly 10 more gold right after the
  // message, whoever has won.
  void end(int winner) {
    auto push = make<QuestDungeon_Result::Result>();
    push->winTeamFlag = winner;
    push->reward = make<RewardInfo>();
    push->reward->points->Add(RewardType::Gold, 10);
    auto before = team->getPoint(RewardType::Gold);
    controller->OnMsg(push);
    EXPECT_EQ(team->getPoint(RewardType::Gold), before + 10);
  }
  // A toast that exists but is hidden counts as no message.
  static std::string toast() {
    auto shown = find<Toast>();
    return shown && shown->node().active() ? shown->tmp_msg->text().str() : "";
  }
};

TEST_F(QuestDungeonTest, DefeatAlwaysNotifiesTheQuests) {
  inField<QuestDungeonData>(BattleType::QuestDungeon);
  team->quest = make<QuestTotalInfo>();
  int failed = 0;
  auto ear = QuestManager::instance->OnQuestDungeonFailed.listen([&](int id) { failed = id; });
  // The first round has no such quest in the list: the listener must get 51, but no message
  // appears. In the second round the quest is known, and the general text is shown.
  for (bool isKnown : {false, true}) {
    failed = 0;
    if (isKnown) team->quest->quests.add(make<QuestInfo>(quest, 0, 0));
    begin<QuestDungeonBattleSceneParam>(sent());
    enter(me);
    end(1);
    frame();
    EXPECT_EQ(failed, quest);
    EXPECT_EQ(toast(), isKnown ? "<<toasts>>#questfailed.dungeonfailed" : "");
  }
  failed = 0;
  begin<QuestDungeonBattleSceneParam>(sent());
  enter(me);
  // The flag stays true only if this callback never runs. Leaving the dungeon within the 12
  // seconds must have replaced or removed it; otherwise the call below runs it and the test fails.
  bool isBack = true;
  UnifiedSceneManager::postLoadCallback = [&] { isBack = false; };
  end(0);
  advanceTime(12);
  if (UnifiedSceneManager::postLoadCallback) UnifiedSceneManager::postLoadCallback();
  UnifiedSceneManager::postLoadCallback = {};
  EXPECT_TRUE(isBack);
  EXPECT_EQ(failed, 0);
}

TEST_F(QuestDungeonTest, EachAreaHasItsOwnTimeLimit) {
  auto& data = inField<QuestDungeonData>(BattleType::QuestDungeon);
  for (int area : {0, 1, 2}) {
    auto& row = asMutable(data.areas.add(make<AreaData>()));
    row.area = area;
    // A limit of 0 means that the area shows no timer; 90 seconds appear as "01 : 30".
    row.limittime = area == 0 ? 0.f : 90.f;
  }
  auto& ui = dynamic_cast<QuestDungeonUI&>(*begin<QuestDungeonBattleSceneParam>(sent()).getUI());
  auto left = [&](int area) {
    areaBegins(area);
    mode->simul()->update(1);
    frame();
    return ui.timer->node().active() ? ui.timer->tmp_labelTimer->text() : "none";
  };
  EXPECT_EQ(left(0), "none");
  EXPECT_EQ(left(1), "01 : 30");
  // Moves the clock by 30 seconds instead of waiting, so 60 of the 90 seconds are left. The next
  // area must start at 90 again.
  GameTime::addTestLocalTick(-GameTime::secToTicks(30));
  mode->simul()->update(1);
  frame();
  EXPECT_EQ(ui.timer->tmp_labelTimer->text(), "01 : 00");
  EXPECT_EQ(left(2), "01 : 30");
  // Takes back the shift, since the clock is shared with the tests that follow.
  GameTime::addTestLocalTick(GameTime::secToTicks(30));
}

TEST_F(QuestDungeonTest, EscortLeadsAlongThePath) {
  constexpr uint64_t scout = 88;
  auto& data = inField<QuestDungeonEscortData>(BattleType::QuestDungeon_Escort);
  data.vipIds = {scout};
  auto start = make<SpawnPointData>();
  start->monsterUid = scout;
  start->pos = Vec3(1, 0, 1);
  // Relative to the start at (1, 0, 1), these are the points (1, 0, 1) and (1, 0, 6).
  start->pathPoints = {{0, 0, 0}, {0, 0, 5}};
  data.spawns = {start};
  auto& rules = begin<QuestDungeonEscortBattleSceneParam>(sent());
  auto hero = enter(me);
  battle.block({});
  // Catches the requests of the hero and notes whether the last one chose a target or was
  // something else, which here is a walk.
  struct Handler : SkillUseHandler {
    using SkillUseHandler::SkillUseHandler;
    void send(const Ref<NetMsgBase>& request) override {
      did = request->typeCode() == SetMainTarget::Code ? "aims" : "goes";
    }
    std::string did;
  };
  auto handler = make<Handler>(rules.simul());
  auto& unit = *hero->monster();
  // With a sight of 5, the wolf at a distance of 2 is noticed, and the scout at 9 isn't.
  asMutable(unit.getInfo().data()).sight = 5;
  auto step = [&](bool isIdle) {
    EXPECT_EQ(rules.onQuestActionUpdate(unit, *handler, isIdle), HeroBehaviour::Status::Processing);
    rules.simul()->update(1);
    // Returns what the hero did in this step and resets the note, so a step without a request
    // gives "waits".
    return std::exchange(handler->did, "waits");
  };
  handler->did = "waits";
  EXPECT_EQ(step(false), "waits");
  EXPECT_EQ(step(true), "goes");
  EXPECT_LT(Vector3::Distance(unit.moveToTarget().getTarget().pos, {1, 0, 6}), 0.1f);
  auto wolf = enter(7, 1);
  wolf->monster()->setPos(unit.getPos() + Vector3{2, 0, 0});
  EXPECT_EQ(step(true), "aims");
  EXPECT_EQ(unit.mainTarget(), wolf->monster().get());
  EXPECT_EQ(step(true), "waits");  // until the wolf has been defeated

  auto panel = find<QuestDungeonEscortUI>()->vipHud;
  EXPECT_FALSE(panel->root->active());
  auto follower = enter(scout);
  follower->monster()->setPos(unit.getPos() + Vector3{0, 0, 9});  // out of sight
  // The panel needs some frames to find the unit. It must show the scout although the hero can't
  // see it, and must not change the hero's target.
  for (int i = 0; i < 10; ++i) frame();
  EXPECT_TRUE(panel->root->active());
  EXPECT_EQ(panel->target(), follower->monster());
  EXPECT_EQ(unit.mainTarget(), wolf->monster().get());
}

TEST_F(QuestDungeonTest, AlliesSurviveABossWhoGivesUp) {
  inField<QuestDungeonSingleBossData>(BattleType::QuestDungeon_SingleBoss);
  for (float rate : {0.f, 0.5f}) {
    auto& rules = begin<QuestDungeonSingleBossBattleSceneParam>(sent());
    // Can be set after the battle has begun, because the rate is read only when the win arrives.
    rules.clearBossHpRate = rate;
    auto hero = enter(me), wolf = enter(7, 1);
    end(0);
    EXPECT_EQ(wolf->isDead(), rate == 0);
    EXPECT_FALSE(hero->isDead());
  }
}

TEST_F(QuestDungeonTest, SavesTheProtectedUnitsWithTheField) {
  auto add = [](const char* name = "") {
    auto& setting = create("spawn").add<FieldSettingSpawn>();
    setting.spawnPoint->monsterUid = name;
    return Live<FieldSettingSpawn>(setting);
  };
  // The field vip1 stays empty, so the row gets three uids, while vip2 keeps its own number in its
  // name. The scout has a name and a uid already, and both must survive the save.
  auto& escort = create("escort").add<QuestDungeonEscortBattleSceneParam>();
  escort.vip = add();
  escort.vip2 = add();
  escort.vip3 = add("scout");
  escort.vip3->spawnPoint->uid = 88;
  QuestDungeonEscortData row;
  escort.save(row);
  EXPECT_EQ(row.vipIds, List<uint64_t>({escort.vip->spawnPoint->uid, escort.vip2->spawnPoint->uid, 88}));
  EXPECT_NE(row.vipIds[0], 0);
  EXPECT_EQ(escort.vip2->spawnPoint->monsterUid, "AIvip2");
  EXPECT_EQ(escort.vip3->spawnPoint->monsterUid, "scout");

  auto& duel = create("duel").add<QuestDungeonSingleBossBattleSceneParam>();
  QuestDungeonSingleBossData boss;
  duel.save(boss);
  EXPECT_EQ(boss.bossId, 0);
  // Without units the list is absent, which isn't the same as an empty list.
  EXPECT_TRUE(boss.vipIds.isAbsent());
  // Plain field data has no place for a boss, so saving must fail loudly rather than lose the
  // duel's settings.
  FieldData other;
  EXPECT_THROW(duel.save(other), Error);
}

}  // namespace
}  // namespace Kelvo
