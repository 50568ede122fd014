/*
 * Shows a reward in a grid and closes by itself. RewardPopUpQueue holds the reward until the
 * shared pop-up is free, and counts as completed once that has closed again.
 */
#include "Kelvo/screens/rewards/RewardPopUp.h"

#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RewardPopUp, RewardDicePopUp)

void RewardPopUp::plain(Node& node) {
  PlainParts::coverScreen(node);
  node.add<AvoidOverlap>();
  auto& edge = PlainParts::addPart(node, "edge", {}, {});  // fixes the position of the panel, which resizes itself
  PlainParts::pin(edge, {0.5f, 1}, {0, -194});
  auto& panel = PlainParts::addPicture(edge, "Panel", {}, {}, look.panel, look.round);
  // With the pivot at the top centre the panel grows downwards and to both sides; five rewards,
  // for example, need a second line below the four columns.
  panel.rect().setPivot({0.5f, 1});
  auto& grid = panel.node().add<GridLayout>();
  grid.setCell(Vector2::one * 72);
  grid.setSpacing(Vector2::one * look.gap);
  grid.setPadding({look.gap, look.gap, look.gap, look.gap});
  grid.setLines(GridLines::Columns, 4);
  auto& fit = panel.node().add<FitContent>();
  for (auto axis : {Axis::Horizontal, Axis::Vertical}) fit.setFit(axis, Fit::Preferred);
  node.get<RewardPopUp>()->grid = grid;
  // Btn_Close stays unset in this layout, hence the check in onWake.
  skipPlainFields(node, {"Btn_Close"});
}

void RewardPopUp::onWake() {
  if (Btn_Close) GUIHelper::AddButtonHandler(Btn_Close, *this, [](RewardPopUp& self) { self.Close(); });
}

void RewardPopUp::Show(const Ref<RewardInfo>& reward) {
  if (grid) RewardWidget::Set(reward, *grid, RewardWidget::RewardPointType::WithBg);
  DoShow();
  Close(closeDelay);
}

RewardPopUpQueue::RewardPopUpQueue(Ref<RewardInfo> reward) : reward_(std::move(reward)) {}

bool RewardPopUpQueue::show(MainUI&) {
  auto& popUp = MainUI::popups.reward;
  // An earlier reward is still visible, so it isn't overwritten and showed_ stays false.
  if (popUp->isActive()) return false;
  popUp->Show(reward_);
  showed_ = true;
  return true;
}
void RewardPopUpQueue::hide(MainUI&) { MainUI::popups.reward->Close(); }
// showed_ is needed because the pop-up is also inactive before its turn.
bool RewardPopUpQueue::isCompleted(MainUI&) { return showed_ && !MainUI::popups.reward->isActive(); }

}  // namespace Kelvo
