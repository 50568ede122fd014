/*
 * Lights a row of stars for a grade and can fade in the newest one. The number of the grade is the
 * index of the last lit star, so grade 2 lights stars 0 to 2.
 */
#include "Kelvo/screens/characters/StarGradeWidget.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(StarGradeWidget)

void StarGradeWidget::Set(GradeType grade) {
  for (int i = 0; i < Star.size(); ++i) SceneHelper::setActive(Star[i], i <= int(grade));
}

// Returns an empty handle if the row has no star for that grade.
Handle StarGradeWidget::PlayUpgradeEffect(GradeType to) {
  return Star.has(int(to)) ? start(upgrade(Star[int(to)])) : nullptr;
}

Routine StarGradeWidget::upgrade(Live<Node> star) {
  constexpr float wait = 2, fade = 1;  // seconds
  SceneHelper::setActive(star, true);
  GUIHelper::setAlphaRecursive(star, 0);
  auto light = AssetLoader::Instance
                   ? AssetLoader::Instance->LoadGameObject(ResourcePath("Effect/Item_Upgrade_Loop"), false, true)
                   : nullptr;
  Live<Node> shown = light ? &copy(*light, star.get()) : nullptr;
  if (shown) shown->setPos({});
  co_await seconds(wait);
  // Alpha follows the elapsed time, so 0.25 seconds give 0.25. The loop ends before it reaches 1,
  // hence the final call after it.
  for (float elapsed = 0; elapsed < fade; elapsed += frameTime.delta) {
    GUIHelper::setAlphaRecursive(star, elapsed / fade);
    co_await nextFrame();
  }
  GUIHelper::setAlphaRecursive(star, 1);
  if (shown) destroy(*shown);
}

}  // namespace Kelvo
