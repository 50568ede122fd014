/*
 * Runs field triggers against a scripted server and compares the trigger indices it receives. The
 * fixture places trigger points, moves the hero for some frames and then collects the requests.
 * The points must be added before open(), and the client connected, for the reports to arrive.
 */
#include "Kelvo/world/field/FieldTriggerManager.h"

#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/world/TownTest.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"

namespace Kelvo {
namespace {

using enum TriggerType;

struct TriggerTest : TownTest {
  TriggerPoint& add(int index, const Vector3& pos, const List<TriggerType>& conditions) {
    auto& point = *FieldSettingTrigger::create(stage.node(), conditions, pos, 5).triggerPoint;
    point.pos = pos;
    point.nodeIndex = index;
    point.startDelay = 0;
    point.oneTime = false;
    return point;
  }
  void moveHero(const Vector3& pos, float seconds = 3) {
    // The battle and its proxy hold separate positions, and the triggers measure from the proxy's.
    hero->setPos(pos);
    proxy->hero()->setPos(pos);
    for (int i = 0; i < int(seconds * 10); ++i) frame();
  }
  // Returns the trigger indices that the server received since the last call, such as "5 5 ". Waits for `count` of
  // them, and then briefly for more.
  std::string reported(int count) {
    std::string all;
    // Gives up after 5000 passes if requests are missing. Once `count` is reached, about 20
    // further passes catch surplus ones, so reported(0) checks that nothing arrives.
    for (int i = 0, more = 20; i < 5000 && more > 0; ++i) {
      engine.step(0);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      for (auto& request : server.take<ActivateTrigger>()) {
        all += std::to_string(request->triggerIndex) + " ";
        --count;
      }
      if (count <= 0) --more;
    }
    return all;
  }
  int next() const { return proxy->triggerMgr()->nextTriggerPoint()->nodeIndex; }
  void connect() {
    GameClient::Instance()->Connect(false, "127.0.0.1:" + std::to_string(server.port));
    for (int i = 0; i < 2000 && !GameClient::Instance()->IsConnected(false); ++i) {
      engine.step(0.02f);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  ScriptedServer server;
};

TEST_F(TriggerTest, ReportsHeroInRangeAndAllConditionsMet) {
  add(3, {20, 0, 0}, {HeroInRange});
  add(5, {0, 0, 20}, {MonsterNotInRange, HeroInRange}).startDelay = 0.5f;
  add(7, {-20, 0, 0}, {HeroInRange}).oneTime = true;
  add(9, {}, {None});
  connect();
  open();
  // The point with only None as its condition gets no trigger.
  EXPECT_EQ(proxy->triggerMgr()->triggers().size(), 3);
  EXPECT_FALSE(proxy->triggerMgr()->GetNextPosition({}));
  auto& wolf = battle.add("Wolf", 1, {0, 0, 22});

  // Puts the hero 3 away from trigger 5, with the wolf 2 away from it on the other side.
  moveHero({0, 0, 17});
  EXPECT_EQ(reported(1), "5 ") << "while the wolf is in range, only the hero's arrival must be reported";
  EXPECT_EQ(next(), 3) << "must be the trigger with the lowest number, even behind the hero";
  wolf.setPos({9, 0, -9});
  // Trigger 5 searches for monsters through the proxy, so moving the wolf in the battle alone
  // wouldn't free it.
  proxy->findCombatant(&wolf)->setPos({9, 0, -9});
  moveHero({0, 0, 17});
  // The hero hasn't left, so this single report is the firing and not another arrival.
  EXPECT_EQ(reported(1), "5 ");

  // Triggers fire again after the hero has left, except for the oneTime trigger.
  moveHero({});
  moveHero({0, 0, 17});
  // One report for the arrival and one for the firing.
  EXPECT_EQ(reported(2), "5 5 ");
  moveHero({-20, 0, 0});
  EXPECT_EQ(reported(2), "7 7 ");
  moveHero({});
  moveHero({-20, 0, 0});
  // After its firing was undone, the oneTime trigger has no coroutine left, so even the arrival
  // goes unreported.
  EXPECT_EQ(reported(0), "");
  moveHero({});
  proxy->triggerMgr()->onTriggeredPoint(wolf, 3);
  EXPECT_EQ(reported(0), "") << "only the player's own hero must be reported";
}

}  // namespace
}  // namespace Kelvo
