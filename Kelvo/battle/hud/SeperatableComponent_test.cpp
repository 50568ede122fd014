/*
 * Lifts a piece out of a plate and checks that it looks unchanged under its new parent, follows
 * the plate as its settings say, returns on release and dies with the plate.
 */
#include "Kelvo/battle/hud/SeperatableComponent.h"

#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

struct SeperatableTest : KelvoTest {
  SeperatableTest() {
    for (auto* node : {&top, &plate, &above, &piece}) node->add<Rect>().setSize({100, 100});
    piece.rect()->setAnchors({0, 0}, {1, 1});
    // Stretched over the 100 x 100 plate, these deltas give a piece of 80 x 60, a size that
    // depends on its parent.
    piece.rect()->setSizeDelta({-20, -40});
    piece.setScale({2, 2, 1});
    plate.setPos({50, 0, 0});
  }
  SeperatableComponent& lift(bool syncPos, bool traceHierachy) {
    // The component is set up while the plate is inactive, so onEnable sees the final settings.
    plate.setActive(false);
    auto& lifted = plate.add<SeperatableComponent>();
    lifted.seperatables = {piece};
    lifted.syncPos = syncPos;
    lifted.traceHierachy = traceHierachy;
    plate.setActive(true);
    return lifted;
  }
  Node &top = create("top"), &plate = create("plate", &top), &above = create("above", &top),
       &piece = create("piece", &plate);
};

TEST_F(SeperatableTest, PartsKeepTheirPositions) {
  auto& lifted = lift(true, true);
  lifted.SetParent(above);
  EXPECT_EQ(piece.parent().get(), &above);
  EXPECT_EQ(piece.worldPos(), Vector3(50, 0, 0));
  EXPECT_EQ(piece.rect()->size(), Vector2(80, 60));
  EXPECT_EQ(piece.scale(), Vector3(2, 2, 1));
  auto pivot = lifted.getPivot(piece);
  // A second init must not lift the piece again or replace its pivot.
  lifted.init();
  EXPECT_EQ(lifted.getPivot(piece), pivot);

  plate.setPos({70, 5, 0});
  frame();
  EXPECT_EQ(piece.worldPos(), Vector3(70, 5, 0));
  plate.setActive(false);
  EXPECT_FALSE(piece.active());
  plate.setActive(true);
  EXPECT_TRUE(piece.active());

  lifted.release();
  EXPECT_EQ(piece.parent().get(), &plate);
  EXPECT_EQ(piece.rect()->size(), Vector2(80, 60));
  EXPECT_EQ(piece.worldPos(), Vector3(70, 5, 0));
  // The frame lets the destroyed pivot go, so only the piece is left in the plate.
  frame();
  EXPECT_EQ(plate.childCount(), 1);
  lifted.SetParent(above);
  destroy(plate);
  frame();
  EXPECT_EQ(above.childCount(), 0);
}

TEST_F(SeperatableTest, PlacesOnceWithoutSync) {
  auto& lifted = lift(false, true);
  plate.setActive(false);
  lifted.SetParent(above);
  EXPECT_EQ(piece.parent().get(), &plate);  // not moved before the plate is activated
  plate.setActive(true);
  // This move comes before the frame, so the single placement still picks it up; the move to 90
  // comes after it.
  plate.setPos({70, 0, 0});
  frame();
  EXPECT_EQ(piece.worldPos(), Vector3(70, 0, 0));
  plate.setPos({90, 0, 0});
  frame();
  EXPECT_EQ(piece.worldPos(), Vector3(70, 0, 0));
}

}  // namespace
}  // namespace Kelvo
