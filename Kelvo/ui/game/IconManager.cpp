/*
 * Puts the icon that ItemDescTool picks for an item and race on an image, and tells the caller
 * whether that worked.
 */
#include "Kelvo/ui/game/IconManager.h"

#include "engine/ui/Image.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo::IconManager {

bool setIcon(Live<Image> image, const ItemData& item) { return setIcon(image, item, Session::raceType()); }

bool setIcon(Live<Image> image, const ItemData& item, const RaceType& race) {
  static Set<ItemType> reported = empty;
  auto paths = ItemDescTool::getIcon(item, race);
  // Returns before the log, as a missing image says nothing about the item's picture.
  if (!image) return false;
  if (!paths.first.isAbsent() && GUIHelper::setSprite(image, paths)) return true;
  if (reported.add(item.id)) Logger::log(format("{0} has no picture", item.id));
  return false;
}

}  // namespace Kelvo::IconManager
