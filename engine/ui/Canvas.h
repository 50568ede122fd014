#pragma once
#include "engine/ui/Rect.h"
#include "engine/view/Colour.h"

namespace engine {

class Canvas;
class Material;

// Something drawn on a canvas, as large as the rectangle of its node.
class Graphic : public Component {
 public:
  Colour colour;
  bool hitTarget = true;  // whether a finger finds it
  Ref<Material> material;

  Rect& rect() const;           // of its node
  Live<Canvas> canvas() const;  // the nearest above
  int depth() const;            // its place in the drawing order of its root canvas; -1 when it isn't drawn
  // Whether a finger there finds it: inside the rectangle, not cut off by a mask, in no group whose input is off.
  virtual bool hit(const Vector2& screen, const Camera* camera) const;
};

ENUM(CanvasMode, Overlay, Camera, World);

// Draws the graphics below it, a parent before its children and these in their order.
class Canvas : public Component {
 public:
  CanvasMode mode = CanvasMode::Overlay;
  Live<Camera> camera;  // none for an overlay
  float scale = 1;      // pixels for a unit
  Text sortingLayer = "Default";
  int order = 0;
  FIELDS(mode, camera, scale, sortingLayer, order)

  Canvas& root();                          // the uppermost one above it, or itself
  std::vector<Graphic*> graphics() const;  // in drawing order, without those of canvases below it
};

// Opacity and input of a whole subtree.
class CanvasGroup : public Component {
 public:
  float alpha = 1;
  bool input = true;          // false: no finger finds anything here
  bool ignoresAbove = false;  // groups further up don't count
  FIELDS(alpha, input, ignoresAbove)
};

}  // namespace engine
