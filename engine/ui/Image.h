#pragma once
#include "engine/assets/Asset.h"
#include "engine/assets/Sprite.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace engine {

// Direction in which an image is filled: from the left, from below, or clockwise from the top.
ENUM(FillKind, None, Horizontal, Vertical, Radial);

// Shows a sprite or a plain colour. The borders of a sprite keep their size, and the parts between them are stretched.
class Image : public Graphic, public LayoutElement {
 public:
  FillKind fillKind = FillKind::None;
  float fill = 1;  // visible fraction of the image
  // Only used without a sprite:
  Colour bare;      // multiplied by `colour`
  float round = 0;  // corner radius
  // Only used with a sprite: keeps its proportions, and centres it as large as possible instead of stretching it.
  bool keepsShape = false;
  FIELDS(base<Graphic>(this), named("sprite", sprite_), fillKind, fill, bare, round, keepsShape)

  const Ref<Sprite>& sprite() const { return sprite_; }
  void setSprite(Asset<Sprite> sprite);
  void setNativeSize();  // resizes the node to one unit per pixel of the sprite
  float preferredSize(Axis axis) override;
  void draw(Pen& pen) override;

 private:
  Box place() const;
  void drawWhole(Pen& pen) const;
  void drawBare(Pen& pen) const;
  Asset<Sprite> sprite_;
};

// Shows a texture unchanged, such as a video, the image of a camera, or the current frame of a sprite sheet.
class RawImage : public Graphic {
 public:
  Asset<Texture> texture;
  // Visible part of the texture, as fractions of its size from the lower left corner. It repeats beyond the edges.
  Box part{0, 0, 1, 1};
  FIELDS(base<Graphic>(this), texture, part)
  void draw(Pen& pen) override;
};

}  // namespace engine
