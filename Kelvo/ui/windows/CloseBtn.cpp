/*
 * Keeps the stack of open windows and lets one shared button serve the front one. OnShowWindow
 * drives it: it updates the stack, then shows, places and titles the button, and after a hide it
 * brings back the windows below. DoClick only calls Close on the top window and leaves the list
 * alone. The stack and the cached button are static, while moveToPanel runs on the button itself
 * and follows the topmost active window.
 */
#include "Kelvo/ui/windows/CloseBtn.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CloseBtn)

static Node* panelOf(const WidgetWindow& window) {
  // Only direct children count. One without a Rect is passed over, because moveToPanel reads the
  // panel's corners.
  for (auto* child : window.node().children())
    if (equalsIgnoreCase(child->name, "panel") && child->rect()) return child;
  return nullptr;
}

static bool hasOwnButton(const WidgetWindow& window) {
  auto* panel = panelOf(window);
  if (auto layout = panel ? panel->get<PlainLayout>() : nullptr) return bool(layout->close);
  return std::ranges::any_of(window.node().getBelow<CloseWindowBtn>(true), [&](auto& button) {
    // The window a button closes is worked out as in CloseWindowBtn::OnClick: wnd if set, else the
    // nearest WidgetBase above. A button of a nested widget therefore doesn't count.
    auto closed =
        button->wnd ? button->wnd->template get<WidgetBase>() : button->node().template getAbove<WidgetBase>();
    return closed.get() == &window;
  });
}

void CloseBtn::writeTitle(const WidgetWindow& window, bool alsoFields) {
  auto* panel = panelOf(window);
  auto layout = panel ? panel->get<PlainLayout>() : nullptr;
  if (!layout || !layout->title || (!alsoFields && layout->title->node().name != "Title")) return;
  layout->title->node().get<PlainLabel>()->setText(window.GetTitle());
}

Live<CloseBtn> CloseBtn::instance() {
  if (instance_) return instance_;
  for (auto* root : activeRoots())  // the button is inactive while no window needs it
    if (auto found = root->getBelow<CloseBtn>(true); !found.empty()) return instance_ = found.front();
  return nullptr;
}

const List<Live<WidgetWindow>>& CloseBtn::getWindowList() { return windowList_; }

bool CloseBtn::isInOpenedList(const WidgetWindow& window) {
  return windowList_.any([&](auto& opened) { return opened.get() == &window; });
}

Live<WidgetWindow> CloseBtn::getLastActive() {
  // Runs from top to bottom and skips empty handles. With three entries it visits 2, 1, 0; an
  // empty list never enters the loop.
  for (int i = windowList_.size(); i-- > 0;)
    if (auto window = windowList_[i]; window && window->isActive()) return window;
  return nullptr;
}

void CloseBtn::Clear() {
  // The list is emptied before the loop, so if hiding a window calls OnShowWindow, there is
  // nothing left to remove, and the loop doesn't walk a list that is being changed.
  for (auto& window : std::exchange(windowList_, List<Live<WidgetWindow>>(empty)))
    if (window) window->Show(false);
  SceneHelper::setActive(instance(), false);
}

void CloseBtn::OnShowWindow(WidgetWindow& window, bool show) {
  if (window.showCloseBtn || window.shouldBeOnCloseBtnList()) {
    // Hiding a window that is not listed ends here, so a second hide neither touches the button
    // nor reopens anything. Showing a listed window again keeps its place in the stack.
    if (!show && !windowList_.remove(window)) return;
    if (show && !isInOpenedList(window)) windowList_.add(window);
  }

  if (auto button = instance()) {
    // A window being shown counts as the front one even if it is not listed. After a hide it is
    // the last in the list; for an empty list the index is -1, so get() must accept that.
    Live<WidgetWindow> front = show ? Live<WidgetWindow>(window) : windowList_.get(windowList_.size() - 1);
    bool shown = front && front->showCloseBtn && !hasOwnButton(*front);
    SceneHelper::setActive(button, shown);
    if (shown) button->moveToPanel();
    SceneHelper::setActive(button->line, front && front->showCloseBtnLine);
    if (shown && button->tmp_title) button->tmp_title->setText(front->GetTitle());
  }

  if (show || !MainUI::instance || MainUI::clearing()) return;
  if (windowList_.isEmpty()) {
    WindowManager::open<MainMenuWindow>(true);
    return;
  }
  // Example: of A, B, C, D, if B and C close others, from ends at 2, so C and D are shown again
  // while A and B stay as they are. If none does, it stays 0 and the whole list is shown.
  int from = 0;  // index of the last window that hides those below it
  for (int i = 0; i < windowList_.size(); ++i)
    if (auto below = windowList_[i]; below && below->closeOthers()) from = i;
  for (int i = from; i < windowList_.size(); ++i)
    if (auto below = windowList_[i]; below && !below->isActive()) below->Show(true);
}

