/*
 * Shows buttons as modal windows and checks which one a press would meet, where a closed one
 * returns to and which callbacks have run. The callbacks of show() add the window's name to
 * closed, so the order and number of closings can be read from one string.
 */
#include "Kelvo/ui/windows/Modal.h"

#include "engine/ui/Image.h"
#include "Kelvo/ui/UiTest.h"

namespace Kelvo {
namespace {

struct ModalTest : UiTest {
  Button& show(const char* name, bool resetPosition = true) {
    auto& window = addButton(name, home);
    modal.Show(window.node(), opener, [this, name] { closed += name; }, resetPosition);
    return window;
  }
  std::string takeClosed() { return std::exchange(closed, {}); }
  std::string closed;
  Node& home = create("home", &canvas.node());
  Node& opener = create("opener", &canvas.node());
  Modal& modal = addPlainCopy<Modal>(canvas.node());
};

TEST_F(ModalTest, ClosingShowsThePreviousWindow) {
  auto& a = show("a");
  auto& b = show("b");
  frame();
  EXPECT_EQ(takeClosed(), "") << "showing a window must not close the previous one";
  auto place = screenPlace(a.node());
  EXPECT_EQ(nodeAt(place).get(), &b.node());
  // This press meets bg, whose handler is Close().
  tap(Vector2(20, 20));  // outside of the window
  EXPECT_EQ(takeClosed(), "b");
  EXPECT_FALSE(b.node().active());
  EXPECT_EQ(b.node().parent().get(), &home);
  EXPECT_EQ(nodeAt(place).get(), &a.node());
  modal.Close();
  EXPECT_EQ(takeClosed(), "a");
  EXPECT_FALSE(modal.isModalActive());
  EXPECT_FALSE(modal.node().active());
}

TEST_F(ModalTest, ClosesWhenTheLinkedNodeIsHidden) {
  show("a");
  // b is destroyed, so its callback doesn't run and only a is reported.
  destroy(show("b").node());
  opener.setActive(false);
  frame();
  EXPECT_EQ(takeClosed(), "a");
  EXPECT_FALSE(modal.isModalActive());

  opener.setActive(true);
  show("c");
  show("d");
  modal.AllClose();
  frame();
  EXPECT_EQ(takeClosed(), "cd") << "each callback must run once";
}

TEST_F(ModalTest, CallbackMayShowTheNextWindow) {
  modal.Show(addButton("a", home).node(), opener, [this] { show("b"); }, true);
  // a has left the list before its callback shows b, so this call doesn't close b as well.
  modal.Close();
  EXPECT_TRUE(modal.isModalActive());
  frame();
  EXPECT_EQ(takeClosed(), "");
  modal.Close();
  EXPECT_EQ(takeClosed(), "b");
}

}  // namespace
}  // namespace Kelvo
