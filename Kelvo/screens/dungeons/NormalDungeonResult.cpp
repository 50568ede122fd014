/*
 * Shows what a dungeon gave, in two groups under headings. SetReward() and SetCompleteReward()
 * fill them independently through the helper show(), whose count decides whether a heading is
 * visible. OnReturn() leads back to the field and passes onReturnToField on as the callback.
 */
#include "Kelvo/screens/dungeons/NormalDungeonResult.h"

#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/effects/sound/UISound.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NormalDungeonResult)

void NormalDungeonResult::plain(Node& node) {
  node.name += "Window";  // the name gives it the plain look of a window
  // Close() refuses in this window, so a close button would have no effect. Btn_Return is the way
  // out.
  showCloseBtn = false;
  auto& fanfare = node.add<UISound>();  // the hero's victory pose has a sound, but isn't shown in these dungeons
  fanfare.EventType = UIEventType::Enable;
  fanfare.soundid = "victory";
  auto title = [&](const char* name, const char* text) -> Live<Node> {
    auto& label = addPlain<Label>(node, name);
    label.colour = look.faint;
    label.setText(text);
    return label.node();
  };
  foundTitle = title("found", "Found along the way");
  itemGrid = addPlain<GridLayout>(node, "things");
  pointGrid = addPlain<GridLayout>(node, "points");
  completeTitle = title("complete", "Completion reward");
  completeRewardGrid = addPlain<GridLayout>(node, "rewards");
  for (auto& grid : {itemGrid, pointGrid, completeRewardGrid}) grid->setSpacing(Vector2::one * look.gap);
}

void NormalDungeonResult::onWake() { GUIHelper::AddButtonHandler(Btn_Return, *this, &NormalDungeonResult::OnReturn); }

// Returns the number of rewards shown.
static int show(const Ref<RewardInfo>& reward, Live<GridLayout> grid, RewardWidget::GridOption what) {
  // A grid that isn't there counts as 0, so its rewards don't keep a heading visible.
  return grid ? RewardWidget::Set(reward, *grid, RewardWidget::RewardPointType::NoBg, what) : 0;
}

void NormalDungeonResult::SetCompleteReward(const Ref<RewardInfo>& reward) {
  SceneHelper::setActive(completeTitle, show(reward, completeRewardGrid, RewardWidget::GridOption::All) > 0);
}
void NormalDungeonResult::SetReward(const Ref<RewardInfo>& accumulated) {
  // Both grids are filled before the sum is tested. Joining the two calls with || would skip the
  // points once an item was found. With 0 items and 2 points the sum is 2, and the heading shows.
  int things = show(accumulated, itemGrid, RewardWidget::GridOption::ItemOnly);
  int points = show(accumulated, pointGrid, RewardWidget::GridOption::PointOnly);
  SceneHelper::setActive(foundTitle, things + points > 0);
}

void NormalDungeonResult::OnReturn() { FieldBattleSceneParam::GoBackToField(onReturnToField); }

}  // namespace Kelvo
