/*
 * Shows the picture of a killer grade, taken from a path that contains the grade's number, and
 * hides the whole node for the grade None.
 */
#include "Kelvo/ui/game/ChaoMarkWidget.h"

#include "engine/ui/Image.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ChaoMarkWidget)

void ChaoMarkWidget::plain(Node& node) {
  PlainParts::setFixedLayout(node, {20, 20});
  sprite = PlainParts::addPlate(node, "sprite", {1, 1, 1, 0});
  setNative = false;
}

// m_step keeps the last visible grade, so going from a grade to None and back just reactivates the
// node.
void ChaoMarkWidget::Set(ChaoticDefinition::ChaoGrade step) {
  node().setActive(step != ChaoticDefinition::ChaoGrade::None);
  if (step == ChaoticDefinition::ChaoGrade::None || step == m_step) return;
  m_step = step;
  TexturePath picture(format("Images/main_default/chao_grade_{0}.png", int(step)));
  if (GUIHelper::setSprite(sprite, picture) && setNative) sprite->setNativeSize();
}

void ChaoMarkWidget::setAlpha(float alpha) { GUIHelper::setAlpha(sprite, alpha); }

}  // namespace Kelvo
