/*
 * Plays timed effects on the materials of renderers and puts the former look back afterwards.
 * Play() and stop() edit the list of playing effects, Update() advances their clocks and drops
 * what has ended, and processTopPriorityEffect() then picks the one to show. It swaps materials
 * and mesh when that choice changes and writes the current values on each call. Animated values go
 * through change(), whose records let restoreLook() undo them. A group passes its calls on to one
 * target per renderer.
 */
#include "Kelvo/effects/looks/RendererEffectTarget.h"

#include <algorithm>

#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/effects/looks/RendererEffectManager.h"

namespace Kelvo {

using MaterialMode = RendererEffect::MaterialMode;

// --- starting and stopping

void RendererEffectTarget::Play(const Ref<RendererEffect>& eff, const Text& shaderKeyword) {
  // Must come before copiesFor(), which copies the keywords of the effect's material as they are
  // at that moment.
  ApplyShaderKeyword(*eff, shaderKeyword, true);
  for (auto& playing : playingList_) {
    if (playing->eff->name != eff->name) continue;
    // A restart also cancels a pending stop. The entry keeps its copies and its place in the list,
    // so it does not move ahead of effects with the same priority.
    playing->stop = false;
    playing->elapsed = 0;
    return;
  }
  auto playing = make<Playing>();
  playing->eff = eff;
  playing->copies = copiesFor(*eff);
  playingList_.push_back(playing);
  // Shows the effect at time 0 right away, without waiting for the next Update().
  processTopPriorityEffect();
}

void RendererEffectTarget::stop(const Text& name, const Text& shaderKeyword) {
  for (auto& playing : playingList_) {
    if (!name.isEmpty() && playing->eff->name != name) continue;
    playing->stop = true;
    ApplyShaderKeyword(*playing->eff, shaderKeyword, false);
  }
}

bool RendererEffectTarget::Update(float seconds) {
  // Time is added before the check, so an effect that reaches its end in this step is removed
  // without being drawn at its end value.
  std::erase_if(playingList_, [&](auto& playing) {
    playing->elapsed += seconds;
    bool isEnd = playing->stop || playing->eff->isDone(playing->elapsed);
    if (isEnd) releaseCopies(*playing);
    return isEnd;
  });
  // Has to follow the removal: copies that were just released may still be on the renderer until
  // restoreLook() takes them off.
  processTopPriorityEffect();
  return !playingList_.empty();
}

void RendererEffectTarget::Destroy() {
  // The list is emptied first, so the next call finds no effect to show and restores the look.
  for (auto& playing : std::exchange(playingList_, {})) releaseCopies(*playing);
  processTopPriorityEffect();
  if (!renderer_) return;
  for (auto& material : renderer_->ownMaterials())
    for (auto& keyword : keywords_)
      if (material) material->setKeyword(keyword, false);
}

// Sets the keyword in the effect's own material, if it has one, so that later copies have it, too.
void RendererEffectTarget::ApplyShaderKeyword(const RendererEffect& eff, const Text& keyword, bool state) {
  if (keyword.isEmpty() || !renderer_) return;
  if (auto& own = eff.materialInfo.targetMat) return own->setKeyword(keyword, state);
  if (state)
    keywords_.add(keyword);
  else
    keywords_.remove(keyword);
  for (auto& material : renderer_->ownMaterials())
    if (material) material->setKeyword(keyword, state);
}

// --- materials

List<Ref<Material>> RendererEffectTarget::copiesFor(const RendererEffect& eff) const {
  auto& [mode, targetMat, useOrgMainTexture] = eff.materialInfo;
  List<Ref<Material>> copies = empty;
  if (mode == MaterialMode::UnUse || !targetMat || !renderer_) return copies;
  // Makes one copy per own material, in the same order, so that write() can pair them by index.
  for (auto& own : renderer_->ownMaterials()) {
    auto pool = BattleResourcePool::Instance;
    auto& copy = copies.add(pool ? pool->getAvailableMaterialBySrc(targetMat) : targetMat->copy());
    // Keywords and values are overwritten because a copy from the pool may differ from what the
    // effect's material holds now.
    copy->keywords = targetMat->keywords;
    copy->values = targetMat->values;
    if (own && useOrgMainTexture) copy->set(Material::mainPicture, own->get<Material::Picture>(Material::mainPicture));
  }
  return copies;
}

void RendererEffectTarget::releaseCopies(Playing& ended) const {
  auto pool = BattleResourcePool::Instance;
  for (auto& copy : std::exchange(ended.copies, empty))
    if (pool) pool->releaseAvailableMaterialBySrc(ended.eff->materialInfo.targetMat, copy);
}

// On equal priority, >= lets the later entry win: with 0, 5, 5 the third is shown. Entries are
// compared by identity, and curPlayingEffect_ keeps an ended one alive until its look has been
// replaced.
void RendererEffectTarget::processTopPriorityEffect() {
  Ref<Playing> top;
  for (auto& playing : playingList_)
    if (!top || playing->eff->priority >= top->eff->priority) top = playing;
  if (top != curPlayingEffect_) {
    restoreLook();
    curPlayingEffect_ = top;
    if (top && renderer_) showLook(*top);
  }
  if (top && renderer_) write(*top);
}

// Change shows the copies alone, while Add puts them behind the renderer's own materials. With two
// own materials, Add gives four, and the mesh is swapped for one with each part twice so that
// every material has a part. Without copies, the own materials stay in view.
void RendererEffectTarget::showLook(const Playing& playing) {
  if (playing.copies.isEmpty()) return;
  auto& shown = renderer_->temporaryMaterials = empty;
  bool isAdded = playing.eff->materialInfo.materialMode == MaterialMode::Add;
  if (isAdded) shown = renderer_->ownMaterials();
  for (auto& copy : playing.copies) shown.add(copy);
  auto* solid = isAdded && playing.copies.size() > 1 ? dynamic_cast<MeshRenderer*>(renderer_.get()) : nullptr;
  if (!solid || !solid->mesh || !RendererEffectManager::Instance) return;
  ownMesh_ = solid->mesh;
  doubledMesh_ = RendererEffectManager::Instance->doubled(ownMesh_);
  solid->mesh = doubledMesh_;
}

void RendererEffectTarget::restoreLook() {
  for (auto& [material, name, before, shown] : std::exchange(changed_, {})) {
    auto* now = material->values.find(name);
    // A value that no longer equals the one last written belongs to other code and is left alone.
    if (!now || *now != shown) continue;
    if (before)
      *now = *before;
    else
      material->values.remove(name);
  }
  auto doubled = std::exchange(doubledMesh_, nullptr), own = std::exchange(ownMesh_, nullptr);
  if (!renderer_) return;
  renderer_->temporaryMaterials = nullptr;
  auto* solid = doubled ? dynamic_cast<MeshRenderer*>(renderer_.get()) : nullptr;
  // The mesh is put back only if the doubled one is still in place, so a mesh assigned during the
  // effect survives.
  if (solid && solid->mesh == doubled) solid->mesh = own;
}

// --- material values

void RendererEffectTarget::write(const Playing& playing) {
  // A hidden model remains hidden during an effect.
  auto alphaOf = [](const Ref<Material>& material) { return material ? material->get<float>("_Alpha", 1) : 1; };
  // Recomputed on every call, so hiding the model takes effect at the next Update(): 0.5 in the
  // effect's material times 0 in the model's own gives 0.
  for (int i = 0; i < playing.copies.size(); ++i)
    change(playing.copies[i], "_Alpha",
           alphaOf(playing.eff->materialInfo.targetMat) * alphaOf(renderer_->materials.get(i)));
  auto& materials = playing.copies.isEmpty() ? renderer_->ownMaterials() : renderer_->temporaryMaterials;
  playing.eff->eachValue(playing.elapsed, [&](auto& name, auto& value) {
    for (auto& material : materials)
      if (material && hasProperty(*material, name)) change(material, name, value);
  });
}

void RendererEffectTarget::change(const Ref<Material>& material, const Text& name, const Material::Value& value) {
  auto* now = material->values.find(name);
  auto before = now ? std::optional(*now) : std::nullopt;
  auto known = std::ranges::find_if(changed_, [&](auto& one) { return one.material == material && one.name == name; });
  if (known == changed_.end()) {
    changed_.push_back({material, name, before, value});
  } else {
    // If the model had 0.3, the effect wrote 0.1 and other code then set 0.7, this makes 0.7 the
    // value to restore.
    if (before != known->shown) known->before = before;  // set by other code in the meantime
    known->shown = value;
  }
  material->set(name, value);
}

// --- RendererEffectTargetGroup

RendererEffectTargetGroup::RendererEffectTargetGroup(const List<Live<Renderer>>& renderers) {
  for (auto& renderer : renderers)
    if (renderer) targets_.emplace_back(*renderer);
}

void RendererEffectTargetGroup::Play(const Ref<RendererEffect>& eff, const Text& shaderKeyword) {
  for (auto& target : targets_) target.Play(eff, shaderKeyword);
}

void RendererEffectTargetGroup::Stop(const Text& name, const Text& shaderKeyword) {
  for (auto& target : targets_) target.stop(name, shaderKeyword);
}

bool RendererEffectTargetGroup::Update(float seconds) {
  // Targets whose renderer is gone still hold copies, which Destroy() returns to the pool before
  // the target is erased.
  std::erase_if(targets_, [](auto& target) {
    bool isGone = !target.IsRendererValid();
    if (isGone) target.Destroy();
    return isGone;
  });
  bool plays = false;
  // Unlike ||, |= evaluates Update() for every target, so the others advance even after one has
  // returned true.
  for (auto& target : targets_) plays |= target.Update(seconds);
  return plays;
}

void RendererEffectTargetGroup::Destroy() {
  for (auto& target : std::exchange(targets_, {})) target.Destroy();
}

}  // namespace Kelvo
