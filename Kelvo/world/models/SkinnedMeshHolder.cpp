/*
 * Copies the nodes of worn parts onto a model and returns them as sets, which can later be hidden
 * or destroyed together. Skinned meshes go below the model's own node and are tied to a root bone,
 * while attached parts become children of the bones that FindBone looks up by name.
 */
#include "Kelvo/world/models/SkinnedMeshHolder.h"

#include "KelvoBattleLib/tables/items/EquipInfo.h"

namespace Kelvo {

void SkinnedMeshHolder::MeshSet::show(bool on) {
  for (auto& model : models)
    if (model) model->setActive(on);
}

void SkinnedMeshHolder::MeshSet::Destroy() {
  // The list is emptied first, so destroying a set twice does no harm. Nodes that are already gone
  // are skipped.
  for (auto& model : std::exchange(models, empty))
    if (model) destroyNow(*model);
}

Ref<SkinnedMeshHolder::MeshSet> SkinnedMeshHolder::AddMesh(const Node& fbx, const Callback<Renderer&>& each,
                                                           const Text& rootBoneName) {
  auto added = make<MeshSet>();
  auto& whole = copy(fbx, &node());
  whole.setActive(true);
  setLayer(whole, node().layer);
  auto root = rootBoneName.isEmpty() ? nullptr : node().findBelow(rootBoneName, true);
  auto meshes = whole.getBelow<SkinnedMeshRenderer>(true);
  for (auto& mesh : meshes) {
    if (root)
      mesh->rootBone = root;
    else if (!mesh->rootBone)
      mesh->rootBone = node();
    // A copy with one mesh or none stays whole. From two meshes on, each mesh node moves directly
    // below this node.
    if (meshes.size() < 2) continue;
    mesh->node().setParent(&node(), false);
    added->Add(mesh->node());
  }
  // The root of the copy may carry a mesh itself. It is then part of the set and must not be
  // destroyed with the emptied copy.
  if (meshes.size() < 2)
    added->Add(whole);
  else if (!added->models.contains(Live(whole)))
    destroyNow(whole);
  if (each)
    for (auto& mesh : meshes) each(*mesh);
  return added;
}

Ref<SkinnedMeshHolder::MeshSet> SkinnedMeshHolder::Attach(const EquipInfo& part, const Node& res,
                                                          const Callback<Renderer&>& each) {
  auto added = make<MeshSet>();
  for (auto& name : part.attachto) {
    auto [bone, reverse] = FindBone(name);
    auto& made = copy(res, bone.get());
    setLayer(made, node().layer);
    made.setPos(part.pos);
    made.setRot(Quaternion::Euler(part.rot));
    // For a name such as "!Hand", a scale of (1, 1, 1) becomes (1, 1, -1).
    made.setScale({part.scale.x, part.scale.y, reverse ? -part.scale.z : part.scale.z});
    for (auto* child : part.makeChildIdentity ? made.children() : std::vector<Node*>()) {
      child->setPos({});
      child->setRot({});
      child->setScale(Vector3::one);
    }
    added->Add(made);
    if (each)
      for (auto& renderer : made.getBelow<Renderer>(true)) each(*renderer);
  }
  return added;
}

void SkinnedMeshHolder::Remove(const Ref<MeshSet>& meshset) {
  if (meshset) meshset->Destroy();
}

void SkinnedMeshHolder::ClearMesh() {
  // Destroying a node takes those below it along, so a later entry may already be gone.
  for (auto& mesh : node().getBelow<SkinnedMeshRenderer>(true))
    if (mesh) destroyNow(mesh->node());
}

SkinnedMeshHolder::Bone SkinnedMeshHolder::FindBone(const Text& bonename) {
  std::string_view name = bonename;
  bool reverse = name.starts_with('!');
  // The key includes the "!", so both spellings have their own entry. An entry without a bone is
  // searched for again on the next call.
  auto& bone = cachedBones_.getOrAdd(bonename);
  if (reverse) name.remove_prefix(1);
  if (!bone) bone = node().childAt(name);  // a path such as "Bip01/Bip01 Spine"
  if (!bone) bone = node().findBelow(name);
  return {bone, reverse};
}

}  // namespace Kelvo
