/*
 * Checks walks by writing the rounded x position after each frame as one digit. Speed 10 gives one
 * unit per frame, which relies on test frames of 0.1 seconds.
 */
#include "Kelvo/world/npcs/LobbyNpcMove.h"

#include <cmath>

#include "Kelvo/KelvoTest.h"
#include "Kelvo/world/npcs/LobbyNpc.h"

namespace Kelvo {
namespace {

using enum LobbyNpcMove::MoveType;

struct WalkTest : KelvoTest {
  // Returns the positions after each frame, in which the NPC moves by one unit.
  std::string walk(int frames) {
    std::string places;
    for (int i = 0; i < frames; ++i) {
      frame();
      places += std::to_string(std::lround(walker.node().worldPos().x));
    }
    return places;
  }
  Node& node = create("npc");
  // Needed for the arrival test, since arrive() calls back only if the node has a LobbyNpc.
  LobbyNpc& npc = node.add<LobbyNpc>();
  LobbyNpcMove& walker = node.add<LobbyNpcMove>();
};

TEST_F(WalkTest, MoveTypeDecidesWhatHappensAtTheEnd) {
  struct {
    LobbyNpcMove::MoveType type;
    int points;
    // "123210123" goes out to 3, back to the start and out again. Loop matches PingPong here
    // because the points lie on one line.
    const char* places;
  } cases[] = {{None, 3, "1233333"},
               {PingPong, 3, "123210123"},
               {PingPong, 1, "10101"},
               {Loop, 3, "123210123"},
               {Loop, 1, "10101"}};
  for (auto& [type, points, places] : cases) {
    List<Vector3> path = empty;
    for (int i = 1; i <= points; ++i) path.add({float(i), 0, 0});
    walker.startMove({}, path, 10, type);
    EXPECT_EQ(walk(int(strlen(places))), places) << toText(type) << points;
  }
  // Returns directly from the last point to the start.
  walker.startMove({}, {{1, 0, 0}, {1, 0, 1}, {0, 0, 1}}, 10, Loop);
  // The digits are the three corners, the start and the first corner again.
  EXPECT_EQ(walk(5), "11001");
}

TEST_F(WalkTest, ReportsArrivalOncePerStart) {
  int arrivals = 0;
  walker.onArrived = [&](LobbyNpc&) { ++arrivals; };
  walker.startMove({}, {{2, 0, 0}}, 10, None);
  walk(1);
  walker.stopMove();
  EXPECT_EQ(walk(3), "111");
  walker.resumeMove();
  walk(10);
  EXPECT_EQ(arrivals, 1);
  EXPECT_TRUE(walker.isArrived());
  walker.resumeMove();
  // The NPC is already at the end, so the first frame reports arrival again.
  walk(5);
  EXPECT_EQ(arrivals, 2);
}

}  // namespace
}  // namespace Kelvo
