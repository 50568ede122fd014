#include "Kelvo/battle/scene/BattleStage.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattleStage)

Live<BattleSceneParam> BattleStage::sceneParam() const { return {}; }
float BattleStage::worldAngle() const { return 0; }
PosRot BattleStage::getCenterPos() const { return {}; }
Vector3 BattleStage::convertToScreenPos(int, int) const { return {}; }
GridPos BattleStage::convertToGridPos(const Vector3&) const { return {}; }
Live<FieldSettingArea> BattleStage::findArea(int) const { return {}; }
void BattleStage::startStage() {}
void BattleStage::startExplore() {}

}  // namespace Kelvo
