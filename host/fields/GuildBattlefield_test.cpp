/*
 * Checks captures, what interrupts them, and the ways in which the battle ends. The fixture puts
 * players into one battle, ends its countdown, and sends the same command as a client to start a
 * capture. The seconds given to pass() decide whether a test is in the preparation, the countdown,
 * the battle or past its end.
 */
#include "host/fields/GuildBattlefield.h"

#include "host/fields/FieldChecks.h"
#include "KelvoBattleLib/battle/ModeObjects.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/time/GameTime.h"

namespace host {
namespace {

struct TowerField : QuietServer {
  // The battle id 7 is the same for everyone, so players of different guilds meet in one field.
  Field& field() const { return host->field("towerfield", 7); }
  Ref<TeamInfo> join(const char* name, const char* guild = "Harbour") {
    auto team = create(name, guild);
    enter(field(), team);
    return team;
  }
  // Ends the countdown. Without rivals, the server's fighters leave.
  void begin(bool hasRivals = false) {
    // Fighters of the server have no account, which tells them apart from players. They would
    // otherwise change the counts that the tests compare.
    if (!hasRivals)
      for (auto id : field().players())
        if (!host->accounts.character(id)) field().leave(id);
    pass(5);
    field().dungeon()->onReady();
    // Goes just past the countdown of 3 seconds, so captures are accepted when this returns.
    pass(3.1f);
  }
  Monster& hero(const Ref<TeamInfo>& team) const { return *field().hero(team->Id()); }
  std::vector<SkyLightTower*> towers() const {
    std::vector<SkyLightTower*> found;
    auto& world = field().simulation().world();
    // Unlike openTowers(), this also returns towers without skylight, so tests can still read
    // their counts.
    for (int i = 0; i < world.getEntityCount(); ++i)
      if (auto* tower = dynamic_cast<SkyLightTower*>(world.getEntity(i).get())) found.push_back(tower);
    return found;
  }
  // True means that the capture has begun. The skylight follows when the work is finished, about 3
  // seconds later.
  bool capture(const Ref<TeamInfo>& team, const SkyLightTower& tower) const {
    auto work = make<OperateCmd>();
    work->monsterUid = team->Id();
    work->operateType = int(OperateType::CaptureSkyLightTower);
    work->targetId = tower.getUid();
    return field().operate(work);
  }
};

TEST_F(TowerField, EachCaptureGivesSkylightAndLowersTheCount) {
  auto ann = join("Ann"), bea = join("Bea");
  auto& tower = *towers()[0];
  int count = tower.GetRemainCount();
  auto light = ann->getPoint(RewardType::SkyLight);
  EXPECT_FALSE(capture(ann, tower)) << "the battle hasn't begun";
  begin();
  EXPECT_TRUE(capture(ann, tower));
  pass(3.1f);
  EXPECT_EQ(tower.GetRemainCount(), count - 1);
  EXPECT_EQ(ann->getPoint(RewardType::SkyLight), light + 5);
  EXPECT_EQ(of<GuildBattleField_SkyLightTowerRewardNotify>(ann).size(), 1u);
  // Bea is told the new count of the tower, but the reward goes to Ann alone.
  EXPECT_TRUE(of<GuildBattleField_SkyLightTowerRewardNotify>(bea).empty());
  ASSERT_EQ(of<GuildBattleField_SkyLightTowerStateNotify>(bea).size(), 1u);
  EXPECT_EQ(of<GuildBattleField_SkyLightTowerStateNotify>(bea)[0]->remainCount, count - 1);
}

TEST_F(TowerField, OnlyHitsDoNotInterruptACapture) {
  auto ann = join("Ann");
  auto bea = join("Bea");
  begin();
  // Death has to be the last case, since Ann isn't revived in between and the check after the loop
  // needs her dead.
  const struct {
    const char* situation;
    std::function<void(Monster& hero)> happens;
    bool succeeds = false;
  } cases[] = {
      {"a hit",
       [&](Monster& hero) {
         DamageInfo blow(AttributeType::None, 1, false, false);
         hero.takeDamage(&this->hero(bea), blow, {.byServer = true});
       },
       true},
      {"a step", [](Monster& hero) { hero.setMoveDir(0); }},
      {"a stun",
       [](Monster& hero) { hero.addLegacyState({.uid = 1, .type = MonsterStateType::Stun, .keepTime = 0.5f}); }},
      {"death", [&](Monster& hero) { field().kill(hero, this->hero(bea)); }}};
  for (auto& [situation, happens, succeeds] : cases) {
    auto& tower = *towers()[0];
    int count = tower.GetRemainCount();
    ASSERT_TRUE(capture(ann, tower)) << situation;
    pass(1);
    // Happens one second into the capture, while it can still be interrupted.
    happens(hero(ann));
    pass(1);
    // Stops the step, so that it can't disturb the capture of the next case. The 4 seconds in
    // total are enough for an uninterrupted capture to finish.
    hero(ann).setMoveDir(-1);
    pass(2);
    // The flag counts as 1 or 0, so the count drops by one after a hit and stays the same in the
    // other cases.
    EXPECT_EQ(tower.GetRemainCount(), count - succeeds) << situation;
  }
  EXPECT_FALSE(capture(ann, *towers()[0])) << "is dead";
}

TEST_F(TowerField, EndsWithTheLastCapture) {
  auto ann = join("Ann"), bea = join("Bea");
  begin();
  // The comparison gives 1 for the first tower and 0 for the others, which leaves a single
  // skylight in the battle.
  for (auto* tower : towers()) tower->SetRemainCount(tower == towers()[0]);
  for (auto& team : {ann, bea}) EXPECT_TRUE(capture(team, *towers()[0]));
  pass(3.2f);
  for (auto& team : {ann, bea}) EXPECT_EQ(of<GuildBattleField_Result>(team).size(), 1u);
  // Both captures run to the end, but the second one finds the tower empty. Either player may be
  // first, so the test adds up their rewards.
  EXPECT_EQ(of<GuildBattleField_SkyLightTowerRewardNotify>(ann).size() +
                of<GuildBattleField_SkyLightTowerRewardNotify>(bea).size(),
            1u);
}

TEST_F(TowerField, EndsWithTheTimeForMembersWhoAreThere) {
  auto ann = join("Ann"), bea = join("Bea"), cora = join("Cora");
  begin(true);
  auto eve = join("Eve");
  pass(0.1f);
  ASSERT_EQ(of<AreaStartedNotify>(eve).size(), 1u) << "a late player sees the same time";
  EXPECT_EQ(of<AreaStartedNotify>(eve)[0]->startTick, of<AreaStartedNotify>(ann)[0]->startTick);
  // begin() has taken more than 8 seconds, yet the start is less than a second ago, because the
  // simulation is paused until the battle starts.
  EXPECT_LT(GameTime::ticksToSec(GameTime::getGameTick() - field().snapshot()->starttick), 1);
  // Bea leaves her guild and Cora loses her connection. Both were there at the start, but neither
  // may get a result at the end.
  host->guilds.remove(*host->guilds.of(bea->Id()), bea->Id());
  field().holdForReconnect(cora->Id(), [] {});
  // The battle lasts 60 seconds. About 50 have passed after this, so there is no result yet, and
  // the 10 seconds further down go just past the end.
  pass(50);
  int left = 0;
  for (auto* tower : towers()) left += tower->GetRemainCount();
  EXPECT_LT(left, 30) << "the server's fighters capture, too";
  // Ann is dead when the time runs out, which the check for her revival needs.
  field().kill(hero(ann), hero(eve));
  for (auto& team : {ann, eve}) EXPECT_TRUE(of<GuildBattleField_Result>(team).empty());
  pass(10);
  for (auto& [team, results] : {std::pair(ann, 1u), {eve, 1u}, {bea, 0u}, {cora, 0u}})
    EXPECT_EQ(of<GuildBattleField_Result>(team).size(), results) << team->Name().view();
  EXPECT_EQ(of<Revive::StartNotify>(ann).size(), 1u) << "heroes are revived before they return";
}

TEST_F(TowerField, EndsEvenIfNoClientReportsThatItIsReady) {
  field().leave(join("Ann")->Id());
  auto bea = join("Bea");
  // The parts are 20 seconds for loading, 10 for the preparation, 3 for the countdown, 60 for the
  // battle and 2 to spare.
  pass(20 + 10 + 3 + 60 + 2);
  EXPECT_EQ(of<GuildBattleField_Result>(bea).size(), 1u);
  EXPECT_FALSE(host->findField("towerfield", 7)) << "nobody is connected any more";
}

}  // namespace
}  // namespace host
