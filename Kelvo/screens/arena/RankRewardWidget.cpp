/*
 * Shows a season reward in one shared modal panel. Open loads the panel through sharedWidget,
 * fills it with Set and puts it before the lobby with openBefore. Both versions of Set store the
 * callback through begin, and a click on Btn_Claim runs it in OnClaim and closes the panel.
 */
#include "Kelvo/screens/arena/RankRewardWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RankRewardWidget)

void RankRewardWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{440, 300};
  constexpr float cell = 80;
  node.add<FitContent>();
  auto& panel = addBackground(node, look.panel, 2 * look.round);
  panel.rect().setSize(size);
  auto& title = addText(node, "heading", {0, 110}, {size.x - 2 * look.margin, look.line}, look.large);
  title.colour = look.title;
  localize(title, "arena", "placeoflast");
  rank = title;
  // The area is 110 high, room for one row of 80-unit cells; a second row would need 160 and a
  // gap.
  auto& grid = addPart(node, "rewards", {0, 15}, {size.x - 2 * look.margin, 110}).add<GridLayout>();
  grid.setCell({cell, cell});
  grid.setSpacing({look.gap, look.gap});
  grid.setAlign({0.5f, 0.5f});
  this->grid = grid;
  Btn_Claim = addTextButton(node, "Btn_Claim", {0, -110}, {200, look.line}, "Take it");
}

static DelayedUILoader<RankRewardWidget> sharedWidget(
    [] {
      // Without a window manager or its root there is no parent, and the result is null.
      auto windows = WindowManager::instance();
      return windows && windows->root ? Live<Node>(windows->root->node()) : nullptr;
    },
    "Ui/Windows/RankRewardWidget");

Live<RankRewardWidget> RankRewardWidget::load() { return sharedWidget.Get(); }

void RankRewardWidget::openBefore(Node& lobby) { MainUI::showModal(node(), lobby); }

void RankRewardWidget::onWake() { GUIHelper::AddButtonHandler(Btn_Claim, *this, &RankRewardWidget::OnClaim); }

// Replaces the callback of an earlier opening, since the panel is reused.
void RankRewardWidget::begin(uint32_t myRank, Callback<> onClaim) {
  onClaim_ = std::move(onClaim);
  GUIHelper::setFormat(rank, {int(myRank)});
}

void RankRewardWidget::Set(uint32_t myRank, const List<Text>& rewardIds, Callback<> onClaim) {
  begin(myRank, std::move(onClaim));
  // Rank and callback are set even if there is no grid to fill.
  if (grid) RewardWidget::SetGrid(rewardIds, *grid, RewardWidget::RewardPointType::WithBg);
}
void RankRewardWidget::Set(uint32_t myRank, const List<ItemType>& items, Callback<> onClaim) {
  begin(myRank, std::move(onClaim));
  if (grid) RewardWidget::SetGrid(items, *grid);
}

void RankRewardWidget::OnClaim() {
  // The local copy stays alive if onClaim_ is replaced during the call. An empty callback is
  // skipped, and the panel closes all the same.
  if (auto claim = onClaim_) claim();
  Close();
}

}  // namespace Kelvo
