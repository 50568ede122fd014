#pragma once
#include "engine/assets/Sprite.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Brings the atlas of a sprite when the engine asks for it. A list in the archives tells where each one is.
class SpriteAtlasModule : public Module<SpriteAtlasModule> {
 public:
  struct TagInfo {
    Text tag, bundle, path;
  };
  TagInfo getAssetbundleNameAndPath(const Text& tag) const;  // empty texts for an unknown one
  Ref<SpriteAtlas> LoadAtlas(const Text& tag) const;
  void OnAtlasRequested(const Text& tag, const AtlasReply& callback);

  Routine Init() override;
  void Release() override;

 private:
  Dict<Text, TagInfo> tagInfos_ = empty;
  Dict<Text, Ref<SpriteAtlas>> atlasTable_ = empty;  // none for one that failed, which isn't tried again
};

}  // namespace Kelvo
