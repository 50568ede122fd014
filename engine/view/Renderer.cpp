/*
 * Computes the bounds of the renderers, gives them materials of their own, and records trails.
 * Bounds of skinned meshes, lines and trails are in world space, while a sprite only supplies
 * local bounds that the base class moves to the world. Skinned bounds and vertices use the same
 * path: from the mesh into the bind pose of a bone, then out through the node of that name.
 */
#include "engine/view/Renderer.h"

#include <algorithm>

#include "engine/view/Matrix.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Renderer, MeshRenderer, SkinnedMeshRenderer, SpriteRenderer, LineRenderer, TrailRenderer)

namespace {

template <class Points, class PosOf>
Bounds around(const Points& points, float width, const Node& node, PosOf posOf) {
  // Without points, the result is an empty box at the node.
  if (points.begin() == points.end()) return {node.worldPos(), {}};
  Bounds all{posOf(*points.begin()), Vector3::one * width};
  for (auto& point : points) all = all.with({posOf(point), Vector3::one * width});
  return all;
}

}  // namespace

const List<Asset<Material>>& Renderer::ownMaterials() {
  Live<Living> noOwner, self(*this);
  for (auto& material : materials) {
    // Keeps empty slots, and materials made at run time that have no owner or this one. Copies get
    // this owner, so later calls keep them.
    if (!material || (!material->fromFile && (material->owner == noOwner || material->owner == self))) continue;
    material = material->copy();
    material->owner = self;
  }
  return materials;
}

// The bounds follow the first bone, so that they also fit a unit that lies on the ground.
Bounds SkinnedMeshRenderer::bounds() const {
  auto root = rootBone ? rootBone : node().parent();
  bool follows = root && mesh && !mesh->skin.isEmpty() && !mesh->bones.isEmpty();
  // Without skin, bones or a matching node, the plain mesh bounds apply.
  auto bone = follows ? root->findBelow(mesh->bones.first().name) : nullptr;
  if (!bone) return MeshRenderer::bounds();
  auto& first = mesh->bones.first();
  // Leads from the mesh to the space of the bone. For an unrotated bone bound at height 1, a point
  // at 1.5 becomes 0.5; if the bone is now at 3, the point ends at 3.5.
  auto start = Transform::of(first.pos, Quaternion::Euler(first.rot), first.scale).inverse();
  return localBounds().moved([&](const Vector3& point) { return bone->toWorld(start * point); });
}

Vector3 SkinnedMeshRenderer::vertexPos(int vertex) const {
  auto root = rootBone ? rootBone : node().parent();
  auto skin = mesh->skin.get(vertex);
  Vector3 sum;
  for (auto [index, weight] : {std::pair(skin.bone0, skin.weight0),
                               {skin.bone1, skin.weight1},
                               {skin.bone2, skin.weight2},
                               {skin.bone3, skin.weight3}}) {
    if (weight == 0) continue;
    auto bone = mesh->bones.get(index);
    auto moving = root ? root->findBelow(bone.name) : nullptr;
    auto start = Transform::of(bone.pos, Quaternion::Euler(bone.rot), bone.scale).inverse();
    // A bone without a node contributes the unskinned position. The sum isn't divided by the
    // weights, so they must add up to 1: heights 2 and 4 with weights 0.75 and 0.25 give 2.5.
    sum += (moving ? moving->toWorld(start * mesh->vertices[vertex]) : MeshRenderer::vertexPos(vertex)) * weight;
  }
  return sum;
}

Bounds SpriteRenderer::localBounds() const {
  if (!sprite) return {};
  auto& shape = sprite->shape();
  Vector2 size = Vector2{shape.width, shape.height} / pixelsPerUnit;
  // The pivot lies at the node's origin: a sprite 200 pixels wide, at 100 per unit and with pivotX
  // 0, has its centre at x = 1.
  return {size * Vector2{0.5f - shape.pivotX, 0.5f - shape.pivotY}, size};
}

Bounds LineRenderer::bounds() const {
  // Uses the wider end for all points, so the box may be larger than the band.
  return around(points, std::max(startWidth, endWidth), node(),
                [&](const Vector3& point) { return inWorld ? point : node().toWorld(point); });
}

Bounds TrailRenderer::bounds() const {
  return around(points_, std::max(startWidth, endWidth), node(), [](const Point& point) { return point.pos; });
}

void TrailRenderer::onLateFrame() {
  while (!points_.empty() && frameTime.game - points_.front().time > seconds) points_.pop_front();
  // Checked after the removal, so that an existing trail still runs out.
  if (!emitting) return;
  Point here{node().worldPos(), frameTime.game};
  // The last point moves with the node until it is far enough from the previous one.
  if (points_.size() > 1 && Vector3::Distance(points_[points_.size() - 2].pos, points_.back().pos) < spacing)
    points_.back() = here;
  else
    points_.push_back(here);
}

}  // namespace engine