// The title stays hidden, since plain windows have their own.
void CloseBtn::plain(Node& node) {
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  auto& rect = Rect::of(node);
  rect.setAnchors({1, 1}, {1, 1});
  rect.setPivot({1, 1});
  rect.setSize({look.line, look.line});
  auto part = [&](const char* name) -> Label& {
    auto& label = create(name, &node).add<Label>();
    label.rect().fill();
    label.side = TextSide::Centre;
    // Hit testing then skips the labels, which cover the whole button.
    label.hitTarget = false;
    return label;
  };
  part("mark").setText("×");
  auto& title = part("tmp_title");
  title.node().setActive(false);
  PlainParts::addBackground(node, look.button);
  node.get<CloseBtn>()->tmp_title = title;
  node.get<CloseBtn>()->atPanel = true;
}

// Places the button in the corner of a panel with a title bar, else beside the panel if there is room. Without a panel,
// it has the same position as in full-screen windows.
void CloseBtn::moveToPanel() {
  auto front = getLastActive();
  if (!atPanel || !front || !node().parent()) return;
  constexpr float scale = look.window, edge = panelEdge * scale, inset = look.margin + edge;
  // Anchor and pivot are the top right corner, so negative values move the button left and down.
  // This is the place used without a panel.
  Vector2 place{-inset, -inset - look.strip};
  node().setScale(Vector3::one * scale);
  if (auto* panel = panelOf(*front)) {
    layoutMarked();
    auto screen = Rect::of(*node().parent()).box();
    // Corner 2 is the top right one; hasButtonAt relies on the same order.
    auto corner = node().parent()->toLocal(panel->rect()->worldCorners()[2]);
    float aside = look.line * scale + look.gap;
    // If the scaled button were 60 wide and the gap 10, aside would be 70: the button's right edge
    // lies 70 beyond the panel, its left edge 10 beyond. If that doesn't fit, or the panel has a
    // PlainLayout, -edge puts it inside the corner instead.
    if (panel->get<PlainLayout>() || corner.x + aside > screen.x + screen.width - look.gap) aside = -edge;
    place.x = std::min(-look.margin, corner.x - screen.x - screen.width + aside);
    place.y = std::min(-look.margin, corner.y - screen.y - screen.height + std::min(aside, 0.f));
  }
  Rect::of(node()).setAnchoredPos(place);
  // Has to follow the placing, since isCovered reads the button's corners. The scale is set anew
  // above, so the button reappears once nothing covers it.
  if (isCovered(*front)) node().setScale({});
}

static bool hasButtonAt(const Node& node, const std::array<Vector3, 4>& place) {
  if (!node.active()) return false;
  if (auto panel = node.hasLayout() ? node.get<PlainLayout>() : nullptr; panel && panel->close) {
    auto box = panel->node().rect()->worldCorners();
    // The rectangles must truly overlap: x from 100 to 140 and from 140 to 200 share only an edge
    // and don't count.
    if (box[0].x < place[2].x && place[0].x < box[2].x && box[0].y < place[2].y && place[0].y < box[2].y) return true;
  }
  return std::ranges::any_of(node.children(), [&](auto* child) { return hasButtonAt(*child, place); });
}

// Returns whether a panel over the window, or an overlay, has its own close button here. Then the shared button is
// hidden, since it would close the window below.
bool CloseBtn::isCovered(const WidgetWindow& front) const {
  auto place = node().rect()->worldCorners();
  auto manager = WindowManager::instance();
  return hasButtonAt(front.node(), place) ||
         (manager && manager->overlayRoot && hasButtonAt(manager->overlayRoot->node(), place));
}

void CloseBtn::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &CloseBtn::OnClick);
  LocalData::onNationChanged.add(*this, [](CloseBtn&, LanguageType) {  // updates the titles
    // Passing true redoes the title without adding a listed window again or reopening others. The
    // top window comes last, so the button ends up set for it.
    for (auto& window : List(windowList_))
      if (window) OnShowWindow(*window, true);
  });
}

bool CloseBtn::DoClick() {
  if (windowList_.isEmpty() || !windowList_.last()) return false;
  // The handle is copied, since Close may take the window off the list.
  auto top = windowList_.last();
  top->Close();
  return true;
}

}  // namespace Kelvo
