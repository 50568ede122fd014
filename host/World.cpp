/*
 * Registers three asset folders under absolute paths, installs the shield settings and then the
 * design tables that other code reads through Data.
 */
#include "host/World.h"

#include <filesystem>

#include "host/Base.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"

namespace host {

void loadWorld(const std::string& folder, const std::string& shields) {
  for (std::string part : {"bintable", "collisiondata", "precomputemap"})
    FileSystemDataProvider::addAssetBundleFolder("customassetbundles/" + part,
                                                 std::filesystem::absolute(folder + '/' + part).string());
  Data::setShield(loadShieldSettings(shields));
  auto path = folder + "/bintable/tables_internal.bin";
  auto set = DataSet::loadBinary(FileSystemDataProvider::loadFile(path), path, false);
  // Throws before Data::use(), so tables that are already in use stay in place when the new ones
  // fail to load.
  if (!set) throw Error("the design data can't be read: " + path);
  Data::use(set);
}

}  // namespace host
