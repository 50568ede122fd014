/*
 * Checks visits and paths of NPCs, the export of spawns, the round trip of areas, and the marks of
 * a DirectionIndicator. VisitTest supplies one NPC named "smith" below a stage node, and
 * addTimeline() hangs players of a chosen length below that NPC, where init() finds them. Story
 * replaces the quest controller: it counts its plays and reports a fixed duration.
 */
#include "Kelvo/world/field/FieldSettings.h"

#include "engine/play/TimelinePlayer.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/quests/QuestTimelineController.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/field/FieldTriggerableObject.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo {
namespace {

struct Story : QuestTimelineController {
  int played = 0;
  void Play() override { ++played; }
  // Differs from the timeline lengths 1, 2 and 3 used below, so a result of 7 can come only from
  // here.
  float duration() const override { return 7; }
  Live<TimelinePlayer> timeline() const override { return nullptr; }
};

struct VisitTest : KelvoTest {
  Live<TimelinePlayer> addTimeline(float length) {
    auto& player = create("timeline", &npc.node()).add<TimelinePlayer>();
    player.timeline = make<Timeline>();
    player.timeline->length = length;
    return player;
  }
  FieldSettingNpc& npc = *FieldSettingNpc::create(create("stage"), "smith", NpcType::Normal, RaceType("Crusader"), "");
};

TEST_F(VisitTest, LastsAsLongAsItsTimelines) {
  // The null entry checks that missing players are skipped, both for the length and for playing.
  npc.onBeginPds = {addTimeline(2), nullptr, addTimeline(3)};
  auto other = addTimeline(1);
  npc.onBeginEffects = {Live<Node>(create("glow", &npc.node())), nullptr};
  npc.init();
  // `other` is the one player in no list, so init() puts it with those for completion.
  EXPECT_EQ(npc.onCompletePds, List<Live<TimelinePlayer>>{other});
  npc.show(true);
  EXPECT_FALSE(npc.onBeginEffects[0]->active());

  EXPECT_EQ(npc.startVisit(1, 0), 3);
  EXPECT_TRUE(npc.onBeginPds[0]->isPlaying() && npc.onBeginEffects[0]->active() && !other->isPlaying());
  npc.stopVisit(1, 0);
  EXPECT_FALSE(npc.onBeginPds[0]->isPlaying() || npc.onBeginEffects[0]->active());
  npc.completeVisit(1, 0);
  EXPECT_TRUE(other->isPlaying());

  auto& story = npc.node().add<Story>();
  // The controller was added after the first show(), so a second one is needed to find it.
  npc.show(true);
  EXPECT_EQ(npc.startVisit(1, 0), 3);
  // With no begin timelines the length is 0, and the controller's 7 is used.
  npc.onBeginPds = empty;
  EXPECT_EQ(npc.startVisit(1, 0), 7);
  npc.operateTime = 1.5f;
  EXPECT_EQ(npc.startVisit(1, 0), 1.5f);
  // Story played in all three visits since it was added, even when its duration wasn't the result.
  EXPECT_EQ(story.played, 3);
}

TEST_F(VisitTest, PathEndsAtItsTarget) {
  EXPECT_TRUE(npc.getPathPoints().isEmpty());
  npc.node().setPos({5, 0, 5});
  npc.npcPoint->pathPoints = {{1, 0, 0}};
  npc.pathPointTarget = create("target");
  npc.pathPointTarget->setPos({5, 0, 7});
  // The listed point is already relative and comes back as it is; the target is converted, (5, 0,
  // 7) minus (5, 0, 5).
  EXPECT_EQ(npc.getPathPoints(), (List<Vector3>{{1, 0, 0}, {0, 0, 2}}));
}

TEST_F(KelvoTest, SpawnPointKeepsItsIdUntilItBecomesABoss) {
  auto& stage = create("stage");
  auto& setting = FieldSettingSpawn::create(stage, "M01", {1, 0, 2}, 90);
  auto first = setting.ToData("F1");
  EXPECT_EQ(first->spawnInfoId, "F1.M01");
  EXPECT_EQ(first->teamFlag, 1);
  EXPECT_EQ(setting.ToData("F1")->monsterUid, first->monsterUid);
  // The uid made so far is not one for a boss, so the next export has to replace it, and the one
  // after that must keep the new one.
  setting.spawnPoint->boss = true;
  setting.spawnPoint->pathPointTarget = create("target");
  auto boss = setting.ToData("F1");
  EXPECT_TRUE(Uid::isBoss(boss->monsterUid));
  EXPECT_EQ(setting.ToData("F1")->monsterUid, boss->monsterUid);
  EXPECT_EQ(boss->pathPoints.size(), 1);
  auto ofField = FieldSettingFieldBoss::create(stage, "B", {}, 0).point->ToData("F1");
  EXPECT_EQ(ofField->groupId, -1);
  EXPECT_EQ(ofField->probability, 1);
}

TEST_F(VisitTest, AreaAndItsTasksAreRestoredUnchanged) {
  AreaDataSetting area;
  EXPECT_EQ(area.gapx + area.gapz, 4);
  EXPECT_EQ(area.startDelayInSec, 0.5f);
  area.pos = Vec3(1, 2, 3);
  auto task = area.tasks.add(make<QuestTaskSetting>());
  task->type = QuestTaskType::VisitNpc;
  task->npc = npc;
  task->path = {Vec3(1, 0, 1)};
  auto data = area.toData("F1");
  EXPECT_EQ(data->tasks[0]->npcId, "smith");
  EXPECT_EQ(data->tasks[0]->fieldId, "F1");
  EXPECT_EQ(data->tasks[0]->reqValue, 1);
  AreaDataSetting back;
  // The search starts at the NPC's parent, which has "smith" as a child. Starting at the NPC
  // itself, as further down, finds nothing and leaves the task without an NPC.
  back.fromData(*data, *npc.node().parent());
  EXPECT_EQ(back.pos, area.pos);
  EXPECT_EQ(back.tasks[0]->npc, task->npc);
  EXPECT_EQ(back.tasks[0]->path, task->path);
  back.fromData(*data, npc.node());
  EXPECT_FALSE(back.tasks[0]->npc);
}

TEST_F(KelvoTest, MarksAreEvenlySpacedAlongThePath) {
  auto places = [](float distance, const List<Vector3>& path) {
    List<Vector3> all = empty;
    for (auto& mark : DirectionIndicator::marksAlong({1, 0, 0}, path, distance)) all.add(mark.pos);
    return all;
  };
  // Path points are relative to the start (1, 0, 0), so the way runs to (5, 0, 0) and on to (5, 0,
  // 4), 8 units in total. Spacing 2 gives marks after 2, 4, 6 and 8 units.
  EXPECT_EQ(places(2, {{4, 0, 0}, {4, 0, 4}}), (List<Vector3>{{3, 0, 0}, {5, 0, 0}, {5, 0, 2}, {5, 0, 4}}));
  // The spacing carries on around the corner: the second mark is 6 units along, 4 to the corner
  // and 2 beyond it. A third would need 9 units and is left out.
  EXPECT_EQ(places(3, {{4, 0, 0}, {4, 0, 4}}), (List<Vector3>{{4, 0, 0}, {5, 0, 2}}));
  EXPECT_TRUE(places(0, {{4, 0, 0}}).isEmpty());

  auto& way = create("way").add<DirectionIndicator>();
  way.marker = create("arrow");
  way.pathPoints = {{6, 0, 0}};
  auto seen = [&] {
    int count = 0;
    for (auto* mark : way.node().children()) count += mark->active();
    return count;
  };
  way.onTriggerOn();
  // One mark shows at once and the others follow over the next frames, so the full count is
  // checked after the loop.
  EXPECT_EQ(seen(), 1);
  for (int i = 0; i < 5; ++i) frame();
  EXPECT_EQ(seen(), 3);
  way.onTriggerOff();
  EXPECT_EQ(seen(), 0);
}

}  // namespace
}  // namespace Kelvo
