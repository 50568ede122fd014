/*
 * Maps asset paths to full lower-case names, and offers asset fields to synchronizers.
 */
#include "engine/assets/Asset.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

std::string assetName(std::string_view path) {
  // Lowered first, so that "Assets/x" counts as prefixed too.
  auto name = lower(path);
  return name.starts_with("assets/") ? name : "assets/data/" + name;
}

void syncAsset(ISynchronizer& s, AssetField& field) { s.customValue("Asset", &field); }

}  // namespace engine
