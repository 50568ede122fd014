#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "Kelvo/Base.h"

// Marks and points for the plain templates of maps.
namespace Kelvo {

class WorldMapPointWidget;

// Draws its sprite, or a regular polygon in the centre if there is none. The rectangle may be larger, for easier
// touches.
class MapMarkShape : public Image {
 public:
  int corners = 24;
  float turn = 0;  // degrees clockwise; at 0 a corner points up
  float size = 16;
  FIELDS(base<Image>(this), corners, turn, size)
  void draw(Pen& pen) override;
};

// A label with its own background, which makes it readable on any image.
class MapMarkLabel : public Label {
 public:
  FIELDS(base<Label>(this))
  void draw(Pen& pen) override;
};

// Arranges a square map, as large as possible, with a side panel next to it or below it. Without the side panel, the
// map is centred. Also used for the world map behind this page, which isn't square and fills all the remaining space.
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

// Adds a point for each open field to the world map.
class WorldPoints : public Component {
 public:
  Live<WorldMapPointWidget> sample;
  FIELDS(sample)
  void onWake() override;
};

}  // namespace Kelvo
