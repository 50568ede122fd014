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

// Base of all that is drawn on a canvas, as large as the rectangle of its node.
class Graphic : public Component {
 public:
  Colour colour;
  bool hitTarget = true;  // whether a finger finds it
  Asset<Material> material;
  FIELDS(colour, hitTarget, material)

  Rect& rect() const { return Rect::of(node()); }  // of its node
  Live<Canvas> canvas() const;                     // the nearest above
  int depth() const;  // its place in the drawing order of its root canvas; -1 when it isn't drawn
  // Whether it is there; masks and groups, which DrawList knows, may still keep fingers away.
  virtual bool hit(const Vector2& screen, const Camera* camera) const;
  virtual void draw(Pen& pen);  // its rectangle in its colour

 private:
  friend class Canvas;
  mutable Live<Canvas> root_;  // that gave it its depth
  mutable int depth_ = -1;
  mutable int64_t version_ = -1;  // of its tree, by then
};

ENUM(CanvasMode, Overlay, Camera, World);

// Draws the graphics below it, a parent before its children and these in their order.
//
// The uppermost one fills the screen, or what its camera sees; in the mode World it lies where its node is. One below
// draws at its place there, unless it has a layer or an order of its own: then it is sorted among the others by these,
// and masks above don't cut it off.
class Canvas : public Component, public Listed<Canvas> {
 public:
  static constexpr int frameOrder = -1'000'000;  // who looks at it finds it in its place

  CanvasMode mode = CanvasMode::Overlay;
  Live<Camera> camera;  // none for an overlay
  float scale = 1;      // pixels for a unit
  // The units that have to fit on the screen, which decide `scale`; 0 for an axis that doesn't. Where both are the
  // same, the longer side has room for 16/9 of them, as on a phone: a tablet shows all of it smaller.
  float designWidth = 0, designHeight = 0;
  Text sortingLayer = "Default";
  int order = 0;
  FIELDS(mode, camera, scale, designWidth, designHeight, sortingLayer, order)

  // The names of the sorting layers, for renderers as well; the later ones are drawn over the earlier.
  static List<Text>& sortingLayers();
  static int layerOf(const Text& name);  // its place among them; an unknown one is the default

  Canvas& root() const;                    // the uppermost one above it, or itself
  Live<Camera> eye();                      // through which a finger sees it; none for an overlay
  std::vector<Graphic*> graphics() const;  // in drawing order, without those of canvases below it
  // Whether it is drawn over the other. Of two alike, neither is.
  bool isOver(const Canvas& other) const;
  bool sortsItself() const { return order != 0 || sortingLayer != "Default"; }
  const Canvas& sorter() const;  // by whose layer and order it is drawn: its own, or those of one above

  void fit();  // brings the node to the screen, as each frame does
  void onWake() override { fit(); }
  void onEnable() override;
  void onDisable() override;
  void onFrame() override { fit(); }

 private:
  friend class Graphic;
  struct Place {
    const Canvas* canvas;
    Text layer;
    int order;
  };
  void number();
  bool isNumbered() const;

  std::vector<Graphic*> graphics_;  // as its root has numbered them
  int64_t numbering_ = -1;
  std::vector<Place> places_;             // of a root: those of all canvases that it numbered
  int64_t version_ = -1, canvases_ = -1;  // of a root: what it looked at
};

// Opacity and input of a whole subtree.
class CanvasGroup : public Component {
 public:
  float alpha = 1;
  bool input = true;          // false: no finger finds anything here
  bool ignoresAbove = false;  // groups further up don't count
  FIELDS(alpha, input, ignoresAbove)
};

// Cuts off what is below it at the rectangle of its node.
class Mask : public Component {};

}  // namespace engine
