#pragma once
#include <deque>

#include "engine/assets/Asset.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/Listed.h"
#include "engine/scene/Node.h"
#include "engine/view/Gradient.h"
#include "engine/view/Material.h"
#include "engine/view/Mesh.h"

namespace engine {

// Something drawn at its node. These classes only hold what there is to draw.
class Renderer : public Component, public Listed<Renderer> {
 public:
  List<Asset<Material>> materials = empty;
  bool castsShadows = true, receivesShadows = true;
  bool lightProbes = true;  // whether the light around it colours it
  Text sortingLayer = "Default";
  int order = 0;
  FIELDS(materials, castsShadows, receivesShadows, lightProbes, sortingLayer, order)

  // The same materials, after copies have taken the place of those from files and of another renderer's own: what is
  // changed in them changes here alone.
  const List<Asset<Material>>& ownMaterials();
  Ref<Material> ownMaterial() { return ownMaterials().get(0); }

  // What an effect shows instead for a while; absent for none. Others go on changing the renderer's own ones.
  List<Asset<Material>> disguise;
  const List<Asset<Material>>& shownMaterials() const { return disguise.isNone() ? materials : disguise; }

  virtual Bounds localBounds() const { return {}; }
  virtual Bounds bounds() const { return localBounds().inWorld(node()); }
};

class MeshRenderer : public Renderer {
 public:
  Asset<Mesh> mesh;
  FIELDS(base<Renderer>(this), mesh)
  Bounds localBounds() const override { return mesh ? mesh->bounds : Bounds(); }
};

// Its mesh follows the nodes of a skeleton: those below `rootBone` that bear the names of its bones.
class SkinnedMeshRenderer : public MeshRenderer {
 public:
  Live<Node> rootBone;  // none: the parent of its node
  bool updatesUnseen = false;
  FIELDS(base<MeshRenderer>(this), rootBone, updatesUnseen)
  Bounds bounds() const override;
};

class SpriteRenderer : public Renderer {
 public:
  Asset<Sprite> sprite;
  Colour colour;
  float pixelsPerUnit = 100;
  FIELDS(base<Renderer>(this), sprite, colour, pixelsPerUnit)
  Bounds localBounds() const override;
};

// A band that always faces the camera.
class LineRenderer : public Renderer {
 public:
  List<Vector3> points = empty;
  bool inWorld = true;  // false: the points are seen from the node
  float startWidth = 1, endWidth = 1;
  Gradient colours;
  FIELDS(base<Renderer>(this), points, inWorld, startWidth, endWidth, colours)
  Bounds bounds() const override;
};

// Trail behind a moving node: a band along the way that it has gone.
class TrailRenderer : public Renderer {
 public:
  struct Point {
    Vector3 pos;
    double time;  // game time at which the node was there
  };
  float seconds = 5;                   // that a point stays
  float spacing = 0.1f;                // between two points
  float startWidth = 1, endWidth = 1;  // at the node, and at the far end
  Gradient colours;
  bool emitting = true;
  FIELDS(base<Renderer>(this), seconds, spacing, startWidth, endWidth, colours, emitting)

  const std::deque<Point>& points() const { return points_; }  // the oldest first, the last one where the node is
  void clear() { points_.clear(); }

  void onDisable() override { clear(); }
  void onLateFrame() override;
  Bounds bounds() const override;

 private:
  std::deque<Point> points_;
};

}  // namespace engine
