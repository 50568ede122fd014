#pragma once
#include "engine/assets/Sprite.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Loads the atlas of a sprite when the engine requests it. A list in the archives contains the path of each atlas.
class SpriteAtlasModule : public Module<SpriteAtlasModule> {
 public:
  struct TagInfo {
    Text tag, bundle, path;
  };
  TagInfo getAssetbundleNameAndPath(const Text& tag) const;  // empty texts for an unknown tag
  Ref<SpriteAtlas> LoadAtlas(const Text& tag) const;
  void OnAtlasRequested(const Text& tag, const AtlasReply& callback);

  Routine Init() override;
  void Release() override;

 private:
  Dict<Text, TagInfo> tagInfos_ = empty;
  Dict<Text, Ref<SpriteAtlas>> atlasTable_ = empty;  // null if loading has failed, which isn't retried
};

}  // namespace Kelvo
