/*
 * Tells the player how far an automatic walk still has to go and offers a warp to its destination.
 * Show() prepares the warp button and opens the popup; onFrame() then looks up the current
 * behaviour again and closes the popup once it is no longer such a walk. The root node is switched
 * separately, so the popup can be open with nothing visible.
 */
#include "Kelvo/battle/hud/AlertAutoMovePopUp.h"

#include "engine/ui/Layout.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(AlertAutoMovePopUp)

void AlertAutoMovePopUp::onWake() {
  SceneHelper::setActive(root, false);
  GUIHelper::AddButtonHandler(Btn_warpToField, *this, &AlertAutoMovePopUp::OnWarpToField);
}

// Returns the current behaviour only if it asks for this popup, otherwise null, which both callers
// answer by closing.
static Ref<HeroBehaviour> walk() {
  auto& behaviour = HeroController::getBehaviour();
  return behaviour && behaviour->alertAutoMove() ? behaviour : nullptr;
}

void AlertAutoMovePopUp::Show(Ref<HeroController> heroController) {
  heroController_ = std::move(heroController);
  auto behaviour = walk();
  if (!behaviour) return Close();
  showWarpToFieldBtn(behaviour->alertAutoWarpToField());
  DoShow();
}

void AlertAutoMovePopUp::showWarpToFieldBtn(const Text& warpToFieldId) {
  // A cost from here on means that no warp is offered, and an unknown destination is given the
  // same cost. The dearest warp on offer therefore costs 99.
  constexpr int noWay = 100;
  warpToFieldId_ = warpToFieldId;
  // Hidden first, so that the early returns below don't leave the button of an earlier walk on
  // screen.
  SceneHelper::setActive(Btn_warpToField, false);
  auto here = WorldProxy::getFieldData();
  if (warpToFieldId.isEmpty() || !here || warpToFieldId == here->id) return;
  auto fields = Data::table<FieldTable>();
  auto there = fields ? fields->Get(warpToFieldId) : nullptr;
  cost_ = there ? fields->getWarpCost(*here, *there) : noWay;
  if (cost_ >= noWay) return;
  GUIHelper::setInt(tmp_warpToFieldCost, cost_);
  SceneHelper::setActive(Btn_warpToField, true);
}

void AlertAutoMovePopUp::OnWarpToField() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  if (team->getPoint(RewardType::WarpPoint) < cost_) {
    GoToShop::Point("insufficient_warppoint", RewardType::WarpPoint);
    return;
  }
  FieldBattleSceneParam::GoToBattle(warpToFieldId_, true, {}, {});
  // Hidden once the warp is requested, so that a second tap can't request it again.
  SceneHelper::setActive(Btn_warpToField, false);
}

static bool isMapOrMainScreen(const Live<WidgetWindow>& window) {
  return window && (dynamic_cast<MainMenuWindow*>(window.get()) || window->type().name == "WorldMapWindow");
}

void AlertAutoMovePopUp::onFrame() {
  // Before the first Show() there is no controller, and the node switches itself off.
  if (!heroController_) return node().setActive(false);
  auto behaviour = walk();
  if (!behaviour) return Close();
  auto* hero = WorldProxy::getHero();
  if (!hero) return;
  float dist = behaviour->GetAutoMoveRemainDist(*hero);
  // A distance that is infinite or not a number becomes 0, which leaves the label empty like any
  // distance below one metre.
  int metres = std::isfinite(dist) ? toInt(dist) : 0;
  // std::exchange stores the new value and returns the old one, so the text is set only when the
  // whole metres change. shownDist_ starts at -1, which makes the first frame set it.
  if (std::exchange(shownDist_, metres) != metres && tmp_remainDist)
    tmp_remainDist->setText(metres >= 1 ? format("{0}m", metres) : "");
  elapsed_ += frameTime.delta;
  // elapsed_ goes back to 0 in DoClose(), so the delay applies anew after each closing.
  SceneHelper::setActive(root, elapsed_ >= showDelay && isMapOrMainScreen(CloseBtn::getLastActive()));
  PopUpBase::onFrame();
}

void AlertAutoMovePopUp::DoClose() {
  PopUpBase::DoClose();
  elapsed_ = 0;
  SceneHelper::setActive(root, false);
}

void AlertAutoMovePopUp::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  node.add<AvoidOverlap>();
  auto& place =
      addPart(node, "place", {}, {0, 44});  // has no layout, which would keep the strip from fitting its parts
  pin(place, {0.5f, 1}, {16, -280});        // below the target panel
  auto& strip = addPicture(place, "root", {}, {0, 44}, HudLook::glass, look.round).node();
  root = strip;
  auto& row = strip.add<LineLayout>();
  row.setAxis(Axis::Horizontal);
  row.setAlign({0, 0.5f});
  row.setPadding({.left = look.gap, .right = look.gap / 2});
  row.setResizes(false);
  strip.add<FitContent>().setFit(Axis::Horizontal, Fit::Preferred);
  addText(strip, "text", {}, {120, 24}, look.normal).setText("On the way");
  tmp_remainDist = addText(strip, "remainDist", {}, {66, 24}, look.normal);
  auto& warp = addTextButton(strip, "warp", {}, {112, 34}, "Warp");
  // Keeps 50 of the button's 112 units free on the right, for the icon and the cost.
  stretch(*warp.node().getBelow<Label>(true).front(), {0, 0}, {1, 1}, {4, 0}, {50, 0});
  HudLook::addIcon(warp.node(), "warp", {18, 0}, 22);
  tmp_warpToFieldCost = addText(warp.node(), "cost", {40, 0}, {24, 24}, look.small);
  Btn_warpToField = warp;
}

}  // namespace Kelvo
