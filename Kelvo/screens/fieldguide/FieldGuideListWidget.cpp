/*
 * Lists the offered entries as rows and keeps the selected one. The list fetches the entries for a
 * type and week, settles the selection, and then fills its grid; each row draws its own name,
 * rewards, targets and progress. A press runs from the row's callback to OnClicked, which stores
 * the selection before it calls the outer callback, so that a redraw started there already marks
 * the new row.
 */
#include "Kelvo/screens/fieldguide/FieldGuideListWidget.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/screens/fieldguide/FieldGuideDescTool.h"
#include "Kelvo/screens/fieldguide/FieldGuideNotifiers.h"
#include "Kelvo/screens/fieldguide/FieldGuideThumbnailWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FieldGuideListItem, FieldGuideListWidget)

using SceneHelper::setActive;

// --- FieldGuideListItem

void FieldGuideListItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr float prize = 36, bar = 6, side = FieldGuideThumbnailWidget::plainSide;
  setFixedLayout(node, {look.column, plainHeight}, look.row);
  selected = addPlate(node, "selected", chosen, look.round).node();
  tmp_name = addText(node, "name", {}, {}, look.normal);
  tmp_name->side = TextSide::Left;
  shrinkToFit(*tmp_name);
  // The name takes the top 30% of the row. The margin on the right keeps it clear of the three
  // reward pictures: 3 * 36 plus five gaps.
  stretch(tmp_name->node(), {0, 0.7f}, {1, 1}, {look.gap, 0}, {3 * prize + 5 * look.gap, 0});

  auto& targets = addPart(node, "thumbnails", {}, {5 * side + 4 * look.gap, side});
  pin(targets, {0, 0}, {look.gap, bar + 6});
  thumbnails = addPlainStrip<FieldGuideThumbnailWidget>(targets, {side, side});
  targets.get<GridLayout>()->setLines(GridLines::Rows, 1);
  thumbnails->cell->get<Image>()->hitTarget = false;  // touches select the row instead

  progress = addGauge(node, "progress", {}, {}, look.button);
  stretch(progress->node(), {0, 0}, {1, 0}, {look.gap, 2}, {look.gap, -bar - 2});
  // The rewards run from right to left: the first is one gap from the right edge, and each further
  // one is moved left by its width plus a gap.
  for (int i = 0; i < 3; ++i) {
    auto& image = addPicture(node, format("reward{0}", i), {}, {prize, prize}, {0, 0, 0, 0});
    pin(image.node(), {1, 1}, {-look.gap - (prize + look.gap) * float(i), -2});
    rewards.add(image);
  }
  auto& done = addText(node, "completed", {}, {60, 40}, look.large);
  done.setText("✓");
  done.colour = {0.4f, 0.9f, 0.5f};
  pin(done.node(), {1, 0}, {-look.gap, 16});
  completed = done.node();
  notifier = addPlain<FieldguideNotifierWidget>(node, "badge");
  notifier->types = {NotifierManager::NotifyType::Fieldguide};
  pin(notifier->node(), {1, 0.5f}, {-40, 0});  // the name is where a badge would be by default
}

void FieldGuideListItem::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](FieldGuideListItem& self) {
    auto callback = self.onClick_;  // the callback may refill this row
    if (self.data_ && callback) callback(*self.data_);
  });
}

void FieldGuideListItem::Set(const FieldGuideData& entry, bool isSelected, Callback<const FieldGuideData&> onClick) {
  data_ = &entry;
  isSelected_ = isSelected;
  onClick_ = std::move(onClick);
  if (notifier) notifier->Set(entry);
  // A row is reused for other entries, so unused pictures must be hidden again: with one reward,
  // the first picture is shown and the other two are not. Rewards beyond the third have no
  // picture.
  for (int i = 0; i < rewards.size(); ++i) {
    setActive(rewards[i], entry.rewards.has(i));
    if (entry.rewards.has(i)) FieldGuideDescTool::applyRewardInfo(rewards[i], *entry.rewards[i]);
  }
  DoInvalidate();
}

void FieldGuideListItem::DoInvalidate() {
  if (!data_) return;
  if (tmp_name) tmp_name->setText(FieldGuideDescTool::BuildName(data_->id));
  setActive(selected, isSelected_);
  UpdateProgress();
  // No press handler is passed, so these thumbnails only display their targets.
  if (thumbnails)
    thumbnails->show<FieldGuideThumbnailWidget>(
        data_->thumbnails, [entry = data_](auto& target, auto& widget) { widget.Set(*entry, *target); });
}

// Needs data_, which DoInvalidate checks before the call. With 2 of 5 targets reached the bar is
// at 0.4. A completed entry fills it whatever the count says, and an uncompleted one without
// targets gives 0 instead of a division by zero.
void FieldGuideListItem::UpdateProgress() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  int targets = data_->thumbnails.size();
  int reached = team->getFieldGuideCompletedCount(data_->id, data_->thumbnails);
  bool isDone = team->isFieldGuideCompleted(data_->id);
  GUIHelper::setValue(progress, isDone ? 1 : targets > 0 ? float(reached) / float(targets) : 0);
  // The mark stands for the received reward, not for completion: a full bar without it means that
  // the entry can still be handed in.
  setActive(completed, team->isFieldGuideElementRewarded(data_->id));
}

// --- FieldGuideListWidget

void FieldGuideListWidget::Set(FieldGuideType type, int week, Callback<const FieldGuideData&> onClick) {
  onClick_ = std::move(onClick);
  datas_ = FieldGuideInfo::GetOffered(type, week);
  DoInvalidate();
  // Only a new type or week scrolls back to the start. A plain redraw through DoInvalidate leaves
  // the position alone.
  if (grid) grid->setPos(0);
}

// Keeps the selection while it is still offered, otherwise takes the first entry. If nothing is
// offered, the old selection stays, so selected() can return an entry that is missing from
// datas().
void FieldGuideListWidget::DoSelectFirstData() {
  if (!datas_.contains(selected_) && !datas_.isEmpty()) selected_ = datas_[0];
}

// The selection is settled first because each row compares its entry with it. This happens even
// without a grid, as the window reads selected() for its detail page.
void FieldGuideListWidget::DoInvalidate() {
  DoSelectFirstData();
  if (!grid) return;
  grid->show<FieldGuideListItem>(*this, datas_, [](FieldGuideListWidget& self, auto& entry, FieldGuideListItem& row) {
    row.Set(*entry, entry == self.selected_, whileAlive(self, &FieldGuideListWidget::OnClicked));
  });
}

void FieldGuideListWidget::OnClicked(const FieldGuideData& entry) {
  selected_ = &entry;
  if (onClick_) onClick_(entry);
}

}  // namespace Kelvo
