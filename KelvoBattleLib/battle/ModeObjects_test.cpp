/*
 * Drives the mode objects by hand, without adding them to the world, and counts the calls that
 * reach their proxies. The storm moves with the fixed clock and ignores the arguments of update(),
 * while the drop box depends only on the time passed to it. Both read the damage interval that the
 * fixture puts into the table.
 */
#include "KelvoBattleLib/battle/ModeObjects.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

// Works for both proxy interfaces, whose Damage() methods aren't related.
template <class Proxy>
struct Pulses : Proxy {
  int count = 0;
  void Damage() override { ++count; }
};

class ModeObjects : public WithBattle {
 protected:
  ModeObjects() { table<ShowDownSingleTable>()->StormDamageInterval = 3; }
  FixedClock clock;
};

TEST_F(ModeObjects, StormShrinksAndDamagesByTheDeviceClock) {
  Pulses<IStormProxy> proxy;
  Storm storm(&proxy, *world, TimeUtil::GetCurrentTick(), 100, 2);
  std::vector<int> pulses;
  // The elapsed time is 2.9, 3, 4, 6 and 10 s. Divided by 3 and cut off, that gives 0, 1, 1, 2 and
  // 3 intervals.
  for (float wait : {2.9f, 0.1f, 1.f, 2.f, 4.f}) {
    clock.pass(wait);
    storm.update(0, 0);
    pulses.push_back(proxy.count);
  }
  EXPECT_EQ(pulses, (std::vector{0, 1, 1, 2, 3}));
  EXPECT_FLOAT_EQ(storm.radius(), 80);
  // After 70 s the formula would give -40, so this checks the lower limit.
  clock.pass(60);
  EXPECT_EQ(storm.radius(), 0);

  auto seen = Entity::Read(Entity::Write(storm), *world).as<Storm>();
  // The snapshot doesn't contain the proxy, so the copy needs it set again.
  seen->setProxy(&proxy);
  seen->update(0, 0);
  seen->update(0, 0);
  EXPECT_EQ(proxy.count, 4);  // one call for all intervals before the snapshot was read
}

TEST_F(ModeObjects, DropBoxCountsInBattleTime) {
  Pulses<IDropBoxProxy> proxy;
  DropBox box(&proxy, *world, 4);
  std::vector<int> pulses;
  // Second 100 only sets the start. From there 3 s have passed at 103 and 6 s at 106.
  for (int second : {100, 102, 103, 105, 106}) {
    box.update(0, GameTime::SecondToTicks(second));
    pulses.push_back(proxy.count);
  }
  EXPECT_EQ(pulses, (std::vector{0, 0, 1, 1, 2}));
  EXPECT_EQ(box.radius(), 4);
}

TEST_F(ModeObjects, TowerCanBeCapturedALimitedNumberOfTimes) {
  table<GuildBattleFieldTable>()->SkyLightTowerInfos = {{"small", make<SkyLightTowerInfo>(4)}};
  struct Proxy : ISkyLightTowerProxy {
    int changes = 0;
    void OnRemainCountChanged() override { ++changes; }
  } proxy;
  SkyLightTower tower(&proxy, *world, "small");
  for (int i = 0; i < 3; ++i) tower.OnCaptured();
  EXPECT_EQ(tower.GetRemainRate(), 0.25f);
  EXPECT_TRUE(tower.CheckValid());
  tower.OnCaptured();
  // The fifth capture of a tower with 4 must not push the count below 0.
  tower.OnCaptured();
  EXPECT_EQ(tower.GetRemainCount(), 0);
  EXPECT_FALSE(tower.CheckValid());
  EXPECT_EQ(proxy.changes, 0);
  tower.SetRemainCount(2);
  EXPECT_EQ(proxy.changes, 1);
  EXPECT_EQ(tower.GetRemainRate(), 0.5f);
  // The constructor already needs the table entry, so an unknown type fails there.
  EXPECT_THROW(SkyLightTower(&proxy, *world, "huge"), Error);
}

}  // namespace
}  // namespace KelvoBattleLib
