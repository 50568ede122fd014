#include "Kelvo/screens/dungeons/NormalDungeonResult.h"

#include "engine/ui/Layout.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NormalDungeonResult)

void NormalDungeonResult::plain(Node& node) {
  node.name += "Window";  // with the look of one
  node.get<NormalDungeonResult>()->showCloseBtn = false;
}

void NormalDungeonResult::onWake() { GUIHelper::AddButtonHandler(Btn_Return, *this, &NormalDungeonResult::OnReturn); }

static void show(const Ref<RewardInfo>& reward, Live<GridLayout> grid, RewardWidget::GridOption what) {
  if (grid) RewardWidget::Set(reward, *grid, RewardWidget::RewardPointType::NoBg, what);
}

void NormalDungeonResult::SetCompleteReward(const Ref<RewardInfo>& reward) {
  show(reward, completeRewardGrid, RewardWidget::GridOption::All);
}
void NormalDungeonResult::SetReward(const Ref<RewardInfo>& accumulated) {
  show(accumulated, itemGrid, RewardWidget::GridOption::ItemOnly);
  show(accumulated, pointGrid, RewardWidget::GridOption::PointOnly);
}

void NormalDungeonResult::OnReturn() { FieldBattleSceneParam::GoBackToField(onReturnToField); }

}  // namespace Kelvo
