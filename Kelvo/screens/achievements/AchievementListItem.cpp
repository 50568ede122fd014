/*
 * Shows a goal as a row of a list, or as a larger widget with its whole reward. Set() keeps a
 * pointer to the table row, and the progress is read anew through Goals at each redraw. A claim
 * goes through Goals as well, and its callback lets the owner redraw, since one claim can change
 * the order of the list. Rows that depend on play time also check the clock in each frame, and
 * redraw when a minute has passed.
 */
#include "Kelvo/screens/achievements/AchievementListItem.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/achievements/AchievementWindow.h"
#include "Kelvo/screens/achievements/Goals.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AchievementListItem, AchievementRewardWidget)

using SceneHelper::setActive;

// The template names the node with it and showReward() searches for it, so both must use this
// constant.
static constexpr auto picture = "picture";  // name of the points icon in the plain template

// --- plain template

// Icon on the left, button on the right, and three lines in between: title, progress bar, reward.
void AchievementListItem::plain(Node& node) {
  using namespace PlainParts;
  // The text lies between the icon and the button, each with a gap on both sides. With a gap of 8,
  // the right inset is 112 + 16 = 128.
  constexpr float press = 112, left = look.icon + 2 * look.gap, right = press + 2 * look.gap, gauge = 10, thing = 40;
  setFixedLayout(node, {look.column, plainHeight}, look.row);
  bgCompleted = addPlate(node, "bgCompleted", chosen, look.round).node();
  auto& frame = addPicture(node, "frame", {}, {look.icon, look.icon}, look.field, look.round);
  pin(frame.node(), {0, 0.5f}, {look.gap, 0});
  icon = addPicture(frame.node(), "icon", {}, {look.icon, look.icon}, {0, 0, 0, 0});

  tmp_title = addText(node, "title", {}, {}, look.normal);
  tmp_title->side = TextSide::Left;
  stretch(tmp_title->node(), {0, 0.62f}, {1, 1}, {left, 0}, {right, 0});
  progress = addGauge(node, "progress", {}, {}, look.button);
  progress->node().add<Image>().bare = look.field;
  // Both anchors lie at 55% of the height, so the height comes from the negative insets alone: 5
  // below and 5 above make a gauge of 10.
  stretch(progress->node(), {0, 0.55f}, {1, 0.55f}, {left, -gauge / 2}, {right, -gauge / 2});

  auto& rewards = addPart(node, "rewards", {}, {});
  stretch(rewards, {0, 0}, {1, 0.48f}, {left, 0}, {right, 0});
  lineUp(rewards, 0, look.gap);
  rewardItem = addPlain<ItemIconWidget>(rewards, "rewardItem");
  Rect::of(rewardItem->node()).setSize({thing, thing});
  // Fills the two fields through references. The amount begins after the icon of 30 and half a
  // gap.
  auto addPoints = [&](const char* name, Live<Node>& points, Live<Label>& amount) {
    constexpr float side = 30;
    points = addPart(rewards, name, {}, {86, thing});
    pin(addPicture(*points, picture, {}, {side, side}, {0, 0, 0, 0}), {0, 0.5f}, {});
    amount = addLine(*points, "amount", {0, 0}, {1, 1}, side + look.gap / 2);
  };
  addPoints("goldObj", goldObj, goldText);
  addPoints("topazObj", topazObj, topaz);
  addPoints("skylightObj", skylightObj, skylight);

  // The three buttons share one place at the right edge, and showProgress() picks the visible one.
  // One that doesn't act keeps just its faint caption: its image is transparent and takes no taps.
  auto addButton = [&](const char* name, const char* caption, bool acts) {
    auto& button = pin(addTextButton(node, name, {}, {press, look.line}, caption), {1, 0.5f}, {-look.gap, 0});
    if (!acts) {
      button.node().get<Image>()->bare = {0, 0, 0, 0};
      button.node().get<Image>()->hitTarget = false;
      button.node().getBelow<Label>(true).front()->colour = look.faint;
    }
    return Live<Button>(button);
  };
  Btn_Receive = addButton("Btn_Receive", "Take it", true);
  Btn_Img = addButton("Btn_Img", "In progress", false);
  Btn_RewardComplete = addButton("Btn_RewardComplete", "All done", false);
}

// --- AchievementListItem

void AchievementListItem::onWake() {
  GUIHelper::AddButtonHandler(Btn_Receive, *this, &AchievementListItem::OnReceive, "achieve_reward");
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &AchievementListItem::onTestClicked);
}

// Keeps the address of `goal`, which must therefore outlive this row. The minutes are noted before
// the progress is drawn, so that onFrame() doesn't draw the same minute again.
void AchievementListItem::Set(const AchievementData& goal) {
  data_ = &goal;
  // Without a sprite the icon is hidden, so a reused row can't show the picture of its former
  // goal.
  bool hasPicture = icon && GUIHelper::setSprite(icon, goal.icon);
  setActive(icon, hasPicture);
  if (hasPicture) GUIHelper::setNativeSizeWithScale(icon, true);
  checkPlayTimeMin_ = Goals::playedMinutes();
  showProgress();
  showReward();
}

