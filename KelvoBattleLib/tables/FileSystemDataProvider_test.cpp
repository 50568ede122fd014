/*
 * Checks how the provider resolves, lists and decodes files, using small files in a temporary
 * folder. Each test registers the same bundle, and most create files with put and read them back
 * with load. The provider's settings are static, so the override and base folders must be reset
 * afterwards or they would affect the next test.
 */
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using Provider = FileSystemDataProvider;
using testing::ElementsAre;

struct FileSystemData : testing::Test {
  // The process id keeps parallel runs from sharing a folder.
  std::string root = std::filesystem::path(testing::TempDir()) / ("bundles" + std::to_string(getpid()));
  std::string folder = root + "/Table";

  void SetUp() override { Provider::addAssetBundleFolder("custom/table", folder); }
  void TearDown() override {
    Provider::setOverrideDir({});
    std::filesystem::remove_all(root);
  }
  void put(std::string_view path, std::string_view text) {
    auto file = std::filesystem::path(root) / path;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << text;
  }
  std::string load(std::string_view path) { return Provider::loadCSV("custom/table", path); }
};

TEST_F(FileSystemData, PrefersTheOverrideFolderAndFindsLowerCaseNames) {
  put("Table/Item.csv", "plain");
  put("Table/sub/pet.csv", "pet");
  // Stored in lower case only, so loading Skill.csv must find the override by its lower-case name
  // and prefer it to the plain file.
  put("Table/qa/skill.csv", "skill of qa");
  put("Table/Skill.csv", "skill");
  EXPECT_EQ(load("Item.csv"), "plain");
  EXPECT_EQ(load("sub\\Pet.csv"), "pet");
  EXPECT_EQ(load(lower(folder) + "/Item.csv"), "plain");  // the folder isn't added twice, whatever its case
  Provider::setOverrideDir("qa");
  EXPECT_EQ(load("Skill.csv"), "skill of qa");
  put("Table/qa/Item.csv", "item of qa");
  EXPECT_EQ(load("Item.csv"), "item of qa");

  LogLines log;
  EXPECT_TRUE(Provider::loadBinary("custom/table", "No.bin").empty());
  // The log names the lower-case path, since that was the last one tried.
  EXPECT_EQ(log.take(), std::vector{"E file not found " + folder + "/no.bin"});
  EXPECT_THROW(load("No.csv"), Error);
  EXPECT_THROW(load("Item"), Error);
}

TEST_F(FileSystemData, RejectsPathsOutsideTheBundle) {
  // These files exist, so the errors below come from the path check. Tables begins with the same
  // letters as Table and shows that whole folder names are compared.
  put("secret.csv", "secret");
  put("Tables/secret.csv", "secret");
  put("Table/in.csv", "in");
  for (auto path : {std::string("../secret.csv"), root + "/secret.csv", folder + "/../secret.csv",
                    folder + "s/secret.csv", std::string("a\\..\\..\\secret.csv")}) {
    EXPECT_THROW(load(path), Error) << path;
    EXPECT_THROW(Provider::loadBinary("custom/table", path), Error) << path;
  }
  EXPECT_THROW(Provider::listFiles("custom/table", ".."), Error);
  // The dots are resolved in the text alone, so the folder a needn't exist.
  EXPECT_EQ(load("a/../in.csv"), "in");
  auto bytes = Provider::loadFile(root + "/secret.csv");
  EXPECT_EQ(std::string(bytes.begin(), bytes.end()), "secret");
}

TEST_F(FileSystemData, DetectsTheEncodingByTheByteOrderMark) {
  using namespace std::string_view_literals;
  put("Table/8.csv", "\xef\xbb\xbf\xc3\xa9");
  // The units are e9, then the surrogates d83d and de00. The sv suffix keeps the zero bytes of the
  // literal.
  put("Table/16.csv", "\xff\xfe\xe9\0\x3d\xd8\0\xde"sv);
  put("Table/16b.csv", "\xfe\xff\0\xe9"sv);
  // After the mark, the bytes 00 f6 01 00 are 0x1f600 in little-endian order.
  put("Table/32.csv", "\xff\xfe\0\0\0\xf6\x01\0"sv);
  EXPECT_EQ(load("8.csv"), "é");
  EXPECT_EQ(load("16.csv"), "é😀");
  EXPECT_EQ(load("16b.csv"), "é");
  EXPECT_EQ(load("32.csv"), "😀");
}

TEST_F(FileSystemData, ListsPathsThatCanBeLoaded) {
  put("Table/f/a.CSV", "a");
  put("Table/f/a.csv.meta", "");
  put("Table/f/b.txt", "b");
  put("Table/f/deeper/c.csv", "c");
  auto files = Provider::listFiles("custom/table", "f", ".Csv");
  ASSERT_EQ(files, std::vector{folder + "/f/a.CSV"});
  // The listed path includes the bundle's folder, which loading strips again.
  EXPECT_EQ(load(files[0]), "a");
  EXPECT_THAT(Provider::listFiles("custom/table", "f"), ElementsAre(folder + "/f/a.CSV", folder + "/f/b.txt"));
}

TEST_F(FileSystemData, LooksForBundlesWithoutAnAbsoluteFolderInTheBaseFolder) {
  EXPECT_EQ(Provider::getFolder("customassetbundles/etclist"), "CustomAssetBundles/etclist");
  Provider::addAssetBundleFolder("custom/relative", "somewhere");
  EXPECT_EQ(Provider::getFolder("custom/relative"), "CustomAssetBundles/relative");
  Provider::setBaseDir("C:\\game");
  EXPECT_EQ(Provider::getFolder("custom/relative"), "C:/game/relative");
  // Restores the default, since the base folder outlasts the test.
  Provider::setBaseDir("CustomAssetBundles");
}

}  // namespace
}  // namespace KelvoBattleLib
