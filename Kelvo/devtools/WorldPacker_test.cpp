/*
 * Runs packWorld on a private copy of the world in `data`, so that a test can spoil a text without
 * touching the originals. SetUp points the table bundle at that copy before a test compiles the
 * tables and hands the result to the packer. One test packs twice and compares the archive lists;
 * the other breaks one field text at a time and expects one logged line for it.
 */
#include "Kelvo/devtools/WorldPacker.h"

#include <gtest/gtest.h>

#include "engine/assets/Archive.h"
#include "engine/assets/Manifest.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/TableCompiler.h"
#include "TovakCoreLib/log/LogLines.h"

namespace Kelvo {
namespace {

namespace fs = std::filesystem;

// The small world in a folder where it may be spoilt.
struct WorldPackerTest : testing::Test {
  void SetUp() override {
    // The process id keeps test processes that run side by side out of each other's folder.
    folder = fs::temp_directory_path() / ("world" + std::to_string(getpid()));
    fs::remove_all(folder);
    fs::create_directories(folder);
    fs::copy("data", folder / "data", fs::copy_options::recursive);
    // Must be taken before the copy is added below, since TearDown puts this state back for later
    // tests.
    former = Data::providers();
    FileSystemDataProvider::addAssetBundleFolder(tableBundle, tables().string());
    Data::setShield(loadShieldSettings("data/shields.json"));
    sealFieldsOnTheWay();
  }
  void TearDown() override {
    Data::use(nullptr);
    Data::setShield(nullptr);
    Data::setProviders(former);
    fs::remove_all(folder);
  }
  fs::path tables() const { return folder / "data/table"; }
  std::string read(const fs::path& file) const {
    auto bytes = FileSystemDataProvider::loadFile((folder / file).string());
    return {bytes.begin(), bytes.end()};
  }
  // Changes only the first match, so `from` has to be distinctive enough to hit the intended
  // place.
  void replace(const fs::path& file, std::string_view from, std::string_view to) {
    auto text = read(file);
    auto at = text.find(from);
    ASSERT_NE(at, text.npos);
    text.replace(at, from.size(), to);
    writeFile(folder / file, {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
  }

  fs::path folder;
  DataProviders former;
  LogLines log;
};

TEST_F(WorldPackerTest, PacksTheSameArchivesEachTime) {
  auto bytes = compileTables();
  ASSERT_FALSE(bytes.empty());
  packWorld(tables(), bytes, folder / "out");
  auto list = read("out/archives/Android");
  auto scene = Archive::open((folder / "out/archives/map/loadingscene").string());
  EXPECT_EQ(scene->name(), "map/loadingscene");
  EXPECT_EQ(scene->scenes().size(), 1);
  scene->unload();
  packWorld(tables(), bytes, folder / "out");
  EXPECT_EQ(read("out/archives/Android"), list);
}

TEST_F(WorldPackerTest, TellsWhereAFieldIsWrong) {
  const struct {
    const char *file, *from, *to, *fault;
  } cases[] = {
      {"camp.json", "\"Innkeeper\"", "\"Nobody\"", "there is no such race"},
      {"forest.json", "\"ridge\"", "\"nowhere\"", "there is no such field"},
      {"forest.json", "\"z\": 26", "\"z\": 29", "forest_ridge stands where nobody can walk"},
  };
  for (auto& [file, from, to, fault] : cases) {
    SCOPED_TRACE(fault);
    auto path = fs::path("data/table/FieldDatas") / file;
    replace(path, from, to);
    auto bytes = compileTables();
    ASSERT_FALSE(bytes.empty());
    // Drops what compiling has logged, so that the count below covers packWorld alone.
    log.take();
    EXPECT_THROW(packWorld(tables(), bytes, folder / "out"), Error);
    auto lines = log.take();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_TRUE(lines[0].find(std::string(file) + ":") != std::string::npos && lines[0].ends_with(fault)) << lines[0];
    // Each case needs an otherwise faultless world: forest.json is spoilt twice, and "nowhere"
    // left in it would add a second fault to the last case.
    replace(path, to, from);
  }
}

}  // namespace
}  // namespace Kelvo
