/*
 * Shows the pages of one tutorial type in turn and keeps their marks on the controls of the
 * explained screen. SetShow() opens the first page after a frame; then TutorialMainWindow calls
 * OnNext() for each tap. A page that asks for input holds this sequence until its linker calls
 * OnClick_Action(), which releases it and sends the window on. Marks and controls are paired by
 * nameTag when a page opens, the canvas changes its size or the screen is replaced.
 */
#include "Kelvo/quests/tutorial/TutorialInfoElement.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "Kelvo/quests/tutorial/TutorialMainWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(TutorialInfoMagnet, TutorialActionLinker, TutorialInfoElement)

Text TutorialInfoMagnet::tagOf(TutorialInfoType type, int step) { return format("{0}.{1}", type, step); }

void TutorialInfoMagnet::addToFirst(SmartGrid& list, TutorialInfoType type, int step) {
  auto& cells = *list.node().get<GridLayout>();
  // The centre of the first cell, measured from the top left corner: a padding of 10 and a cell of
  // 80 give 50. This needs no cell, so it also works while the list is empty.
  auto middle = Vector2(cells.padding().left, cells.padding().top) + cells.cell() / 2;
  auto& first = PlainParts::addPart(list.scroll->node(), "first", {}, {});
  PlainParts::pin(first, {0, 1}, {middle.x, -middle.y});
  add(first, type, step);
}

// --- TutorialActionLinker

void TutorialActionLinker::onWake() {
  // The flag is read only here, so changing it after the component woke has no effect.
  if (longPress)
    GUIHelper::longButtonOf(node()).onHold.add(*this, &TutorialActionLinker::OnClickAction);
  else
    GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &TutorialActionLinker::OnClickAction);
}

void TutorialActionLinker::OnClickAction() {
  // Calls a copy, which stays intact even if the action replaces linkAction_ or destroys the
  // linker.
  if (auto action = linkAction_) action();
}

// --- showing the pages

bool TutorialInfoElement::SetShow(Live<Node> screen, TutorialMainWindow& window, TutorialInfoType type) {
  node().setActive(type == curType);
  if (type != curType) return false;
  curParentObj_ = screen;
  parentMainWindow_ = window;
  curPageObj_ = nullptr;
  showPagePos_ = 0;
  waitAction_ = false;
  // If SetShow() is called twice within a frame, two running routines would each advance the
  // pages, and the first page would be skipped.
  stop(opening_);
  opening_ = start(showFirstPage());
  return true;
}

// Waits a frame, so that the explained screen has its layout.
Routine TutorialInfoElement::showFirstPage() {
  for (auto& page : infoList) SceneHelper::setActive(page, false);
  co_await nextFrame();
  refreshShowPage();
}

// Shows the page at showPagePos_ and moves the index on. With two pages, 0 shows the first and
// leaves 1, 1 shows the second and leaves 2, and 2 hides both and leaves -1, which OnNext()
// reports as the end.
void TutorialInfoElement::refreshShowPage() {
  for (int i = 0; i < infoList.size(); ++i) SceneHelper::setActive(infoList[i], i == showPagePos_);
  bool isOver = showPagePos_ < 0 || showPagePos_ >= infoList.size();
  if (auto page = isOver ? nullptr : infoList[showPagePos_]; page && curParentObj_) {
    curPageObj_ = page;
    refreshSub_PageUpdate();
    auto linkers = page->getBelow<TutorialActionLinker>(true);
    // A UserInput element may also have pages without a linker, such as the text before its steps;
    // these go on with a tap on the background.
    if (actionType == TutorialActionType::UserInput && !linkers.empty()) {
      waitAction_ = true;
      linkers.front()->processLinkAction(whileAlive(*this, &TutorialInfoElement::OnClick_Action));
    }
  }
  showPagePos_ = isOver ? -1 : showPagePos_ + 1;
}

bool TutorialInfoElement::OnNext() {
  // The index is 0 only while the first page waits for its frame, and a tap during that time must
  // not open it early.
  if (waitAction_ || showPagePos_ == 0) return false;
  refreshShowPage();
  return showPagePos_ < 0;
}

void TutorialInfoElement::OnClick_Action() {
  // Must come first, since OnClick_Next() leads back to OnNext(), which refuses to go on while
  // this is set.
  waitAction_ = false;
  if (auto tutorials = TutorialMgr::Instance) tutorials->processAction(curType);
  if (parentMainWindow_ && parentMainWindow_->isCurTutorial(curType)) parentMainWindow_->OnClick_Next();
}

