/*
 * Checks the shape of the area, the changes of status with their effect on the wall, and the
 * distance to a segment. The tests call `contains` and `setInside` directly, so they need neither
 * a battle nor a hero.
 */
#include "Kelvo/world/field/ObstacleTrigger.h"

#include "engine/view/StandIn.h"
#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

struct ObstacleTriggerTest : KelvoTest {
  ObstacleTrigger& zone = create("zone").add<ObstacleTrigger>();
};

TEST_F(ObstacleTriggerTest, AreaIsPartOfACircle) {
  // The box reaches from z = 19 to 21, and the circle around (10, 19) has a radius of 3.
  zone.size = {6, 1, 2};
  zone.node().setPos({10, 5, 20});
  struct Case {
    Vector3 hero;
    bool inside;
  };
  for (auto& [hero, inside] : {Case{{10, 0, 20}, true},
                               {{10, 50, 20}, true},
                               {{10, 0, 19}, false},  // on the back side
                               {{10, 0, 19.1f}, true},
                               {{10, 0, 21}, false},
                               {{12.7f, 0, 20}, true},
                               {{12.7f, 0, 20.9f}, false}})  // a corner of the box
    EXPECT_EQ(zone.contains(hero), inside) << toText(hero);
  // The area now faces along x, and its back is at x = 9. The first point is 3.7 in front of it,
  // which is deeper than 2. The second has a depth of 1 and is about 2.9 from the centre of the
  // circle, so it is inside.
  zone.node().setRot(Quaternion::Euler(0, 90, 0));
  EXPECT_FALSE(zone.contains({12.7f, 0, 20}));
  EXPECT_TRUE(zone.contains({10, 0, 22.7f}));
}

TEST_F(ObstacleTriggerTest, MakesOnlyItsWallTransparent) {
  auto &wall = addStandIn(create("wall"), StandIn::Object, {1, 0, 0, 1}), &other = create("other").add<MeshRenderer>();
  // Both renderers share one material, so the test would notice if that material itself were
  // changed instead of the wall's own.
  other.materials = wall.materials;
  zone.targetObject = wall.node();
  auto solid = wall.materials;
  std::string story;
  // Contains each change and each repetition, starting with a hero who is outside from the
  // beginning.
  for (bool inside : {false, true, true, false, true, false, false}) {
    zone.setInside(inside, nullptr);
    story += std::string(toText(zone.CurrentTriggerStatus)) + " ";
    auto colour = wall.materials[0]->get<Colour>(Material::mainColour);
    EXPECT_EQ(colour.a, inside ? 0.2f : 1);
    EXPECT_EQ(colour.r, 1);
  }
  EXPECT_EQ(story, "None GoInside Inside GoOut GoInside GoOut None ");
  // Once the hero has left, the wall must have its original material again, and not one that
  // merely looks like it.
  EXPECT_EQ(wall.materials[0], solid[0]);
  EXPECT_EQ(other.materials[0], solid[0]);
  // The status must follow the hero even if there is no wall to change.
  zone.targetObject = nullptr;
  zone.setInside(true, nullptr);
  EXPECT_EQ(zone.CurrentTriggerStatus, TriggerStatus::GoInside);
}

TEST(ObstacleTrigger, FindsTheNearestPointOfASegment) {
  Vector2 closest;
  EXPECT_EQ(ObstacleTrigger::FindDistanceToSegment({5, 3}, {0, 0}, {10, 0}, closest), 3);
  EXPECT_EQ(closest, Vector2(5, 0));
  EXPECT_EQ(ObstacleTrigger::FindDistanceToSegment({13, 4}, {0, 0}, {10, 0}, closest), 5);
  // Both ends are the same point, so the distance to it is 5.
  EXPECT_EQ(ObstacleTrigger::FindDistanceToSegment({3, 4}, {0, 0}, {0, 0}, closest), 5);
}

}  // namespace
}  // namespace Kelvo
