#pragma once
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/view/Matrix.h"

namespace engine {

// Snapshot of the drawing order of a root canvas. Both rendering and hit testing use it, so that they always agree.
class DrawList {
 public:
  struct Item {
    Graphic* graphic;
    Canvas* canvas;       // canvas that the graphic belongs to
    Transform transform;  // world transform
    float alpha;          // combined opacity of its CanvasGroups, without the alpha of its colour
    int clip;             // index of its innermost mask in clips(); -1 if there is none
    bool input;           // false if a CanvasGroup blocks touches
  };
  struct Clip {
    Transform transform;
    Rect* rect;
    int above;  // index of the enclosing mask; -1 if there is none
  };
  // Part of the drawing order: a canvas with its own layer or order, including nested canvases without one.
  struct Part {
    int layer, order;
    std::vector<Item> items;
  };

  explicit DrawList(Canvas& root);
  const std::vector<Part>& parts() const { return parts_; }
  const std::vector<Clip>& clips() const { return clips_; }
  const std::vector<Canvas*>& canvases() const { return canvases_; }  // the root and all nested canvases
  // Removes everything behind an opaque graphic of an overlay that covers the screen. Returns false if there is none.
  bool removeCovered(const Vector2& screen);
  // Returns whether a touch at this position hits the item, ignoring items in front of it.
  bool isHit(const Item& item, const Vector2& screen, const Camera* camera) const;

 private:
  struct State;
  void collect(Node& node, State state);

  Canvas& root_;
  std::vector<Part> parts_;
  std::vector<Clip> clips_;
  std::vector<Canvas*> canvases_;
  std::vector<Graphic*> found_;  // graphics of the node being visited
};

}  // namespace engine
