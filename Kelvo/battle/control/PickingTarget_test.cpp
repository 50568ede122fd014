/*
 * Checks the order and the filtering of PickingTarget::RaycastAll(). The targets stand along the z
 * axis and are named after their distance, so the joined names of the hits show the result.
 */
#include "Kelvo/battle/control/PickingTarget.h"

#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

struct Owner : Component, PickingTarget::IHandler {
  bool valid = true;
  Text getTagName() const override { return node().name; }
  PickingTarget::TargetType getTargetType() const override { return PickingTarget::TargetType::Portal; }
  void onClick() override {}
  bool isValid() const override { return valid; }
  Vector3 getTagPos() const override { return {}; }
  Vector3 getTagAddPos() const override { return {}; }
  void onPicked(bool) override {}
};

TEST_F(KelvoTest, RaycastReturnsTheNearestTargetFirst) {
  auto pick = [](std::initializer_list<int> distances, auto change) {
    std::vector<Owner*> owners;
    for (int distance : distances) {
      auto& node = create(std::to_string(distance));
      node.setPos({0, 0, float(distance)});
      owners.push_back(&node.add<Owner>());
      // The box reaches from the node's z to z + 1 and from y = 0.5 to 1.5. The ray at height 1
      // therefore hits it exactly at the distance in its name.
      PickingTarget::AddTo(node, {0, 1, 0.5f}, Vector3::one, *owners.back());
    }
    change(*owners[0]);
    std::string found;
    for (auto& target : PickingTarget::RaycastAll(Ray({0, 1, 0}, {0, 0, 1}))) found += target->getTagName();
    // Takes the targets out of the shared list before the next call.
    for (auto* owner : owners) destroyNow(owner->node());
    return found;
  };
  auto nothing = [](Owner&) {};
  EXPECT_EQ(pick({5, 3}, nothing), "35");
  EXPECT_EQ(pick({3, 5}, nothing), "35");
  EXPECT_EQ(pick({4, 6, 2}, nothing), "246");
  // 6 and 4 are both appended behind 2, in the order of their creation.
  EXPECT_EQ(pick({2, 6, 4}, nothing), "264");
  EXPECT_EQ(pick({2, 4}, [](Owner& owner) { owner.valid = false; }), "4");
  EXPECT_EQ(pick({2, 4}, [](Owner& owner) { owner.node().setActive(false); }), "4");
  // The box now spans y = 3.5 to 4.5, above the ray.
  EXPECT_EQ(pick({2, 4}, [](Owner& owner) { owner.node().setPos({0, 3, 2}); }), "4");
  // Only the owner is destroyed. The target stays on its node, but isn't valid without a handler.
  EXPECT_EQ(pick({2}, [](Owner& owner) { destroyNow(static_cast<Component&>(owner)); }), "");
}

}  // namespace
}  // namespace Kelvo
