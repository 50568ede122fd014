#include "Kelvo/screens/rewards/RewardPopUp.h"

#include "Kelvo/ui/game/PlainParts.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RewardPopUp, RewardDicePopUp)

// It comes uncalled, so it stands at the upper edge, out of the way of who fights.
void RewardPopUp::plain(Node& node) {
  PlainParts::standOverAll(node);
  auto& panel = PlainParts::addPicture(node, "Panel", {}, {}, look.panel);
  PlainParts::pin(panel.node(), {0.5f, 1}, {0, -142});
  panel.round = look.round;
  auto& row = panel.node().add<LineLayout>();
  row.setAxis(Axis::Horizontal);
  row.setSpacing(look.gap);
  row.setPadding({look.gap, look.gap, look.gap, look.gap});
  for (auto axis : {Axis::Horizontal, Axis::Vertical})
    SceneHelper::GetOrAddComponent<FitContent>(panel.node()).setFit(axis, Fit::Preferred);
  auto& popUp = *node.get<RewardPopUp>();
  auto& grid = create("grid", &panel.node()).add<GridLayout>();
  grid.setCell(Vector2::one * 72);
  grid.setSpacing(Vector2::one * look.gap);
  grid.setLines(GridLines::Columns, 6);
  popUp.grid = grid;
  popUp.Btn_Close = PlainParts::addPress(panel.node(), "Btn_Close", {}, Vector2::one * look.line, "×");
}

void RewardPopUp::onWake() {
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](RewardPopUp& self) { self.Close(); });
}

void RewardPopUp::Show(const Ref<RewardInfo>& reward) {
  if (grid) RewardWidget::Set(reward, *grid, RewardWidget::RewardPointType::WithBg);
  DoShow();
  Close(closeDelay);
}

RewardPopUpQueue::RewardPopUpQueue(Ref<RewardInfo> reward) : reward_(std::move(reward)) {}

bool RewardPopUpQueue::show(MainUI&) {
  auto& popUp = MainUI::popups.reward;
  if (popUp->isActive()) return false;
  popUp->Show(reward_);
  showed_ = true;
  return true;
}
void RewardPopUpQueue::hide(MainUI&) { MainUI::popups.reward->Close(); }
bool RewardPopUpQueue::isCompleted(MainUI&) { return showed_ && !MainUI::popups.reward->isActive(); }

}  // namespace Kelvo
