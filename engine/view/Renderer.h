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

// Base class of everything drawn at its node. Renderers only hold the data; view/gl draws it.
class Renderer : public Component, public Listed<Renderer> {
 public:
  List<Asset<Material>> materials = empty;
  bool castsShadows = true, receivesShadows = true;
  bool lightProbes = true;  // tinted by the surrounding light
  Text sortingLayer = "Default";
  int order = 0;
  FIELDS(materials, castsShadows, receivesShadows, lightProbes, sortingLayer, order)

  // Returns materials that can be changed without affecting other renderers: those from files, and those owned by
  // another renderer, are first replaced by copies.
  const List<Asset<Material>>& ownMaterials();
  Ref<Material> ownMaterial() { return ownMaterials().get(0); }

  // Materials that an effect shows temporarily instead of `materials`; absent if there are none. Other code may
  // continue to change `materials` meanwhile.
  List<Asset<Material>> temporaryMaterials;
  const List<Asset<Material>>& shownMaterials() const {
    return temporaryMaterials.isAbsent() ? materials : temporaryMaterials;
  }
  bool hidesShadow = false;  // hides the shadow temporarily, without changing castsShadows

  virtual Bounds localBounds() const { return {}; }
  virtual Bounds bounds() const { return localBounds().inWorld(node()); }
};

class MeshRenderer : public Renderer {
 public:
  Asset<Mesh> mesh;
  FIELDS(base<Renderer>(this), mesh)
  Bounds localBounds() const override { return mesh ? mesh->bounds : Bounds(); }
  virtual Vector3 vertexPos(int vertex) const { return node().toWorld(mesh->vertices[vertex]); }  // world position
};

// Mesh that follows a skeleton: the nodes below `rootBone` with the names of the mesh's bones.
class SkinnedMeshRenderer : public MeshRenderer {
 public:
  Live<Node> rootBone;  // null for the parent of its node
  bool updatesUnseen = false;
  FIELDS(base<MeshRenderer>(this), rootBone, updatesUnseen)
  Bounds bounds() const override;
  Vector3 vertexPos(int vertex) const override;  // in the current pose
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
  bool inWorld = true;  // if false, the points are relative to the node
  float startWidth = 1, endWidth = 1;
  Gradient colours;
  FIELDS(base<Renderer>(this), points, inWorld, startWidth, endWidth, colours)
  Bounds bounds() const override;
};

// Trail behind a moving node, drawn as a band along its path.
class TrailRenderer : public Renderer {
 public:
  struct Point {
    Vector3 pos;
    double time;  // game time at which the node was there
  };
  float seconds = 5;                   // lifetime of a point
  float spacing = 0.1f;                // minimum distance between two points
  float startWidth = 1, endWidth = 1;  // at the node, and at the far end
  Gradient colours;
  bool emitting = true;
  FIELDS(base<Renderer>(this), seconds, spacing, startWidth, endWidth, colours, emitting)

  const std::deque<Point>& points() const { return points_; }  // oldest first; the last one is at the node
  void clear() { points_.clear(); }

  void onDisable() override { clear(); }
  void onLateFrame() override;
  Bounds bounds() const override;

 private:
  std::deque<Point> points_;
};

}  // namespace engine
