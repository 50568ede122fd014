/*
 * Gives sprites their texture and shape, and fetches those of an atlas on demand: both accessors
 * first raise an event with the tag of the atlas, and the reply fills in the sprite.
 */
#include "engine/assets/Sprite.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(SpriteShape)

Event<Text, AtlasReply>& onAtlasRequest() {
  static Event<Text, AtlasReply> event;
  return event;
}

// The shape reads the member texture_, as the parameter has been moved from. This needs texture_
// to be declared before shape_, and a texture that isn't null.
Sprite::Sprite(Ref<Texture> texture, float pivotX, float pivotY)
    : texture_(std::move(texture)),
      shape_{"", 0, 0, float(texture_->width()), float(texture_->height()), pivotX, pivotY} {}

const Ref<Texture>& Sprite::texture() {
  requestAtlas();
  return texture_;
}
const SpriteShape& Sprite::shape() {
  requestAtlas();
  return shape_;
}

void Sprite::requestAtlas() {
  if (texture_ || atlasRequested_ || onAtlasRequest().isEmpty()) return;
  // Set before the event, so that a listener that calls texture() doesn't cause a second request.
  atlasRequested_ = true;
  onAtlasRequest().raise(atlas_, AtlasReply([self = Ref(this)](Ref<SpriteAtlas> atlas) { self->bind(*atlas); }));
}

// Until now shape_ held only the name to look for. If it is missing, the sprite stays unchanged.
void Sprite::bind(const SpriteAtlas& atlas) {
  auto* shape = atlas.sprites.find([&](auto& one) { return one.name == shape_.name; });
  if (!shape) throw Error("Atlas " + atlas.tag.str() + " has no sprite " + shape_.name.str());
  texture_ = atlas.texture;
  shape_ = *shape;
}

}  // namespace engine
