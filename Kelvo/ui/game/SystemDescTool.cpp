/*
 * Looks up the texts for servers and addresses; the category of an address list depends on the
 * nation.
 */
#include "Kelvo/ui/game/SystemDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/KelvoBuildSetting.h"

namespace Kelvo::SystemDescTool {

// A build stage may have its own server names.
static const Text& serverNames() {
  static Text category;
  // Chosen at the first call and then kept. The key "1" serves as the probe for whether the build
  // stage has its own names.
  if (category.isEmpty()) {
    category = "servernames_" + lower(toText(KelvoBuildSetting::currentSetting().buildStage));
    if (!LocalStringMgr::hasString(category, "1")) category = "servernames";
  }
  return category;
}

Text BuildServerName(int serverIdx) {
  auto name = LocalStringMgr::getString(serverNames(), std::to_string(serverIdx), true);
  return name.isEmpty() ? LocalStringMgr::getString(serverNames(), "selectserver") : name;
}

Text BuildServerStatus(uint8_t status) { return LocalStringMgr::getString("serverstatus", std::to_string(status)); }

List<std::pair<Text, Text>> GetAddressList(Nationality nationality) {
  auto list = LocalStringMgr::getStrings("addresses_" + lower(toText(nationality)));
  // Callers get an empty list, never an absent one, for a nation without addresses.
  return list.isAbsent() ? empty : list;
}

Text GetAddress(const Text& nation, const Text& addrKey) {
  return LocalStringMgr::getString("addresses_" + nation.str(), addrKey);
}

}  // namespace Kelvo::SystemDescTool
