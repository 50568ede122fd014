#pragma once
#include "engine/assets/Asset.h"
#include "engine/assets/Sprite.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace engine {

// Direction in which an image is filled: from the left, from below, or clockwise from the top.
ENUM(FillKind, None, Horizontal, Vertical, Radial);

// Shows a sprite, or without one its colour. The borders of a sprite keep their size, and what is between them is
// stretched.
class Image : public Graphic, public LayoutElement {
 public:
  FillKind fillKind = FillKind::None;
  float fill = 1;  // the share of it that is seen
  // Without a sprite:
  Colour bare;      // comes over its colour
  float round = 0;  // the radius of its corners
  // With one: it isn't stretched, but stands in the middle, as large as there is room.
  bool keepsShape = false;
  FIELDS(base<Graphic>(this), named("sprite", sprite_), fillKind, fill, bare, round, keepsShape)

  const Ref<Sprite>& sprite() const { return sprite_; }
  void setSprite(Asset<Sprite> sprite);
  void setNativeSize();  // a unit for each pixel of the sprite
  float preferredSize(Axis axis) override;
  void draw(Pen& pen) override;

 private:
  Box place() const;
  void drawWhole(Pen& pen) const;
  void drawBare(Pen& pen) const;
  Asset<Sprite> sprite_;
};

// Shows a texture as it is: a film, what a camera draws, a sheet whose pictures take turns.
class RawImage : public Graphic {
 public:
  Asset<Texture> texture;
  // Part of the texture that is seen, in shares of its size from the lower left corner; beyond its edges it repeats.
  Box part{0, 0, 1, 1};
  FIELDS(base<Graphic>(this), texture, part)
  void draw(Pen& pen) override;
};

}  // namespace engine
