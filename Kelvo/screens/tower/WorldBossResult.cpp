/*
 * Shows the outcome of a world boss fight, with one part for victory, one for defeat, and the
 * rewards. `Set` fills the window and keeps the callback, which `OnReturn` passes on when the
 * player goes back to the field. Since `Close` refuses, the player leaves through the return
 * buttons.
 */
#include "Kelvo/screens/tower/WorldBossResult.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/screens/tower/ResultRewards.h"
#include "Kelvo/screens/tower/WorldBosses.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(WorldBossResult)

void WorldBossResult::plain(Node& node) {
  node.name += "Window";  // the name gives it the plain look of a window
  showCloseBtn = false;
  // Both outcomes share this image. It is added to the window itself and not to `success` or
  // `fail`, so it stays visible whichever of them is hidden.
  successBossImg = failBossImg = addPlain<Image>(node, "boss");
  successMessage = PlainParts::addHeadline(node, "WorldBossWindow", "success");
  success = successMessage->node();
  failMessage = PlainParts::addHeadline(node, "WorldBossWindow", "fail");
  fail = failMessage->node();
  rewardTitle = PlainParts::addLocalizedText(node, "dungeonresult", "rewards").node();
  rewardMailSentObj = PlainParts::addLocalizedText(node, "dungeonresult", "mailsent").node();
  auto rewards = ResultRewards::addPlain(node);
  rtScrollRect = rewards.view;
  itemRewardGrid = rewards.things;
  pointRewardGrid = rewards.points;
  Btn_ReturnSuccess = addPlain<Button>(node, "Btn_Return");
  skipPlainFields(node, {"Btn_ReturnFailed"});
}

void WorldBossResult::onWake() {
  for (auto& button : {Btn_ReturnSuccess, Btn_ReturnFailed})
    GUIHelper::AddButtonHandler(button, *this, &WorldBossResult::OnReturn);
}

void WorldBossResult::Set(bool victory, Ptr<const WorldBossData> field, bool rewardMailSent,
                          const Ref<RewardInfo>& reward, Callback<> onReturnToField) {
  onReturnToField_ = std::move(onReturnToField);
  if (SoundPlayer::Instance) SoundPlayer::Instance->StopBgmAndAmbient();
  // Messages left over from the fight would compete with the result, so they are closed first.
  // Either pointer may be null.
  for (auto& popUp : {MainUI::popups.die, MainUI::popups.dungeonDie})
    if (popUp) popUp->Close();
  if (MessageWindow::isMessageWindowActive()) MessageWindow::CloseWnd();

  SceneHelper::setActive(success, victory);
  SceneHelper::setActive(fail, !victory);
  // `field` must not be null. Only the picture and the message of the visible outcome are filled.
  WorldBosses::showPicture(*field, victory ? successBossImg : failBossImg);
  GUIHelper::setFormat(victory ? successMessage : failMessage, {WorldBosses::nameOf(*field)});
  // The title appears after a defeat as well, whereas the note about the mail depends on its flag.
  SceneHelper::setActive(rewardTitle, true);
  SceneHelper::setActive(rewardMailSentObj, rewardMailSent);
  ResultRewards::Show(reward, itemRewardGrid, pointRewardGrid, rtScrollRect);
}

void WorldBossResult::OnReturn() { FieldBattleSceneParam::GoBackToField(onReturnToField_); }

}  // namespace Kelvo
