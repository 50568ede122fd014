#pragma once
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/view/Matrix.h"

namespace engine {

// All that a root canvas shows in this moment, in drawing order. The screen is painted from it, and fingers look for
// their target in it, so that both agree.
class DrawList {
 public:
  struct Item {
    Graphic* graphic;
    Canvas* canvas;  // the nearest above it
    Place place;     // in the world
    float alpha;     // of the groups above it; its colour's own comes on top
    int clip;        // the mask that cuts it off; -1 for none
    bool input;      // whether the groups let a finger find it
  };
  struct Clip {
    Place place;
    Rect* rect;
    int above;  // the mask around this one
  };
  // Part of the drawing order: a canvas that sorts itself, with those in it that don't.
  struct Part {
    int layer, order;
    std::vector<Item> items;
  };

  explicit DrawList(Canvas& root);
  const std::vector<Part>& parts() const { return parts_; }
  const std::vector<Clip>& clips() const { return clips_; }
  const std::vector<Canvas*>& canvases() const { return canvases_; }  // the root, and those that draw below it
  // Whether a finger there finds it, unless something else is above.
  bool isHit(const Item& item, const Vector2& screen, const Camera* camera) const;

 private:
  struct State;
  void collect(Node& node, State state);

  Canvas& root_;
  std::vector<Part> parts_;
  std::vector<Clip> clips_;
  std::vector<Canvas*> canvases_;
  std::vector<Graphic*> found_;  // at the node at hand
};

}  // namespace engine
