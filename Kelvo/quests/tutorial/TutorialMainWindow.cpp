/*
 * Holds an element for each tutorial type and leads the player through the requested one. OnShow()
 * offers the type to the elements and keeps the one that accepts it; taps on the clickboard then
 * go to its OnNext(). After the last page, CloseTutorialWindow() reports the type to TutorialMgr
 * as passed and asks it to close the window. If curViewElement_ was cleared before, the report is
 * left out, which is how onFrame() drops pages whose screen is out of sight.
 */
#include "Kelvo/quests/tutorial/TutorialMainWindow.h"

#include <algorithm>

#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/motion/ScaleTween.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/text/UITextLocal.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TutorialMainWindow)

void TutorialMainWindow::onWake() { GUIHelper::AddButtonHandler(clickboard, *this, &TutorialMainWindow::OnClick_Next); }

void TutorialMainWindow::OnShow(Live<Node> screen, TutorialInfoType type) {
  curViewElement_ = nullptr;
  curParentObj_ = screen;
  // Doesn't stop at a match, since SetShow() also hides the elements of other types.
  for (auto& element : elementList)
    if (element && element->SetShow(screen, *this, type)) curViewElement_ = element;
  // Without a matching element there would be a window with no page in it, so it is closed at
  // once.
  if (auto tutorials = TutorialMgr::Instance; !curViewElement_ && tutorials) tutorials->closeTutorialWindow(0);
}

void TutorialMainWindow::OnClick_Next() {
  // OnNext() returns false after showing another page and also while it waits for a press; the
  // window stays open in both cases.
  if (!curViewElement_ || curViewElement_->OnNext()) CloseTutorialWindow();
}

void TutorialMainWindow::CloseTutorialWindow() {
  auto tutorials = TutorialMgr::Instance;
  if (!tutorials) return;
  // Emptied before the report, so that a call back into this window finds no current tutorial and
  // can't report it twice.
  if (auto seen = std::exchange(curViewElement_, nullptr)) tutorials->tutorialInfoPassed(seen->curType);
  tutorials->closeTutorialWindow(0);
}

// Closes the pages if their screen is hidden, without marking them as completed.
void TutorialMainWindow::onFrame() {
  constexpr int timeout = 10;  // in frames; many screens request their page before they are visible
  bool isLost = curViewElement_ && !TutorialMgr::isInSight(curParentObj_, curViewElement_->curType);
  // Counts frames in a row: one frame in sight starts again from 0, and the tenth without it
  // closes the window.
  unseen_ = isLost ? unseen_ + 1 : 0;
  if (unseen_ < timeout) return;
  curViewElement_ = nullptr;
  CloseTutorialWindow();
}

int TutorialMainWindow::getParentId() const { return curParentObj_ ? curParentObj_->instanceId() : 0; }

bool TutorialMainWindow::isCurTutorial(TutorialInfoType type) const {
  return curViewElement_ && curViewElement_->curType == type;
}

void TutorialMainWindow::changeParentObj(Live<Node> screen) {
  curParentObj_ = screen;
  if (curViewElement_) curViewElement_->changeParentObj(screen);
}

// --- plain template: a text for each type, and a page for each requested click

