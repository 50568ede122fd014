/*
 * Windows are opened, closed and redrawn in a small scene with a window root, an overlay root and
 * a close button. Most tests compare the whole stack as text, since one opening can change several
 * windows at once: which are visible, and in what order closing will return to them. The test
 * windows differ only in the hooks they override, such as refusing to hide or throwing while
 * drawing. Redraw tests count calls across frames, with sign-in as the condition for drawing in a
 * frame.
 */
#include "Kelvo/ui/windows/WindowManager.h"

#include <gmock/gmock.h>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/Camera.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/Classes.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/BackButtonHandler.h"
#include "Kelvo/ui/windows/BGLayer.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {
namespace {

using testing::Contains;
using testing::HasSubstr;

// Counts its redraws and can misbehave on demand: `fails` throws while drawing, and `stays`
// ignores requests to hide.
struct HutWindow : WidgetWindow {
  Live<Button> Btn_Knock;
  FIELDS(base<WidgetWindow>(this), Btn_Knock)
  int drawn = 0;
  bool fails = false, stays = false;
  void Show(bool show) override {
    // Only hiding is ignored, so the window can still be shown while `stays` is set.
    if (show || !stays) WidgetWindow::Show(show);
  }
  void DoInvalidate() override {
    ++drawn;
    if (fails) throw Error("no paint");
  }
};
RECORDS(HutWindow)
struct MillWindow : HutWindow {};
// Has a close button field of its own, unlike the other test windows.
struct BarnWindow : WidgetWindow {
  Live<Button> btnClose;
  FIELDS(base<WidgetWindow>(this), btnClose)
};
RECORDS(BarnWindow)
struct ShedWindow : HutWindow {
  using Param = uint64_t;
  // Counts onFrame() apart from `drawn`, to show that overriding it doesn't replace the redraw.
  int frames = 0;
  void onFrame() override { ++frames; }
};
struct LampWindow : WidgetWindow {  // leaves other windows open
  bool closeOthers() const override { return false; }
};

struct WindowManagerTest : UiTest {
  WindowManagerTest() {
    addWindows<HutWindow, BarnWindow, MillWindow, ShedWindow, LampWindow>();
    module<AssetLoader>();
    withTexts({{"windownames", "MillWindow", "Mill"}, {"windownames", "LampWindow", "Lamp"}});
    manager.root = layer("windows").add<WidgetWindow>();
    manager.overlayRoot = layer("overlays").add<WidgetWindow>();
    button.node().parent()->setIndex(99);  // in front of the windows
    // Created by hand below the root, where getWindow() finds it, so no template is needed for it.
    create("MainMenuWindow", &manager.root->node()).add<MainMenuWindow>().showCloseBtn = false;
    // A new node is active, and the main menu would otherwise count as open before a test opens
    // it.
    manager.root->getWindow<MainMenuWindow>()->node().setActive(false);
    MainUI::instance = create("main").add<MainUI>();
  }
  ~WindowManagerTest() override { Session::release(); }
  Node& layer(const char* name) {
    auto& node = create(name, &canvas.node());
    Rect::of(node).fill();
    return node;
  }
  // Returns the window stack from bottom to top, with "+" after visible and "-" after hidden windows.
  static std::string stack() {
    std::string names;
    for (auto& window : CloseBtn::getWindowList())
      names += window ? window->node().name + (window->isActive() ? "+ " : "- ") : "gone ";
    return names;
  }
  // The text of a hidden button would be stale, so it isn't returned.
  std::string title() const { return button.isActive() ? button.tmp_title->text().str() : "no button"; }

