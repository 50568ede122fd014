/*
 * Shows one target of an entry with its icon, count and marks. Set finds the target's place in the
 * entry, reads the team's count for that place, and derives the bar, text and marks from it. A
 * press passes the stored entry, target and place to the handler, if there is one.
 */
#include "Kelvo/screens/fieldguide/FieldGuideThumbnailWidget.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/screens/fieldguide/FieldGuideDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FieldGuideThumbnailWidget)

using SceneHelper::setActive;

void FieldGuideThumbnailWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float bar = 8;
  setFixedLayout(node, {plainSide, plainSide}, look.field);
  onBtnClick = node.add<Button>();
  icon = addPlate(node, "icon", {0, 0, 0, 0});
  progressBar = addGauge(node, "progressBar", {}, {}, look.button);
  stretch(progressBar->node(), {0, 0}, {1, 0}, {4, 4}, {4, -bar - 4});
  auto& shade = addPicture(node, "shade", {}, {}, {0.02f, 0.03f, 0.05f, 0.6f});
  stretch(shade.node(), {0, 0}, {1, 0}, {0, bar + 4}, {0, -bar - 24});
  countText = addText(shade.node(), "countText", {}, {}, look.small);
  countText->rect().fill();
  auto addIcon = [&](const char* name, const char* sign, const Colour& colour) {
    auto& text = pin(addText(node, name, {}, {24, 24}, look.normal), {1, 1}, {});
    text.setText(sign);
    text.colour = colour;
    return Live<Node>(text.node());
  };
  completed = addIcon("completed", "✓", {0.4f, 0.9f, 0.5f});
  rewarded = addIcon("rewarded", "★", look.title);
  // Moves the star from the corner that addIcon chose to the opposite one, as both marks can be
  // visible at once.
  pin(*rewarded, {0, 1}, {});
}

void FieldGuideThumbnailWidget::onWake() {
  GUIHelper::AddButtonHandler(onBtnClick, *this, &FieldGuideThumbnailWidget::OnClick);
}

void FieldGuideThumbnailWidget::Set(const FieldGuideData& entry, const FieldGuideThumbnail& target, OnPress onPress) {
  data_ = &entry;
  thumbnail_ = &target;
  onClick_ = std::move(onPress);
  setActive(icon, GUIHelper::setSprite(icon, FieldGuideDescTool::getIconTex(entry.type, target)));

  auto team = Session::getTeamInfo();
  // Without a team the icon is already set, but the progress parts keep their former state.
  if (!team) return;
  // Progress is stored by place, so the target is looked up by address. It must be an element of
  // entry.thumbnails, not a copy.
  int place = entry.thumbnails.indexIf([&](auto& each) { return each.get() == &target; });
  // A completed entry shows full counts whatever is stored. Otherwise the count is capped: 12 of
  // 10 is shown as 10/10.
  int count = team->isFieldGuideCompleted(entry.id)
                  ? target.count
                  : std::min(team->getFieldGuideCompletingCount(entry.id, place), target.count);
  bool isDone = count >= target.count;
  if (countText) countText->setText(format("{0}/{1}", count, target.count));
  setActive(countText, !isDone);
  setActive(completed, isDone);
  setActive(rewarded, team->isFieldGuideElementRewarded(entry.id));
  // A required count of 0 is already reached, so the bar is full and nothing is divided by zero.
  GUIHelper::setValue(progressBar, target.count > 0 ? float(count) / float(target.count) : 1);
}

void FieldGuideThumbnailWidget::OnClick() {
  // Thumbnails in the list have no handler, so a press on them ends here.
  if (!onClick_ || !data_) return;
  int place = data_->thumbnails.indexIf([&](auto& each) { return each.get() == thumbnail_.get(); });
  onClick_(*this, *data_, *thumbnail_, place);
}

}  // namespace Kelvo
