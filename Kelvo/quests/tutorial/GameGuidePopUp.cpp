/*
 * Shows one hint at a time and turns its pages. Show() stores the type and starts at page 0, and
 * from then on the text is looked up by type and page number. Closing by the player and going past
 * the last page both end in processClose(), which leaves the decision to GameGuideMgr, while
 * DoClose() only resets the type and closes the pop-up.
 */
#include "Kelvo/quests/tutorial/GameGuidePopUp.h"

#include <climits>

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GameGuidePopUp)

void GameGuidePopUp::onWake() {
  Layer::add(node(), *this, &GameGuidePopUp::processClose);
  GUIHelper::AddButtonHandler(gotoAction, *this, &GameGuidePopUp::processAction);
  GUIHelper::AddButtonHandler(closeBtn, *this, &GameGuidePopUp::processClose);
  GUIHelper::AddButtonHandler(prevPage, *this, &GameGuidePopUp::processPrevPage);
  // The pop-up's own node gets the handler too, since refreshGuideInfo() keeps the nextPage button
  // hidden.
  for (auto& place : {nextPage, Live<Node>(node())})
    GUIHelper::AddButtonHandler(place, *this, &GameGuidePopUp::processNextPage);
}

void GameGuidePopUp::Show(GameGuideType type, bool haveAction, bool repeatable) {
  // Asking for the open hint again keeps the page that the player has reached.
  if (type == curType_) return;
  curType_ = type;
  repeatable_ = repeatable;
  curPageNumber_ = 0;
  refreshGuideInfo();
  SceneHelper::setActive(gotoAction, haveAction);
  node().setIndex(INT_MAX);  // in front of the field's name
  DoShow();
}

void GameGuidePopUp::DoClose() {
  // Without this reset, Show() would ignore the same type the next time.
  curType_ = GameGuideType::None;
  PopUpBase::DoClose();
}

Text GameGuidePopUp::getPageDesc(int page) const {
  // Page 1 of Weapons has the key weapons_1. An absent text is how processPageChange() finds the
  // end, so the pages of a hint must be numbered without a gap.
  return LocalStringMgr::getString("gameguide", format("{0}_{1}", lower(toText(curType_)), page), true);
}

void GameGuidePopUp::refreshGuideInfo() {
  SceneHelper::setActive(prevPage, curPageNumber_ > 0);
  SceneHelper::setActive(nextPage, false);
  auto text = getPageDesc(curPageNumber_);
  if (textDesc && !text.isEmpty()) textDesc->setText(text);
}

void GameGuidePopUp::processPageChange(int delta) {
  int page = curPageNumber_ + delta;
  // Going back from page 0 does nothing. Going on from page 1 closes the hint if page 2 has no
  // text, and curPageNumber_ stays 1.
  if (page < 0) return;
  if (getPageDesc(page).isEmpty()) return processClose();
  curPageNumber_ = page;
  refreshGuideInfo();
}

void GameGuidePopUp::processClose() {
  if (GameGuideMgr::Instance) GameGuideMgr::Instance->processClose(curType_, repeatable_);
}
void GameGuidePopUp::processAction() {
  if (GameGuideMgr::Instance) GameGuideMgr::Instance->processAction(curType_, false);
}

void GameGuidePopUp::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{340, 150};  // there isn't more room next to the quests in portrait
  coverScreen(node);
  node.add<AvoidOverlap>().inFight = false;
  auto& panel = addPicture(node, "panel", {}, size, look.panel);
  panel.round = 2 * look.round;
  panel.hitTarget = true;
  auto& rect = panel.rect();  // above the hero's head, and clear of the controls at the edges in portrait and landscape
  rect.setAnchors({0.5f, 0.58f}, {0.5f, 0.58f});
  rect.setPivot({0.5f, 1});
  rect.setAnchoredPos({0, 152});
  auto& text = addText(panel.node(), "text", {-14, 10}, size - Vector2(84, 44), look.normal);
  text.side = TextSide::Left;
  text.setWraps(true);
  textDesc = text;
  auto& hint = addText(panel.node(), "hint", {}, {160, 22}, look.small);
  hint.colour = look.faint;
  hint.setText("Tap to continue");
  pin(hint.node(), {0.5f, 0}, {0, 8});
  auto button = [&](const char* name, const char* caption, const Vector2& corner, float width) -> Live<Node> {
    auto& made = addTextButton(panel.node(), name, {}, {width, 40}, caption).node();
    // A coordinate of 1 means the right or top edge, where the offset must be negative to stay
    // inside the panel: the corner {1, 0} gives {-8, 8}.
    pin(made, corner, {corner.x ? -8.f : 8.f, corner.y ? -8.f : 8.f});
    return made;
  };
  closeBtn = button("close", "×", {1, 1}, 40);
  prevPage = button("prevPage", "<", {0, 0}, 40);
  gotoAction = button("gotoAction", "Show me", {1, 0}, 96);
  // Can share its corner with gotoAction only because it stays hidden.
  nextPage = button("nextPage", ">", {1, 0}, 40);
}

}  // namespace Kelvo
