/*
 * Shows how a tower run ended and leads back to the field. SetReward picks the success or failure
 * heading and passes the rewards to ResultRewards, which fills the two grids. Btn_Return then
 * leaves through FieldBattleSceneParam, which receives onReturnToField.
 */
#include "Kelvo/screens/tower/InfTowerDungeonResult.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/screens/tower/ResultRewards.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(InfTowerDungeonResult)

void InfTowerDungeonResult::plain(Node& node) {
  node.name += "Window";  // the name gives it the plain look of a window
  showCloseBtn = false;
  tmp_title = PlainParts::addLocalizedText(node, "InfTowerWindow", "result", look.large);
  // The heading with the floor number is itself the success node, so hiding success hides the
  // number as well.
  success = tmp_title->node();
  failed = PlainParts::addLocalizedText(node, "InfTowerWindow", "failed", look.large).node();
  auto rewards = ResultRewards::addPlain(node);
  rtScrollRect = rewards.view;
  itemGrid = rewards.things;
  pointGrid = rewards.points;
  Btn_Return = addPlain<Button>(node, "Btn_Return");
}

void InfTowerDungeonResult::onWake() {
  GUIHelper::AddButtonHandler(Btn_Return, *this, &InfTowerDungeonResult::OnReturn);
}

void InfTowerDungeonResult::SetReward(int clearedStage, const Ref<RewardInfo>& reward) {
  // The two conditions are opposites for whole numbers, so one heading is visible at a time.
  SceneHelper::setActive(success, clearedStage > 0);
  SceneHelper::setActive(failed, clearedStage < 1);
  GUIHelper::setFormat(tmp_title, {clearedStage});
  // Null after a failed run, even if the caller passed a reward.
  ResultRewards::Show(clearedStage > 0 ? reward : nullptr, itemGrid, pointGrid, rtScrollRect);
}

void InfTowerDungeonResult::OnReturn() { FieldBattleSceneParam::GoBackToField(onReturnToField); }

}  // namespace Kelvo