  // Both members are created before the constructor body runs, which needs them to set the roots
  // and the order of the layers.
  WindowManager& manager = create("manager").add<WindowManager>();
  CloseBtn& button = addPlainCopy<CloseBtn>(layer("top"));
};

TEST_F(WindowManagerTest, ClosingReturnsToThePreviousWindow) {
  WindowManager::open<MainMenuWindow>(true);
  EXPECT_EQ(title(), "no button");
  auto hut = WindowManager::open<HutWindow>();
  WindowManager::open<LampWindow>();
  // The hut hid the main menu, but the lamp leaves the hut visible. Hidden windows keep their
  // place in the stack.
  EXPECT_EQ(stack(), "MainMenuWindow- HutWindow+ LampWindow+ ");
  frame();
  // MillWindow declares no Param, so the value is stored as the int it is and must be read as
  // exactly int.
  auto mill = WindowManager::open<MillWindow>(false, 7);
  EXPECT_EQ(mill->getParam<int>(), 7);
  EXPECT_EQ(stack(), "MainMenuWindow- HutWindow- LampWindow- MillWindow+ ");
  EXPECT_EQ(title(), "Mill");
  // The hut is now hidden but still in the stack, which tells the two kinds of isOpened() apart.
  EXPECT_TRUE(hut->isOpened(false));
  EXPECT_FALSE(hut->isOpened(true));

  tap(button.node());  // shows the windows again that the closed one had hidden
  EXPECT_EQ(stack(), "MainMenuWindow- HutWindow+ LampWindow+ ");
  EXPECT_EQ(title(), "Lamp");

  // Each pass presses Back once. The first closes the lamp and leaves the hut, and the second
  // closes the hut and returns to the main menu.
  for (auto* left : {"MainMenuWindow- HutWindow+ ", "MainMenuWindow+ "}) {
    input().keyDown(Key::Back);
    frame();
    EXPECT_EQ(stack(), left);
    input().keyUp(Key::Back);
    frame();
    EXPECT_FALSE(BackButtonHandler::IsBackButtonPressed());
  }
}

TEST_F(WindowManagerTest, WindowThatLeavesOthersOpenIsInFrontOfThem) {
  auto lamp = WindowManager::open<LampWindow>();
  // Loading the lamp first gives it the lower index. Only moving it on the second opening can put
  // it in front of the hut.
  lamp->Close();
  auto hut = WindowManager::open<HutWindow>();
  WindowManager::open<LampWindow>();
  EXPECT_GT(lamp->node().index(), hut->node().index());
}

TEST_F(WindowManagerTest, ShowsOnlyOneCloseButton) {
  WindowManager::open<HutWindow>();
  EXPECT_TRUE(button.isActive());
  auto barn = WindowManager::open<BarnWindow>();  // has its own close button
  EXPECT_FALSE(button.isActive());
  barn->Close();
  EXPECT_TRUE(button.isActive());
  EXPECT_EQ(stack(), "HutWindow+ ");
  // This template gives the mill a child with a close button, which is known only after the window
  // has been loaded.
  pack({{"assets/data/ui/windows/MillWindow.template", R"({"components": [{"class": "MillWindow"}],
      "children": [{"components": [{"class": "Image"}, {"class": "CloseWindowBtn"}]}]})"}});
  auto mill = WindowManager::open<MillWindow>();
  EXPECT_FALSE(button.isActive()) << "a drawn window may have its own close button, too";
  frame();
  tap(mill->node().child(0));
  EXPECT_EQ(stack(), "HutWindow+ ");
  frame();
  // Taken before the overlay opens, so that the same point can be tested for what lies in front
  // afterwards.
  auto place = screenPlace(button.node());
  auto over = WindowManager::getOverlay<BarnWindow>(true);
  over->Show(true);
  frame();
  frame();
  EXPECT_FALSE(nodeAt(place)->isBelow(button.node())) << "an open overlay must cover the button";
}

TEST_F(WindowManagerTest, ReopenedWindowKeepsItsPlaceInTheStack) {
  auto hut = WindowManager::open<HutWindow>();
  WindowManager::open<MillWindow>();
  WindowManager::toggle<HutWindow>();  // opens it, since it is hidden behind another window
  // Opening the hut again shows it at its old place, below the mill, and hides the mill. No second
  // entry is added.
  EXPECT_EQ(stack(), "HutWindow+ MillWindow- ");
  EXPECT_EQ(WindowManager::open<HutWindow>(), hut);
  WindowManager::toggle<HutWindow>();
  // The hut was visible this time, so toggling closed it and the mill came back.
  EXPECT_EQ(stack(), "MillWindow+ ");
  WindowManager::open<HutWindow>(true);  // clears the stack
  EXPECT_EQ(stack(), "HutWindow+ ");
  hut->Close();
  EXPECT_EQ(stack(), "MainMenuWindow+ ") << "the main screen must open when the last window closes";
}

TEST_F(WindowManagerTest, RefusedWindowIsReturnedClosed) {
  int opened = 0, asked = 0;
  // Listens before the first opening, so the hut counts as 1 and the refused mill must not add to
  // it.
  auto counting = WindowManager::onWindowOpened.listen([&] { ++opened; });
  auto hut = WindowManager::open<HutWindow>();
  auto refusing = WindowManager::RegisterWindowCheck([](auto& type) { return type.name != "MillWindow"; });
  // Returns the new count, which is converted to true, so this check never refuses. It is
  // registered second to show that a refusal keeps it from being asked.
  auto second = WindowManager::RegisterWindowCheck([&](auto&) { return ++asked; });
  auto picture = make<Sprite>(make<Texture>(1024, 512));
  hut->bgSprite = picture;
  manager.bg = layer("bg").add<BGLayer>();
  manager.bg->img = create("img", &manager.bg->node()).add<Image>();
  // The picture was set after opening, so the window must be shown again to pass it on.
  hut->Show(true);
  // The scale is 720 / 512 = 1.40625, which turns the width of 1024 into 1440 and keeps the ratio
  // of 2 : 1.
  EXPECT_EQ(manager.bg->img->rect().size(), Vector2(1440, 720));  // covers the screen

  // Asks to clear the stack, which must not happen if the window is refused.
  auto mill = WindowManager::open<MillWindow>(true);
  ASSERT_TRUE(mill);
  EXPECT_FALSE(mill->isOpened(false));
  EXPECT_EQ(stack(), "HutWindow+ ");
  EXPECT_TRUE(manager.bg->node().active());
  EXPECT_EQ(opened, 1);
  EXPECT_EQ(asked, 0);
  refusing.end();
  WindowManager::open<MillWindow>();
  EXPECT_EQ(stack(), "HutWindow- MillWindow+ ");
  // The mill has no background, and hiding the hut took away the one that was shown.
  EXPECT_FALSE(manager.bg->node().active());
}

TEST_F(WindowManagerTest, FindsAndLoadsByTheExactClass) {
  auto mill = WindowManager::get<MillWindow>(true);
  EXPECT_FALSE(mill->isActive());
  EXPECT_FALSE(WindowManager::get<HutWindow>(false));
  EXPECT_TRUE(WindowManager::openSimple<HutWindow>()->isActive());
  // Neither get() nor openSimple() adds a window to the stack, although the hut is visible.
  EXPECT_EQ(stack(), "");
  auto overlay = WindowManager::getOverlay<MillWindow>(true);
  // Overlays have their own root, so the same class can exist once below each.
  EXPECT_NE(overlay, mill);
  EXPECT_EQ(WindowManager::getOverlay<MillWindow>(false), overlay);

  mill->Destroy();
  EXPECT_FALSE(WindowManager::get<MillWindow>(false));
  // The name replaces the class name in the template's path, so the lookup fails even though a
  // HutWindow exists.
  EXPECT_FALSE(WindowManager::open<HutWindow>(false, {}, "Palace"));
  EXPECT_THAT(log.take(), Contains(HasSubstr("Palace.template is not exist")));

  Live<LampWindow> later;
  bool ready = false;
  // A delay of 0 leaves only the condition to wait for, so two frames pass without a window.
  WindowManager::delayedOpen<LampWindow>(
      0, false, {}, [&](LampWindow& window) { later = window; }, [&] { return ready; });
  frame();
  frame();
  EXPECT_FALSE(later);
  ready = true;
  frame();
  EXPECT_TRUE(later && later->isActive());
}

TEST_F(WindowManagerTest, RedrawsOncePerFrameAndOnlyWhenSignedIn) {
  auto hut = WindowManager::open<HutWindow>();
  // Reads the count and resets it, so that each check below counts from 0.
  EXPECT_EQ(std::exchange(hut->drawn, 0), 1);  // Show() redraws immediately
  hut->Invalidate();
  frame();
  // Nobody is signed in yet. The request isn't lost, though: it stays pending and is carried out
  // in the first frame after signIn().
  EXPECT_EQ(hut->drawn, 0);
  signIn();
  frame();
  EXPECT_EQ(std::exchange(hut->drawn, 0), 1);

  // Three requests before a frame only set the same flag, so they make one redraw. The second
  // frame shows that none is left over.
  for (int i = 0; i < 3; ++i) WindowManager::Invalidate();
  frame();
  frame();
  EXPECT_EQ(std::exchange(hut->drawn, 0), 1);
  hut->InvalidateAtTick(1);          // already past
  // If this replaced the earlier tick, nothing would be drawn. The tick is reset when it is
  // reached, so the second frame adds no redraw.
  hut->InvalidateAtTick(INT64_MAX);  // the earlier one counts
  frame();
  frame();
  EXPECT_EQ(std::exchange(hut->drawn, 0), 1);

  hut->fails = true;
  hut->Invalidate();
  frame();
  frame();
  // The failed attempt also counts, and it isn't repeated in the second frame.
  EXPECT_EQ(hut->drawn, 1);
  EXPECT_THAT(log.take(), Contains(HasSubstr("no paint")));
}

TEST_F(WindowManagerTest, WindowThatOverridesOnFrameIsRedrawnToo) {
  signIn();
  // The int 7 is converted to Param, which is uint64_t, before it is stored. Reading it back needs
  // exactly that type.
  auto shed = WindowManager::open<ShedWindow>(false, 7);
  EXPECT_EQ(shed->getParam<ShedWindow::Param>(), 7);
  frame();
  // Opening has already drawn the window, so both counts start again here.
  shed->drawn = shed->frames = 0;
  shed->Invalidate();
  frame();
  frame();
  EXPECT_EQ(shed->drawn, 1);
  // The frame that redraws runs onFrame() too, so two frames give 2.
  EXPECT_EQ(shed->frames, 2);
  WindowManager::open<ShedWindow>();
  // Opening without a parameter removes the old 7, and getParam() returns a default value, here 0.
  EXPECT_EQ(shed->getParam<ShedWindow::Param>(), 0);
}

TEST_F(WindowManagerTest, CallsOnClosedWhenAWindowCloses) {
  int closed = 0;
  auto hut = WindowManager::open<HutWindow>();
  hut->onClosed = [&] { ++closed; };
  // The window now ignores Show(false), so Close() must report failure and leave the stack and the
  // callback alone.
  hut->stays = true;
  EXPECT_FALSE(hut->Close());
  EXPECT_EQ(stack(), "HutWindow+ ");
  EXPECT_EQ(closed, 0);
  hut->stays = false;
  addButton("x", hut->node()).node().add<CloseWindowBtn>();
  tap(*hut->node().findBelow("x"));
  EXPECT_EQ(closed, 1);
  // Closing a hidden window succeeds, but the count stays at 1 because nothing was hidden this
  // time.
  EXPECT_TRUE(hut->Close());
  EXPECT_EQ(closed, 1);
  EXPECT_EQ(stack(), "MainMenuWindow+ ");
}

}  // namespace
}  // namespace Kelvo
