#pragma once
#include "engine/view/Renderer.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct EquipInfo;
}

namespace Kelvo {

// Holder of the parts that a model wears.
class SkinnedMeshHolder : public Component {
 public:
  // The objects of one part.
  class MeshSet : public Object {
   public:
    List<Live<Node>> models = empty;
    Live<Node> model() const { return models.get(0); }
    void Add(Node& object) { models.add(object); }
    void show(bool on);
    void Destroy();
  };

  // Meshes that move with the model's own bones, or with those below the root bone that is named, in any case. `each`
  // gets their renderers.
  Ref<MeshSet> AddMesh(const Node& fbx, const Callback<Renderer&>& each = {}, const Text& rootBoneName = {});
  // A copy on each of the part's bones; one whose bone is missing stands alone in the world.
  Ref<MeshSet> Attach(const EquipInfo& part, const Node& res, const Callback<Renderer&>& each = {});
  void Remove(const Ref<MeshSet>& meshset);
  void ClearMesh();  // all that moves with the bones

  // Mirrored when the name begins with "!".
  struct Bone {
    Live<Node> bone;
    bool reverse = false;
  };
  Bone FindBone(const Text& bonename);

  // The first mesh of its last owner stays on a model, hidden, until the next one brings his.
  Ref<MeshSet> firstBody;

 private:
  Dict<Text, Live<Node>> cachedBones_ = empty;
};

// A mark on models; it does nothing.
class CombineMeshes : public Component {};

}  // namespace Kelvo
