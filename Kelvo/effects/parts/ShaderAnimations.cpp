/*
 * Animates shader values by curves, either straight from the game time or in a routine with a
 * number of loops. ShaderAnimation saves the shader of each material slot when it begins. Play()
 * restores these, then starts the routine, which puts in the animated shader and writes one
 * property per frame.
 */
#include "Kelvo/effects/parts/ShaderAnimations.h"

#include <cmath>

#include "engine/platform/Input.h"
#include "engine/view/Renderer.h"
#include "Kelvo/effects/looks/RendererEffect.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(RimAlphaPow, ShaderAnimation)

void RimAlphaPow::onFrame() {
  if (!mtl) return;
  // Position within a cycle: after 2.5 seconds, a speed of 0.5 gives 1.25 and thus 0.25.
  auto share = [](float speed) { return float(std::fmod(frameTime.game * speed, 1)); };
  mtl->set("_Rimpow", rimCv.at(share(dimSpeed)));
  mtl->set("_Colorpow", colorCv.at(share(colorSpeed)));
}

static List<Asset<Material>> materialsOf(const Node& node) {
  auto renderer = node.get<Renderer>();
  return renderer ? renderer->ownMaterials() : empty;
}

void ShaderAnimation::onBegin() {
  // Empty slots get an empty text, so that the indices of both lists match in Play().
  for (auto& material : materialsOf(node())) savedShaders_.add(material ? material->shader : Text());
}

void ShaderAnimation::onFrame() {
  // The loop counter rises from 0 and doesn't meet -1, so this repeats endlessly.
  if (input().key(Key::Space).wentDown) Play(-1);
}

void ShaderAnimation::Play(int loops) {
  auto materials = materialsOf(node());
  for (int i = 0; i < materials.size(); ++i)
    if (materials[i] && savedShaders_.has(i)) materials[i]->shader = savedShaders_[i];
  start(run(loops));
}

void ShaderAnimation::replaceShaders() {
  // Ends only this step: the animation goes on with the present shaders.
  if (animableShader.isEmpty()) return Logger::error("You need to place an animable shader in the script");
  for (auto& material : materialsOf(node()))
    if (material) material->shader = animableShader;
}

Routine ShaderAnimation::run(int loops) {
  for (int done = 0; done != loops; ++done) {
    float length = durationTime;
    if (length == 0) {
      Logger::warning("Animation duration cannot be 0");
      co_return;
    }
    replaceShaders();
    setProperty(curve.at(0));
    co_await nextFrame();
    // Game time is subtracted as a double, since a float would lose precision as it grows.
    for (double begun = frameTime.game; frameTime.game <= begun + length; co_await nextFrame())
      setProperty(curve.at(float(frameTime.game - begun) / length));
    // Frames seldom hit the end exactly, so the final value is set on its own and gets a frame to
    // be seen.
    setProperty(curve.at(1));
    co_await nextFrame();
  }
}

void ShaderAnimation::setProperty(float value) {
  for (auto& material : materialsOf(node())) {
    if (!material) continue;
    if (hasProperty(*material, animatedProperty))
      material->set(animatedProperty, value);
    else
      Logger::log(format("Material {0} doesn't have a property named {1}", material->name, animatedProperty));
  }
}

}  // namespace Kelvo
