/*
 * Switches the highlighting of one unit on and off. SetFocus moves the target and its effect
 * spawner to the "focused" layer, turns on the second camera and the darkening node, and hides the
 * HUD; with false, it undoes this.
 */
#include "Kelvo/effects/parts/SkillEffectCamera.h"

#include "engine/view/Camera.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SkillEffectCamera)

int focusedLayer() {
  if (!layerNames().contains("focused")) layerNames().add("focused");
  return layerNamed("focused");
}

void setHighlighted(Combatant& unit, bool on) {
  int layer = on ? focusedLayer() : layerNamed("Default");
  setLayer(unit.node(), layer);
  auto body = unit.character();
  if (body && body->effectSpawner) body->effectSpawner->setLayer(layer);
}

void SkillEffectCamera::SetFocus(bool val) {
  if (focusedCamera) {
    // Both cameras need the same field of view, or the unit would change its size when the focused
    // camera draws it.
    if (auto own = node().get<Camera>()) focusedCamera->fieldOfView = own->fieldOfView;
    focusedCamera->node().setActive(val);
  }
  if (target) setHighlighted(*target, val);
  if (darken) {
    setLayer(*darken, layerNamed("Default"));
    darken->setActive(val);
  }
  if (MainUI::instance) MainUI::instance->setHUD(!val);
}

}  // namespace Kelvo
