/*
 * Shows the open dice rolls as rows in a small scrolling grid. On waking, the widget subscribes to
 * DiceManager, which hands over its whole list at once and again after each change; the grid then
 * shows a DiceListItem per entry. A click on a row goes back to the manager as a request, and the
 * row changes when the manager raises its list again. The widgets keep no roll state of their own
 * beyond a reference to the shown Dice.
 */
#include "Kelvo/screens/tower/DiceListWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(DiceListItem, DiceListWidget)

static constexpr Vector2 rowSize{300, 60};

// --- DiceListItem

void DiceListItem::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, rowSize);
  auto& back = *node.get<Image>();
  back.bare = look.panel;
  back.round = look.round;
  reward = addPicture(node, "reward", {}, {48, 48}, look.field);
  pin(reward->node(), {0, 0.5f}, {6, 0});
  auto text = [&](const char* name, const Vector2& pos, const Vector2& size) -> Live<Label> {
    auto& label = addText(node, name, pos, size, look.small);
    label.side = TextSide::Left;
    return label;
  };
  auto caption = text("caption", {-42, 12}, {96, 22});
  caption->setText("Best roll");
  caption->colour = look.faint;
  remainTime = text("ends", {40, 12}, {64, 22});
  remainTime->colour = look.faint;
  tmp_highestName = text("highestName", {-32, -12}, {116, 22});
  tmp_highestDice = text("highestDice", {52, -12}, {40, 22});
  tmp_highestDice->colour = look.title;
  for (auto& right : {remainTime, tmp_highestDice}) right->side = TextSide::Right;
  Btn_Roll = addTextButton(node, "Btn_Roll", {}, {68, 44}, "Roll");
  pin(Btn_Roll->node(), {1, 0.5f}, {-6, 0});
  // Takes the same place as Btn_Roll. That works because Set shows one of the two: the button
  // below a roll of 1, this number above 0.
  tmp_myDice = addText(node, "myDice", {}, {68, 44}, look.large);
  pin(tmp_myDice->node(), {1, 0.5f}, {-6, 0});
}

void DiceListItem::onWake() { GUIHelper::AddButtonHandler(Btn_Roll, *this, &DiceListItem::OnRoll); }

void DiceListItem::Set(const Ref<Dice>& dice) {
  dice_ = dice;
  RewardWidget::Set(dice->reward, reward, nullptr, nullptr);
  // The name, not the number, tells whether anyone has rolled.
  bool isRolled = !dice->highestName.isEmpty();
  if (tmp_highestName) tmp_highestName->setText(isRolled ? dice->highestName : Text("-"));
  // Cleared first, so that a dice without rolls doesn't keep the number from an earlier Set.
  if (tmp_highestDice) tmp_highestDice->setText("");
  if (isRolled) GUIHelper::setInt(tmp_highestDice, dice->highestDice);
  SceneHelper::setActive(Btn_Roll, dice->myDice < 1);
  SceneHelper::setActive(tmp_myDice, dice->myDice > 0);
  GUIHelper::setInt(tmp_myDice, dice->myDice);
  UITimeUpdater::SetRemainTimePlane(remainTime, dice->endTime);
}

void DiceListItem::OnRoll() {
  // dice_ is null until the first Set.
  if (dice_ && DiceManager::instance) DiceManager::instance->SendRollReq(dice_->id);
}

// --- DiceListWidget

void DiceListWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr int rows = 2;
  // Room for two rows with a gap each: 2 * (60 + 2) = 124 high. Further rows have to be scrolled
  // to.
  setFixedLayout(node, {rowSize.x, rows * (rowSize.y + 2)});
  grid = addPlain<SmartGrid>(node, "grid");
  auto& view = grid->scroll->node();
  view.get<Image>()->bare = {0, 0, 0, 0};
  Rect::of(view).fill();
  auto& cells = *grid->node().get<GridLayout>();
  cells.setCell(rowSize);
  cells.setSpacing({0, 2});
  cells.setPadding({});
}

void DiceListWidget::onWake() {
  if (!DiceManager::instance) return node().setActive(false);
  // Calls OnListChanged before it returns, so the node gets its right active state here. changes_
  // must be kept, since updates end with the Subscription.
  changes_ = DiceManager::instance->Subscribe(whileAlive(*this, &DiceListWidget::OnListChanged));
}

void DiceListWidget::OnListChanged(const DiceManager::Dices& dices) {
  // The subscription outlasts the inactive state, so a later dice can activate the node again.
  node().setActive(!dices.isEmpty());
  if (grid) grid->show<DiceListItem>(dices);
}

}  // namespace Kelvo
