/*
 * Answers the engine's requests for sprite atlases by their tags. Init registers the handler and
 * reads a list that maps each tag to an archive and a path; a request then looks up the tag, loads
 * the atlas on first use and keeps the result. Release removes the handler again.
 */
#include "Kelvo/assets/SpriteAtlasModule.h"

#include "engine/ui/TextSprites.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/base/Split.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Routine SpriteAtlasModule::Init() {
  onAtlasRequest().add(*this, &SpriteAtlasModule::OnAtlasRequested);
  textSprites = ResourceLoadHelper::LoadAsset<SpriteAtlas>(ResourcePath("ui/texts.atlas"));
  std::string list;
  try {
    list = FileSystemDataProvider::loadCSV("customassetbundles/etclist", "spriteatlaslist.txt");
  } catch (const Error& failure) {
    // Without the list the module still starts, but knows no tags.
    Logger::error("The list of sprite atlases can't be read: " + failure.message());
  }
  for (auto line : split(list, "\n")) {
    List<Text> fields = empty;
    for (auto field : split(line, ",")) fields.add(trim(field));
    // Fields are trimmed, so "ui , atlases, x.atlas" is stored under "ui". Blank lines and lines
    // with more or fewer than three fields are skipped.
    if (fields.size() == 3) tagInfos_.set(fields[0], {fields[0], fields[1], fields[2]});
  }
  co_return;
}

void SpriteAtlasModule::Release() { onAtlasRequest().remove(*this, &SpriteAtlasModule::OnAtlasRequested); }

SpriteAtlasModule::TagInfo SpriteAtlasModule::getAssetbundleNameAndPath(const Text& tag) const {
  return tagInfos_.get(tag, {tag, "", ""});
}

Ref<SpriteAtlas> SpriteAtlasModule::LoadAtlas(const Text& tag) const {
  auto info = getAssetbundleNameAndPath(tag);
  auto archives = ResourceLoadHelper::bundleMgr();
  // Gives null before the archives are available.
  return archives ? archives->LoadAsset<SpriteAtlas>(info.bundle, info.path, true) : nullptr;
}

void SpriteAtlasModule::OnAtlasRequested(const Text& tag, const AtlasReply& callback) {
  Logger::log("[OnAtlasRequested] " + tag.str());
  if (tag.isEmpty()) return Logger::error("[OnAtlasRequested]tag is null");
  // Checks for the key and not for the atlas, so that a stored null counts as answered.
  if (!atlasTable_.has(tag)) {
    Logger::log("[OnAtlasRequested]Atlas is loaded: " + tag.str());
    atlasTable_.set(tag, LoadAtlas(tag));
  }
  // The callback runs only with an atlas; a failure is just logged, on every request for that tag.
  if (auto atlas = atlasTable_[tag])
    callback(atlas);
  else
    Logger::error("[OnAtlasRequested]Atlas load failed: " + tag.str());
}

}  // namespace Kelvo
