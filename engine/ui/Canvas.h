#pragma once
#include <memory>

#include "engine/assets/Asset.h"
#include "engine/scene/Listed.h"
#include "engine/ui/Rect.h"
#include "engine/view/Colour.h"

namespace engine {

class Canvas;
class Material;
class Pen;

// Base class of everything drawn on a canvas. Its area is the Rect of its node.
class Graphic : public Component {
 public:
  Colour colour;
  bool hitTarget = true;  // receives touches
  Asset<Material> material;
  FIELDS(colour, hitTarget, material)

  Rect& rect() const { return Rect::of(node()); }  // adds a Rect if the node has none
  Live<Canvas> canvas() const;                     // nearest canvas, on this node or an ancestor
  int depth() const;  // index in the drawing order of the root canvas; -1 if it isn't drawn
  // Returns whether a screen position is inside the graphic. Masks and CanvasGroups are checked by DrawList::isHit().
  virtual bool hit(const Vector2& screen, const Camera* camera) const;
  virtual void draw(Pen& pen);  // fills its rectangle with its colour

 private:
  friend class Canvas;
  mutable Live<Canvas> root_;  // root canvas that assigned depth_
  mutable int depth_ = -1;
  mutable int64_t version_ = -1;  // treeVersion() of that canvas at that time
};

ENUM(CanvasMode, Overlay, Camera, World);

// Draws the graphics of its subtree: parents before children, and children in their order.
//
// A root canvas fills the screen or the view of its camera; in World mode it keeps the transform of its node. A nested
// canvas is drawn at its position in the tree, unless it has its own sorting layer or order: then it is sorted by
// these, and masks of its ancestors don't clip it.
class Canvas : public Component, public Listed<Canvas> {
 public:
  static constexpr int frameOrder = -1'000'000;  // runs first, so that other components see its updated transform

  CanvasMode mode = CanvasMode::Overlay;
  Live<Camera> camera;  // null for an overlay
  float scale = 1;      // pixels per unit
  // Size in units that must fit on the screen, which determines `scale`; 0 ignores an axis. If both are equal, the
  // longer side of the screen shows at least 16/9 of that size, as on a phone: a tablet scales everything down.
  float designWidth = 0, designHeight = 0;
  Text sortingLayer = "Default";
  int order = 0;
  FIELDS(mode, camera, scale, designWidth, designHeight, sortingLayer, order)

  // Names of the sorting layers, also used by renderers. Later layers are drawn in front of earlier ones.
  static List<Text>& sortingLayers();
  static int layerOf(const Text& name);  // index of the layer; unknown names give the default layer

  Canvas& root() const;                    // topmost canvas above it, or itself
  Live<Camera> viewCamera();               // camera that shows it; null for an overlay
  std::vector<Graphic*> graphics() const;  // in drawing order, without those of nested canvases
  // Returns whether it is sorted in front of the other canvas. With equal layer and order, neither of them is.
  bool isOver(const Canvas& other) const;
  bool hasOwnSorting() const { return order != 0 || sortingLayer != "Default"; }
  const Canvas& sortingCanvas() const;  // canvas whose layer and order apply: itself or an ancestor

  void fit();  // updates the node to fill the screen; called each frame
  void onWake() override { fit(); }
  void onEnable() override;
  void onDisable() override;
  void onFrame() override { fit(); }

 private:
  friend class Graphic;
  struct SortKey {
    const Canvas* canvas;
    Text layer;
    int order;
  };
  void assignDepths();
  bool areDepthsValid() const;

  std::vector<Graphic*> graphics_;  // in drawing order, set by the root canvas
  int64_t depthVersion_ = -1;
  std::vector<SortKey> sortKeys_;              // root only: sorting values of all canvases at the last assignDepths()
  int64_t version_ = -1, canvasVersion_ = -1;  // root only: treeVersion() and canvasChanges at that time
};

// Controls the opacity and touch input of a whole subtree.
class CanvasGroup : public Component {
 public:
  float alpha = 1;
  bool input = true;          // if false, the subtree receives no touches
  bool ignoresAbove = false;  // ignores the groups of its ancestors
  FIELDS(alpha, input, ignoresAbove)
};

// Clips the graphics of its node and all descendants to the node's rectangle.
class Mask : public Component {};

}  // namespace engine
