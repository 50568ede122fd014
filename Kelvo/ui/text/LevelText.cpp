/*
 * Formats a level with the localized pattern, or with a fixed English one if the texts have no
 * such entry.
 */
#include "Kelvo/ui/text/LevelText.h"

#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

std::string levelText(int level) {
  static const Text category = "skilletc", key = "level";
  if (!LocalStringMgr::hasString(category, key)) return format("Lv.{0}", level);
  return LocalStringMgr::getFormat(category, key, {level}).str();
}

}  // namespace Kelvo
