/*
 * Loads the effects from the built-in archive, plays them by name on groups of renderers and
 * advances these groups each frame. A group joins the update list when it is played and leaves it
 * when its Update returns false. `stop` only tells the group and doesn't touch the list.
 */
#include "Kelvo/effects/looks/RendererEffectManager.h"

#include "engine/play/Particles.h"
#include "Kelvo/effects/looks/RendererHelper.h"

namespace Kelvo {

Routine RendererEffectManager::Init() {
  auto& files = Archive::builtIn();
  for (auto& name : files.names()) {
    if (!name.view().starts_with("assets/data/RendererEffects/")) continue;
    if (auto effect = files.load<RendererEffect>(name)) effects_.add(effect);
  }
  co_return;
}

Ref<RendererEffect> RendererEffectManager::load(const Text& name) const {
  auto* found = effects_.find([&](auto& effect) { return effect->name == name; });
  return found ? *found : nullptr;
}

Ref<RendererEffectTargetGroup> RendererEffectManager::CreateGroup(Node& model) const {
  List<Live<Renderer>> renderers = empty;
  for (auto& renderer : model.getBelow<Renderer>(true))
    if (!renderer->node().get<Particles>()) renderers.add(renderer);
  return CreateGroup(renderers);
}

Ref<RendererEffectTargetGroup> RendererEffectManager::CreateGroup(const List<Live<Renderer>>& renderers) const {
  return make<RendererEffectTargetGroup>(renderers);
}

void RendererEffectManager::play(const Ref<RendererEffectTargetGroup>& group, const Text& name,
                                 const Text& shaderKeyword) {
  auto effect = load(name);
  // An unknown effect name is ignored, like a null group.
  if (!effect || !group) return;
  group->Play(effect, shaderKeyword);
  AddToUpdateList(group);
}

void RendererEffectManager::AddToUpdateList(const Ref<RendererEffectTargetGroup>& group) {
  // A group listed twice would be updated twice a frame, and its effects would run at double
  // speed.
  if (!updateList_.contains(group)) updateList_.add(group);
}

void RendererEffectManager::stop(const Ref<RendererEffectTargetGroup>& group, const Text& name,
                                 const Text& shaderKeyword) const {
  if (group) group->Stop(name, shaderKeyword);
}

void RendererEffectManager::onFrame() {
  updateList_.removeIf([](auto& group) { return !group->Update(frameTime.delta); });
}

void RendererEffectManager::setMaterialValue(Node& model, const Text& propName, float val) {
  RendererHelper::ApplyMaterials(model, [&](Material& material) {
    if (hasProperty(material, propName)) material.set(propName, val);
  });
}

Ref<Mesh> RendererEffectManager::doubled(const Ref<Mesh>& mesh) {
  auto& twin = doubled_.getOrAdd(mesh);
  if (!twin) {
    twin = make<Mesh>(*mesh);
    // The copied pointer belongs to the mesh with single parts, so the twin must not keep it.
    twin->gpuCopy = nullptr;
    // Parts a, b become a, b, a, b. This happens once per mesh; later calls return the stored
    // twin.
    twin->parts.addAll(List(mesh->parts));
  }
  return twin;
}

}  // namespace Kelvo
