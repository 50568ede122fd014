#include "Kelvo/ui/game/StoreDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/text/WithComma.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"

namespace Kelvo::StoreDescTool {

Text BuildName(const StoreData& entry) { return ReplaceNum(entry, LocalStringMgr::getString("storenames", entry.id)); }
Text BuildDesc(const StoreData& entry) { return LocalStringMgr::getString("storedescs", entry.id); }

Text ReplaceNum(const StoreData& entry, const Text& pattern) {
  const std::pair<std::string_view, int> places[] = {
      {"{num}", entry.category == StoreCategory::Point ? entry.pointCount : entry.count1},
      {"{pointcount}", entry.pointCount},
      {"{count1}", entry.count1},
      {"{count2}", entry.count2},
  };
  auto text = pattern.str();
  for (auto& [place, number] : places)
    for (size_t at; (at = text.find(place)) != text.npos;) text.replace(at, place.size(), WithComma::Convert(number));
  return text;
}

Text BuildPointName(RewardType type) { return LocalStringMgr::getString("pointnames", toText(type)); }
Text BuildPointText(RewardType type, int64_t value) {
  return LocalStringMgr::getFormat("pointtexts", toText(type), {value});
}
Text BuildGetPointText(RewardType type, int64_t value) {
  return LocalStringMgr::getFormat("getpointtexts", toText(type), {value});
}

}  // namespace Kelvo::StoreDescTool
