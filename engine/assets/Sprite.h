#pragma once
#include "engine/assets/Texture.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

class SpriteAtlas;

// Part of a texture, in pixels from its upper left corner. The pivot is a fraction of the size, from the lower left
// corner. left, bottom, right and top are borders, which keep their size when an image is stretched.
struct SpriteShape {
  Text name = "";
  float x = 0, y = 0, width = 0, height = 0;
  float pivotX = 0.5f, pivotY = 0.5f;
  float left = 0, bottom = 0, right = 0, top = 0;
  FIELDS(name, x, y, width, height, pivotX, pivotY, left, bottom, right, top)
};

// Each image file is also a sprite. A file "x.sprite" defines a sprite that is part of a texture or of an atlas:
//   {"texture": "assets/data/sheet.png", "shape": {"x": 8, "width": 8, "height": 8}}
//   {"atlas": "ui", "shape": {"name": "sword"}}
// An image that was moved into an atlas is replaced by "sword.png.sprite", which is found as "sword.png".
class Sprite : public Object {
 public:
  // Uses the whole texture.
  explicit Sprite(Ref<Texture> texture, float pivotX = 0.5f, float pivotY = 0.5f);
  Sprite(Ref<Texture> texture, SpriteShape shape) : texture_(std::move(texture)), shape_(std::move(shape)) {}
  // Uses a part of an atlas, which is requested when needed.
  Sprite(Text atlas, Text name) : atlas_(std::move(atlas)) { shape_.name = std::move(name); }

  // Return null and an empty shape until the atlas is loaded. The first call while there is a listener raises
  // onAtlasRequest().
  const Ref<Texture>& texture();
  const SpriteShape& shape();

 private:
  void requestAtlas();
  void bind(const SpriteAtlas& atlas);

  Ref<Texture> texture_;
  SpriteShape shape_;
  Text atlas_;
  bool atlasRequested_ = false;
};

// Many sprites on one texture, delivered separately from the sprites that refer to it by its tag. "ui.atlas":
//   {"tag": "ui", "texture": "assets/data/ui.png", "sprites": [{"name": "sword", "x": 8, "width": 8, "height": 8}]}
class SpriteAtlas : public Object {
 public:
  Text tag;
  Ref<Texture> texture;
  List<SpriteShape> sprites = empty;
};

// Raised when a sprite needs the atlas with this tag. A listener that has it passes it to the reply, now or later.
using AtlasReply = Callback<Ref<SpriteAtlas>>;
Event<Text, AtlasReply>& onAtlasRequest();

}  // namespace engine