// --- marks on the controls of the explained screen

static Vector2 screenPlaceOf(const Node& node) {
  auto canvas = node.getAbove<Canvas>();
  auto camera = canvas ? canvas->viewCamera() : nullptr;
  auto place = node.worldPos();
  return camera ? camera->worldToScreen(place) : place;
}

// Keeps a mark within the screen. Otherwise the player couldn't click it, and the page would never close.
static Vector2 clampToScreen(const Rect& screen, const Vector2& place) {
  constexpr float margin = 40;
  // With x from -360 to 360, a mark stays between -320 and 320. std::clamp needs ordered bounds,
  // so the screen must measure at least 80 in both directions.
  auto box = screen.box();
  return {std::clamp(place.x, box.x + margin, box.max().x - margin),
          std::clamp(place.y, box.y + margin, box.max().y - margin)};
}

// Moves the text of a page to a position where it doesn't cover a marked control.
static void placeTextBesideMarks(Node& words, const std::vector<Live<TutorialInfoMagnet>>& marks) {
  auto hides = [&](const Live<TutorialInfoMagnet>& mark) {
    constexpr float finger = 50;
    auto box = Rect::of(words).box();
    // Grows the text's box on all sides: a panel of 440 x 156 must keep marks out of 540 x 256.
    Box around{box.x - finger, box.y - finger, box.width + 2 * finger, box.height + 2 * finger};
    return around.contains(words.toLocal(mark->node().worldPos()));
  };
  // Heights as fractions of the page, in order of preference. If the text hides a mark at each of
  // them, it stays at the last one.
  for (float height : {0.64f, 0.36f, 0.5f, 0.88f, 0.12f}) {
    PlainParts::pin(words, {0.5f, height}, {});
    if (std::ranges::none_of(marks, hides)) return;
  }
}

void TutorialInfoElement::refreshSub_PageUpdate() {
  auto canvas = node().getAbove<Canvas>();
  if (!curPageObj_ || !curParentObj_ || !canvas) return;
  auto& plane = Rect::of(canvas->node());
  screenSize_ = plane.size();
  auto marks = curPageObj_->getBelow<TutorialInfoMagnet>(true);
  Dict<Text, Live<Node>> controls = empty;
  for (auto& magnet : curParentObj_->getBelow<TutorialInfoMagnet>(false)) {
    // The page's own marks have the same tags, so a mark could otherwise be paired with itself.
    if (magnet->node().isBelow(*curPageObj_)) continue;
    if (controls.has(magnet->nameTag))
      Logger::error("Tutorial Duplicate name tag = " + magnet->nameTag.str());
    else
      controls.add(magnet->nameTag, magnet->node());
  }
  for (auto& mark : marks) {
    auto* control = controls.find(mark->nameTag);
    Vector2 place;
    // A mark whose control isn't on the screen keeps its place from the template.
    if (!control || !screenToLocal(plane, screenPlaceOf(**control), canvas->viewCamera().get(), place)) continue;
    auto& node = mark->node();
    node.setWorldPos(canvas->node().toWorld(clampToScreen(plane, place)));
    node.setPos({node.pos().x, node.pos().y, 0});
  }
  // The text comes last because it has to avoid the marks at their new positions.
  auto words = curPageObj_->findBelow("panel");
  if (!words) return;
  if (curType == TutorialInfoType::Info_29)
    PlainParts::pin(*words, {0.5f, 0.2f}, {});  // this page explains a pop-up in the upper half of the screen
  else
    placeTextBesideMarks(*words, marks);
}

void TutorialInfoElement::changeParentObj(Live<Node> screen) {
  curParentObj_ = screen;
  start(updateMarks());
}
// Places the marks again after the screen was rotated.
void TutorialInfoElement::onFrame() {
  auto canvas = curPageObj_ ? node().getAbove<Canvas>() : nullptr;
  if (!canvas || screenSize_ == Rect::of(canvas->node()).size()) return;
  // Stored now and not in the routine, which runs a frame later; until then, each frame would
  // start another update.
  screenSize_ = Rect::of(canvas->node()).size();
  start(updateMarks());
}
Routine TutorialInfoElement::updateMarks() {
  co_await nextFrame();
  refreshSub_PageUpdate();
}

}  // namespace Kelvo
