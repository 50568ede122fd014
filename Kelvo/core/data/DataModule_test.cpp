/*
 * Tests the loading and switching of data sets with files written to a temporary folder, which the
 * fixture registers as a source of tables. Files must be stored before a test asks whether the
 * module is initialized, as the module needs them to start.
 */
#include "Kelvo/core/data/DataModule.h"

#include "engine/platform/Files.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"

namespace Kelvo {
namespace {

struct DataModuleTest : KelvoTest {
  DataModuleTest() { FileSystemDataProvider::addAssetBundleFolder("customassetbundles/bintable", folder); }
  ~DataModuleTest() override {
    // Undoes the global state, so that the next test starts without tables or a chosen folder.
    files::remove(folder);
    Data::use(nullptr);
    FileSystemDataProvider::setOverrideDir("");
  }
  // Stores a data set without rows.
  void store(std::string_view name) {
    auto set = make<DataSet>();
    for (int i = 0; i < DataSet::size; ++i) set->tables[i] = DataSet::loaders()[i]->makeEmpty();
    // The hash equals the name, which lets a test tell by the hash which set is in use.
    set->hash = name;
    files::write(folder + "/tables_" + std::string(name) + ".bin", set->saveBinary(false));
  }
  // The process id keeps test processes that run at the same time out of each other's folder.
  const std::string folder = testing::TempDir() + "data_module" + std::to_string(getpid());
};

TEST_F(DataModuleTest, SwitchesDataSetsAndReadsEachOnce) {
  Text own = DataModule::defaultOverrideDir();
  store(own);
  store("global");
  EXPECT_TRUE(module<DataModule>().Initialized());
  auto* first = Data::current();
  EXPECT_TRUE(DataModule::LoadOverrideDir("global"));
  EXPECT_EQ(KelvoVersion::DataHash(), "global");
  // With the files gone, switching back can succeed only from the cache.
  files::remove(folder);
  EXPECT_TRUE(DataModule::LoadOverrideDir(own));
  EXPECT_EQ(Data::current(), first);
  EXPECT_EQ(KelvoVersion::DataHash(), own);
  EXPECT_EQ(FileSystemDataProvider::overrideDir(), own);

  EXPECT_FALSE(DataModule::LoadOverrideDir("missing"));
  EXPECT_EQ(Data::current(), first);
  EXPECT_EQ(DataModule::overrideDir(), own);
}

TEST_F(DataModuleTest, FailsToStartWithoutData) {
  EXPECT_FALSE(module<DataModule>().Initialized());
  EXPECT_TRUE(ModuleManager::HasError());
}

}  // namespace
}  // namespace Kelvo
