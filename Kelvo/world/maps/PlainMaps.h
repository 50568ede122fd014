#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "Kelvo/Base.h"

// Marks and points of maps as long as nobody has drawn them.
namespace Kelvo {

class WorldMapPointWidget;

// Shows its sprite, or else an even shape in its middle. Its rectangle may be larger, for fingers.
class MarkShape : public Image {
 public:
  int corners = 24;
  float turn = 0;  // degrees clockwise; a corner points up at 0
  float size = 16;
  FIELDS(base<Image>(this), corners, turn, size)
  void draw(Pen& pen) override;
};

// Name on a ground of its own: it can be read over any picture.
class MarkName : public Label {
 public:
  FIELDS(base<Label>(this))
  void draw(Pen& pen) override;
};

// A square as large as fits, and beside or below it the room that is left. Alone it stands in the middle. The world,
// which lies under this page on one of its own, isn't square and takes all that the side leaves.
class MapPage : public LayoutControl {
 public:
  Live<Rect> map, side;
  FIELDS(map, side)
  void place(Axis axis) override;
  void onFrame() override;

 private:
  bool isOfWorld() const { return side && side->node().parent().get() != &node(); }
  bool hasSide_ = false;
};

// Puts a point for each open field onto the picture of the world.
class WorldPoints : public Component {
 public:
  Live<WorldMapPointWidget> sample;
  FIELDS(sample)
  void onWake() override;
};

}  // namespace Kelvo
