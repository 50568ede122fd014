#pragma once
#include "engine/view/Renderer.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct EquipInfo;
}

namespace Kelvo {

// Holds the parts that a model wears.
class SkinnedMeshHolder : public Component {
 public:
  // The nodes of one part.
  class MeshSet : public Object {
   public:
    List<Live<Node>> models = empty;
    Live<Node> model() const { return models.get(0); }
    void Add(Node& object) { models.add(object); }
    void show(bool on);
    void Destroy();
  };

  // Adds meshes that move with the model's own bones, or with those below the bone rootBoneName, ignoring case. Calls
  // `each` with their renderers.
  Ref<MeshSet> AddMesh(const Node& fbx, const Callback<Renderer&>& each = {}, const Text& rootBoneName = {});
  // Adds a copy to each of the part's bones. If a bone is missing, its copy has no parent.
  Ref<MeshSet> Attach(const EquipInfo& part, const Node& res, const Callback<Renderer&>& each = {});
  void Remove(const Ref<MeshSet>& meshset);
  void ClearMesh();  // removes all skinned meshes

  // A bone found by name. `reverse` is true if the name begins with "!", which mirrors the part.
  struct Bone {
    Live<Node> bone;
    bool reverse = false;
  };
  Bone FindBone(const Text& bonename);

  // The first mesh of the last owner. It stays on the model, hidden, until the next owner adds one.
  Ref<MeshSet> firstBody;

 private:
  Dict<Text, Live<Node>> cachedBones_ = empty;
};

// Marks models, and has no other function.
class CombineMeshes : public Component {};

}  // namespace Kelvo
