#pragma once
#include "engine/assets/Texture.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

class SpriteAtlas;

// A part of a texture, in pixels from its upper left corner. The pivot is a share of the size from the lower left.
struct SpriteShape {
  Text name = "";
  float x = 0, y = 0, width = 0, height = 0;
  float pivotX = 0.5f, pivotY = 0.5f;
  FIELDS(name, x, y, width, height, pivotX, pivotY)
};

class Sprite : public Object {
 public:
  // The whole texture.
  explicit Sprite(Ref<Texture> texture, float pivotX = 0.5f, float pivotY = 0.5f);
  Sprite(Ref<Texture> texture, SpriteShape shape) : texture_(std::move(texture)), shape_(std::move(shape)) {}
  // One that waits for its atlas.
  Sprite(Text atlas, Text name) : atlas_(std::move(atlas)) { shape_.name = std::move(name); }

  // None, and an empty shape, while the atlas isn't loaded; the first question asks for it.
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

// Many sprites on one texture. Archives deliver it apart from the sprites, which name it by its tag.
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