void AchievementListItem::showProgress() {
  auto current = Goals::progressOf(*data_);
  std::string title = LocalStringMgr::getString("achievements", std::to_string(data_->id)).str();
  // A goal at 3 of 10 gets "(3/10)" after its title; a completed one shows the title alone.
  if (!current.isCompleted) title += format("  <color=#33bbff>({0}/{1})</color>", current.progress, current.required);
  if (tmp_title) tmp_title->setText(title);
  GUIHelper::setValue(progress, current.ratio());
  // At 3 of 10 Btn_Img is shown, at 10 of 10 Btn_Receive with the background, and after the last
  // claim Btn_RewardComplete. This relies on a completed goal also counting as reached, or two
  // buttons would overlap.
  bool canTake = current.isReached() && !current.isCompleted;
  setActive(bgCompleted, canTake);
  setActive(Btn_Receive, canTake);
  setActive(Btn_Img, !current.isReached());
  setActive(Btn_RewardComplete, current.isCompleted);
}

void AchievementListItem::onFrame() {
  if (Session::getTeamInfo()) updateSub_PlayTime();
}

// Runs in each frame, so it leaves early for rows that are unset or don't depend on play time.
void AchievementListItem::updateSub_PlayTime() {
  if (!data_ || !data_->isUpdateReq()) return;
  auto minutes = Goals::playedMinutes();
  // Stores the new minute and compares the former one: 41 after 41 returns here, while 42 after 41
  // redraws once.
  if (std::exchange(checkPlayTimeMin_, minutes) == minutes) return;
  showProgress();
  if (Goals::progressOf(*data_).isReached()) NotifierManager::Notify(Goals::kindOf(data_->type).badge);
}

// Returns the reward of the next step, or of the last one if all are done.
static Ptr<const RewardData> rewardOf(const AchievementData& goal) {
  auto record = Goals::find(goal);
  // A goal without a record hasn't been begun, so its first step, 0, counts.
  return Data::row<RewardTable>(goal.getStepReward(record ? record->step : 0));
}

void AchievementListItem::showReward() {
  struct Slot {
    Live<Node> slot;
    Live<Label> amount;
  } gold{goldObj, goldText}, light{skylightObj, skylight}, others{topazObj, topaz};
  // Hides all slots first, since a row can be set again with a reward that lacks some of them.
  for (auto& each : {gold, light, others}) setActive(each.slot, false);
  auto reward = rewardOf(*data_);
  if (!reward) return;
  for (auto& points : reward->points) {
    if (!RewardTypeUtil::isPoints(points->type)) continue;
    // Points that are neither gold nor skylight share the topaz slot, and if a reward has several
    // such kinds, the last one stays visible. The picture is therefore set to match the type
    // below.
    auto& [slot, amount] = points->type == RewardType::Gold       ? gold
                           : points->type == RewardType::SkyLight ? light
                                                                  : others;
    GUIHelper::setLong(amount, RewardWidget::amountOf(*points));
    setActive(slot, true);
    auto image = slot ? slot->findBelow(picture) : nullptr;
    if (image) ItemIconWidget::SetPoint(points->type, image->get<Image>());
  }
  bool hasItem = !reward->items.isEmpty();
  setActive(rewardItem, hasItem);
  if (rewardItem && hasItem) rewardItem->Set(*reward->items[0]);
}

// Informs the window rather than redrawing this row, because the claimed goal may move to another
// place and the button for all rewards may have to go.
void AchievementListItem::OnReceive() {
  Goals::claim(*this, *data_, [self = Live(*this)] {
    if (auto window = self->node().getAbove<AchievementWindowBase>()) window->onReceiveReward();
  });
}

// Cheat for managers: three quick clicks complete the next step. The server checks the player's rights.
void AchievementListItem::onTestClicked() {
  // The click is tested last, so clicks count only for a manager and on a row that has been set.
  if (!data_ || !Session::IsManager() || !cheatClick_.click()) return;
  auto request = make<CheatAchievement>();
  request->achievementId = data_->id;
  NetMsgExtension::Request(request);
}

// --- AchievementRewardWidget

void AchievementRewardWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Recv, *this, &AchievementRewardWidget::OnRecv);
}

// Keeps the address of `goal`, which must stay valid until the next call, and takes over the
// callback for OnRecv().
void AchievementRewardWidget::Set(const AchievementData& goal, Callback<> onReceived) {
  data_ = &goal;
  onReceivedCallback_ = std::move(onReceived);
  int required = Goals::progressOf(goal).required;
  // For this task the required number is a grade, so the text shows the name of the grade instead
  // of the number.
  bool isGrade = goal.taskType == AchievementTaskType::RareItemGet;
  auto need = isGrade ? toText(GradeType(required)) : std::to_string(required);
  if (tmp_category) tmp_category->setText(LocalStringMgr::getString("achievementcategories", toText(goal.category)));
  if (tmp_title) tmp_title->setText(LocalStringMgr::getFormat("achievementsdetail", std::to_string(goal.id), {need}));
  auto reward = rewardOf(goal);
  constexpr auto noBg = RewardWidget::RewardPointType::NoBg;
  if (points) RewardWidget::SetGridPoints(reward, *points, noBg);
  if (items) RewardWidget::SetGridItems(reward, *items, noBg);
}

void AchievementRewardWidget::OnRecv() {
  if (data_)
    Goals::claim(*this, *data_, [callback = onReceivedCallback_] {
      if (callback) callback();
    });
}

}  // namespace Kelvo