namespace {

using enum TutorialInfoType;
// Types with pages that wait for a press, the number of these pages, and whether the press is a
// long one. {Info_01_1, 1, true} gives the text page info_01_1 and then info_01_1.1 with a long
// press. A type without a row has just its text page.
constexpr struct {
  TutorialInfoType type;
  int presses;
  bool longPress = false;
} asking[] = {{Info_08_1, 2}, {Info_09_1, 2},       {Info_09_2, 1},      {Info_09_3, 1},
              {Info_11_1, 3}, {Info_01_1, 1, true}, {Info_01_2, 1, true}};

constexpr Vector2 panelSize{440, 156};  // small enough to fit next to the slots that the pages explain

// Appends a hidden page to the element, so the order of the calls is the order in which the pages
// are shown. The key names the page and also selects its text in "tutorialinfo".
Node& addPage(TutorialInfoElement& element, const Text& key) {
  using namespace PlainParts;
  auto& page = addPane(element.node(), key.str());
  constexpr float round = 2 * look.round, border = 2;
  auto& panel = addPicture(page, "panel", {}, panelSize, look.title, round);
  // The inner plate leaves a border of 2 in the title's colour. Its rounding is smaller by the
  // same 2, so that both curves run parallel.
  addPlate(panel.node(), "ground", look.field, round - border).rect().fill({border, border});
  pin(panel.node(), {0.5f, 0.64f}, {});
  panel.node().add<AvoidOverlap>().waits = false;  // it must not cover what it explains
  auto& text = addText(panel.node(), "text", {0, 12}, panelSize - Vector2(44, 52), look.normal);
  text.setWraps(true);
  text.node().add<UITextLocal>().stringKey = "tutorialinfo@" + key.str();
  page.setActive(false);
  element.infoList.add(page);
  return page;
}

void addHint(Node& page, const char* words) {
  using namespace PlainParts;
  // Works only on a page made by addPage(), since the panel must exist.
  auto& hint = addText(*page.findBelow("panel"), "hint", {}, {panelSize.x, 24}, look.small);
  hint.colour = look.title;
  hint.setText(words);
  pin(hint.node(), {0.5f, 0}, {0, 10});
}

// Adds a pulsing ring around the control to click.
void addPressHere(Node& page, const Text& tag, bool longPress) {
  using namespace PlainParts;
  auto& place = addPart(page, "place", {0, -80}, {84, 84});
  // The magnet belongs to the parent of the ring, so moving the mark and pulsing the ring change
  // different nodes.
  place.add<TutorialInfoMagnet>().nameTag = tag;
  // A rounding of 42, half of 84, makes a circle. It takes hits itself, so that a press reaches
  // its linker and not the clickboard behind it.
  auto& ring = addPicture(place, "ring", {}, {84, 84}, {1, 0.85f, 0.3f, 0.32f}, 42);
  ring.hitTarget = true;
  auto& beat = ring.node().add<ScaleTween>();
  beat.s = 1;
  beat.e = 1.2f;
  beat.duration = 0.5f;
  beat.hideOnFinish = false;
  beat.style = EaseValue::Style::PingPong;
  ring.node().add<TutorialActionLinker>().longPress = longPress;
}

}  // namespace

void TutorialMainWindow::plain(Node& node) {
  using namespace PlainParts;
  addCanvas(node, 790);    // behind messages and the loading screen
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  auto& board = addPicture(node, "clickboard", {}, {}, {0.02f, 0.03f, 0.05f, 0.3f});
  board.rect().fill();
  board.hitTarget = true;
  clickboard = board.node();
  for (auto& [name, value] : enumNames<TutorialInfoType>().entries()) {
    auto type = TutorialInfoType(value);
    if (type == None) continue;
    auto& kind = addPart(node, name, {}, {});
    Rect::of(kind).fill();
    auto& element = kind.add<TutorialInfoElement>();
    element.curType = type;
    addHint(addPage(element, lower(name)), "Tap to continue");
    auto* asks = std::ranges::find(asking, type, [](auto& row) { return row.type; });
    // The end must be checked before asks->presses is read, since a type may have no row.
    // Info_09_1 asks for 2 presses, so it gets the pages info_09_1, info_09_1.1 and info_09_1.2.
    for (int step = 1; asks != std::end(asking) && step <= asks->presses; ++step) {
      element.actionType = TutorialActionType::UserInput;
      auto& page = addPage(element, format("{0}.{1}", lower(name), step));
      addHint(page, asks->longPress ? "Hold the glowing spot" : "Tap the glowing spot");
      addPressHere(page, TutorialInfoMagnet::tagOf(type, step), asks->longPress);
    }
    // Stays hidden until SetShow() is called with this type.
    kind.setActive(false);
    elementList.add(element);
  }
}

}  // namespace Kelvo
