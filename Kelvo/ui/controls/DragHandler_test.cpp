/*
 * Simulates a finger on a cell that carries a DragHandler and checks when a hold turns into a
 * drag, what a drop delivers and what is reset afterwards. The fixture puts the cell, a slot and a
 * list on one canvas and records the slot's data in dropped. hold() leaves the finger down, so
 * release() has to follow before the next press. The dragged item and its source are static
 * members of DragHandler, so they don't go away with the cell. The last two tests cover
 * PassDragToJoystick and AutoScrollRect.
 */
#include "Kelvo/ui/controls/DragHandler.h"

#include "Kelvo/ui/controls/PassDragToJoystick.h"
#include "Kelvo/ui/lists/AutoScrollRect.h"
#include "Kelvo/ui/UiTest.h"

namespace Kelvo {
namespace {

struct DragHandlerTest : UiTest {
  // The member initializers below run before this body, in the order of their declaration; handler
  // needs cell, so cell must stay above it.
  DragHandlerTest() {
    cell.node().setPos({-300, 0, 0});
    slot.node().setPos({300, 0, 0});
    handler.Init(list, Rect::of(canvas.node()), 0.3f, 100, [](Node&) { return 42; });
    slot.callback.add(slot, [this](DropSlot&, int data) { dropped = data; });
  }
  // The tests hold for 0.4 or 0.2 seconds, to be clearly above or below the 0.3 that is passed to
  // Init().
  void hold(float seconds) {
    input().fingerDown(0, screenPlace(cell.node()));
    for (float time = 0; time < seconds; time += fingerFrame) frame(fingerFrame);
  }
  // The frame between the move and the lift lets the handlers see the finger at its new place
  // before the touch ends.
  void release(const Vector2& place) {
    input().fingerMove(0, place);
    frame(fingerFrame);
    input().fingerUp(0, place);
    frame(fingerFrame);
  }
  Button& cell = addButton("cell", canvas.node());
  DragHandler& handler = cell.node().add<DragHandler>();
  DropSlot& slot = addButton("slot", canvas.node()).node().add<DropSlot>();
  ScrollView& list = create("list", &canvas.node()).add<ScrollView>();
  int dropped = 0;
};

TEST_F(DragHandlerTest, HeldCellCanBeDroppedOnASlot) {
  hold(0.4f);
  ASSERT_TRUE(DragHandler::itemBeingDragged);
  EXPECT_EQ(DragHandler::draggingSource.get(), &cell.node());
  EXPECT_FALSE(list.enabled());
  release(screenPlace(slot.node()));
  EXPECT_EQ(dropped, 42);
  EXPECT_TRUE(list.enabled());
  EXPECT_FALSE(DragHandler::itemBeingDragged);
  EXPECT_FALSE(DragHandler::draggingSource);
}

TEST_F(DragHandlerTest, DropOutsideOfASlotDoesNothing) {
  hold(0.4f);
  // Passing over the slot must not count as a drop; the place where the finger is lifted decides.
  input().fingerMove(0, screenPlace(slot.node()));
  frame(fingerFrame);
  release({640, 600});
  EXPECT_EQ(dropped, 0);
  EXPECT_FALSE(DragHandler::itemBeingDragged);
}

TEST_F(DragHandlerTest, ShortPressOrScrollingListStartsNoDrag) {
  hold(0.2f);
  release(screenPlace(cell.node()));
  hold(0.2f);  // the time of the first press doesn't count
  EXPECT_FALSE(DragHandler::itemBeingDragged);
  release(screenPlace(cell.node()));
  // The hold that follows would be long enough for a drag, so the list's movement is what has to
  // prevent it.
  list.velocity = {-500, 0};
  hold(0.4f);
  EXPECT_FALSE(DragHandler::itemBeingDragged);
  release(screenPlace(cell.node()));
}

TEST_F(DragHandlerTest, ListScrollsAgainIfTheDraggedCellIsDestroyed) {
  hold(0.4f);
  // The handler is destroyed along with its cell in the middle of a drag, while the list is still
  // disabled.
  destroyNow(cell.node());
  release({640, 600});
  EXPECT_TRUE(list.enabled());
  EXPECT_FALSE(DragHandler::itemBeingDragged);
}

TEST_F(DragHandlerTest, SlotReceivesThePickedData) {
  EXPECT_FALSE(slot.onTab());
  DragHandler::SetPickedDragging(7);
  EXPECT_TRUE(slot.onTab());
  EXPECT_EQ(dropped, 7);
}

TEST_F(DragHandlerTest, DragOnAButtonMovesTheJoystick) {
  auto& stick = create("stick", &canvas.node()).add<Joystick>();
  PassDragToJoystick::joystick = stick;
  int taps = 0, moves = 0;
  stick.onTap.add(stick, [&](Joystick&) { ++taps; });
  stick.onMoved.add(stick, [&](Joystick&) { ++moves; });
  cell.node().add<PassDragToJoystick>();
  tap(cell.node());
  EXPECT_EQ(taps + moves, 0);
  drag(cell.node(), slot.node());
  EXPECT_EQ(moves, 1);

  hold(fingerFrame);
  input().fingerMove(0, {640, 300});
  frame(fingerFrame);
  // By now PassDragToJoystick has made the joystick the target of the touch, so the rest of it
  // doesn't depend on the cell.
  cell.node().setActive(false);  // an object's button disappears when the hero has walked away from it
  release({640, 600});
  EXPECT_EQ(moves, 2) << "the joystick is still held";
}

TEST_F(DragHandlerTest, ListIsElasticOnlyIfItsContentIsLarger) {
  list.content = Rect::of(create("content", &list.node()));
  auto& own = list.node().add<AutoScrollRect>();
  Rect::of(own.node()).setSize({100, 100});
  // The view is 100 high: content of 90 fits into it, content of 110 doesn't.
  for (auto [height, ends] : {std::pair(90.f, ScrollEnds::Clamped), {110.f, ScrollEnds::Elastic}}) {
    list.content->setSize({100, height});
    frame(fingerFrame);
    EXPECT_EQ(list.ends, ends) << height;
  }
}

}  // namespace
}  // namespace Kelvo
