/*
 * Shows how a showdown battle ended and what it did to the season's rating. Set is the way in: it
 * stores the callback, fills rewards, place and the win or lose text, and passes the result to
 * showSeason, which compares the records before and after the battle. Btn_Return leads to
 * OnReturn, which hands the stored callback to GoBackToField.
 */
#include "Kelvo/screens/arena/ShowDownSingleResultWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/screens/arena/RankingWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ShowDownSingleResultWindow)

using SceneHelper::setActive;

void ShowDownSingleResultWindow::plain(Node& node) {
  using namespace PlainParts;
  // With the close button off, players leave through Btn_Return and so through OnReturn.
  showCloseBtn = false;
  localize(addPlain<Label>(node, "title"), "windownames", "showdownsingleresultwindow");
  auto text = [&](const char* key) -> Label& { return addLocalizedText(node, "arena", key); };
  ranking = addPlain<RankingWidget>(node, "place");
  // RankingWidget::Set puts the place into this text; places with a medal show the picture
  // instead.
  localize(*ranking->tmp_txt, "arena", "yourplace");
  win = text("better").node();
  lose = text("notbetter").node();
  rating = text("seasontotal");
  getpoint = text("gained");
  getpointPosition = text("amongbest");
  getpointPositionFailed = text("notamongbest");
  ratingNewRecord = text("newbest");
  auto& tiers = create("tiers", &node);
  Rect::of(tiers).setSize({look.column, 96});
  tiers.add<FitContent>();
  // Each name is a child of its icon, so hiding the icon in showSeason hides the name too.
  for (auto [icon, name, x] :
       {std::tuple(&tierIcon_before, &tierName_before, -90.f), {&tierIcon_after, &tierName_after, 90.f}}) {
    auto& picture = addPicture(tiers, "tier", {x, 14}, {look.icon, look.icon}, look.field);
    *icon = picture;
    *name = addText(picture.node(), "name", {0, -44}, {150, 28}, look.small);
  }
  auto& arrow = addText(tiers, "arrow", {0, 14}, {60, look.icon}, 2 * look.normal);
  arrow.setText(">");
  tier_arrow = arrow.node();
  auto& rewards = addPlain<GridLayout>(node, "rewards");
  rewards.setCell({80, 80});
  rewards.setSpacing({look.gap, look.gap});
  rewardGrid = rewards;
  Btn_Return = addPlain<Button>(node, "Btn_Return");
}

void ShowDownSingleResultWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Return, *this, &ShowDownSingleResultWindow::OnReturn);
}

void ShowDownSingleResultWindow::Set(const Result& result, Callback<> onReturn) {
  onReturnToField_ = std::move(onReturn);
  if (rewardGrid) RewardWidget::Set(result.reward, *rewardGrid);
  if (ranking) ranking->Set(result.position);
  setActive(win, result.victory);
  setActive(lose, !result.victory);
  showSeason(result);
}

void ShowDownSingleResultWindow::showSeason(const Result& result) {
  constexpr int best = 7;  // number of battles that count
  // A missing earlier record counts as rating 0, but result.after has to be set.
  int before = result.before ? result.before->GetRating(result.season) : 0;
  int after = result.after->GetRating(result.season);
  GUIHelper::setInt(rating, after);
  GUIHelper::setFormat(rating, {GUIHelper::buildInt(after, true)});
  // A loss brings its own minus sign: going from 1200 to 1250 gives (+50), from 1200 to 1180 gives
  // (-20).
  GUIHelper::setFormat(getpoint, {format(after >= before ? "(+{0})" : "({0})", after - before)});
  // Without an earlier record, this is the best battle.
  int place = result.before ? result.before->GetPosition(result.season, result.getRating) : 1;
  // Place 7 still counts, while place 8 shows the other text.
  setActive(getpointPositionFailed, place > best);
  setActive(getpointPosition, place <= best);
  setActive(ratingNewRecord, place <= best);
  GUIHelper::setFormat(getpointPosition, {place});

  auto tiers = Data::table<ShowDownSingleTable>();
  // Either row can be missing, and then that tier has no icon or name to show.
  auto [oldTier, oldRow] = tiers->GetTier(before, true);
  auto [newTier, newRow] = tiers->GetTier(after, true);
  auto show = [](Live<Image> icon, Live<Label> name, RankTierType tier, const ShowDownSingleTierData& row) {
    if (name) name->setText(MonsterDescTool::BuildShowDownTier(tier));
    GUIHelper::setSprite(icon, row.icon);
  };
  // The arrow and the second tier appear only if the tier changed; otherwise the first icon alone
  // stands for both.
  bool isOther = oldTier != newTier && newRow;
  setActive(tierIcon_before, bool(oldRow));
  if (oldRow) show(tierIcon_before, tierName_before, oldTier, *oldRow);
  setActive(tier_arrow, isOther);
  setActive(tierIcon_after, isOther);
  if (newRow) show(tierIcon_after, tierName_after, newTier, *newRow);
}

void ShowDownSingleResultWindow::OnReturn() { FieldBattleSceneParam::GoBackToField(onReturnToField_); }

}  // namespace Kelvo
