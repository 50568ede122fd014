/*
 * Carries component settings to shaders and cameras. Battle values go into the global material
 * values, glow colours into one renderer's own material. The graphics quality is checked each
 * frame and switches the bloom of one camera.
 */
#include "Kelvo/effects/looks/ShaderSettings.h"

#include "engine/view/Camera.h"
#include "engine/view/Renderer.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattleShaderSetting, MaterialSetting, IE_DepthBlur)

void BattleShaderSetting::Apply() const {
  auto& all = Material::globalValues();
  all.set("_AttenRate", AttenRate);
  all.set("_ColorMat0", ColorMat0);
  all.set("_FinalRate", FinalRate);
  all.set("_AttenRateMax", AttenRateMax);
  all.set("_AttenRateMin", AttenRateMin);
}

// At 0, black surfaces take on nothing of ColorMat0, so the other globals can stay as they are.
void BattleShaderSetting::onDisable() { Material::globalValues().set("_FinalRate", 0.f); }

void MaterialSetting::Apply() const {
  auto renderer = node().get<Renderer>();
  auto material = renderer ? renderer->ownMaterial() : nullptr;
  if (!material) return;
  material->set("_Out_Glow", Out_Glow);
  material->set("_In_Glow", In_Glow);
}

void BloomCtrlOption::onFrame() {
  constexpr int highest = 2;
  // While there is no option manager, this counts as lower quality and bloom stays off.
  show(OptionManager::Instance && OptionManager::options().grapicQuality.get() == highest);
}

void BloomCtrlOption::show(bool glows) {
  auto camera = MainUI::instance ? MainUI::instance->uiCamera : nullptr;
  if (!camera && BattleCamera::instance) camera = BattleCamera::instance->cam();
  if (camera) SceneHelper::GetOrAddComponent<Bloom>(camera->node()).setEnabled(glows);
}

}  // namespace Kelvo
