#pragma once
#include "engine/assets/Texture.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

class SpriteAtlas;

// A part of a texture, in pixels from its upper left corner. The pivot is a share of the size from the lower left. The
// last four are borders, which keep their size in an image that is larger.
struct SpriteShape {
  Text name = "";
  float x = 0, y = 0, width = 0, height = 0;
  float pivotX = 0.5f, pivotY = 0.5f;
  float left = 0, bottom = 0, right = 0, top = 0;
  FIELDS(name, x, y, width, height, pivotX, pivotY, left, bottom, right, top)
};

// Each picture file is also a sprite. "x.sprite" is one that is cut from a texture or waits in an atlas:
//   {"texture": "assets/data/sheet.png", "shape": {"x": 8, "width": 8, "height": 8}}
//   {"atlas": "ui", "shape": {"name": "sword"}}
// A picture that went into an atlas leaves "sword.png.sprite" behind, which is found as "sword.png".
class Sprite : public Object {
 public:
  // The whole texture.
  explicit Sprite(Ref<Texture> texture, float pivotX = 0.5f, float pivotY = 0.5f);
  Sprite(Ref<Texture> texture, SpriteShape shape) : texture_(std::move(texture)), shape_(std::move(shape)) {}
  // Sprite that waits for its atlas.
  Sprite(Text atlas, Text name) : atlas_(std::move(atlas)) { shape_.name = std::move(name); }

  // None, and an empty shape, while the atlas isn't loaded; the first question that somebody hears asks for it.
  const Ref<Texture>& texture();
  const SpriteShape& shape();

 private:
  void askForAtlas();
  void bind(const SpriteAtlas& atlas);

  Ref<Texture> texture_;
  SpriteShape shape_;
  Text atlas_;
  bool asked_ = false;
};

// Many sprites on one texture, delivered apart from the sprites that name it by its tag. "ui.atlas":
//   {"tag": "ui", "texture": "assets/data/ui.png", "sprites": [{"name": "sword", "x": 8, "width": 8, "height": 8}]}
class SpriteAtlas : public Object {
 public:
  Text tag;
  Ref<Texture> texture;
  List<SpriteShape> sprites = empty;
};

// A sprite needs the atlas of this tag; who has it hands it to the reply, at once or later.
using AtlasReply = Callback<Ref<SpriteAtlas>>;
Event<Text, AtlasReply>& onAtlasRequest();

}  // namespace engine
