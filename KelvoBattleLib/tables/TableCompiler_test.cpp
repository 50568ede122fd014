#include "KelvoBattleLib/tables/TableCompiler.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using Files = FileSystemDataProvider;
using testing::HasSubstr;

// Compiles the game's own tables, except for the files that a test replaces. Field files are normally encrypted; only
// one is provided, since an item is its ticket.
class TableCompiler : public testing::Test {
 protected:
  TableCompiler() {
    Files::addAssetBundleFolder(tableBundle, std::filesystem::absolute("data/table").string());
    auto text = [this](std::string_view bundle, std::string_view path) {
      auto* own = changed.find(path);
      return own ? own->str() : Files::loadCSV(bundle, path);
    };
    auto list = [this](std::string_view bundle, std::string_view folder, std::string_view extension) {
      if (extension == ".bytes") return std::vector<std::string>{"FieldDatas/chaoscave.json"};
      auto paths = Files::listFiles(bundle, folder, extension);
      for (auto [path, content] : changed)
        if (path.view().ends_with(extension)) paths.push_back(path.str());
      return paths;
    };
    auto binary = [](std::string_view bundle, std::string_view path) {
      if (!path.ends_with(".json")) return Files::loadBinary(bundle, path);
      auto field = JsonSerialize::deserializeFromJson<ChaosDungeonData>(Files::loadCSV(bundle, path));
      auto file = SerializerHelper::encodeData(*field, FileShield(Data::shield()));
      return std::vector<uint8_t>(file.begin(), file.end());
    };
    auto settings = make<ShieldSettings>();
    settings->fileKey = Text("key");
    Data::setShield(settings);
    Data::setProviders({text, binary, list});
  }
  ~TableCompiler() override {
    Data::setProviders({Files::loadCSV, Files::loadBinary, Files::listFiles});
    Data::setShield(nullptr);
    Data::use(nullptr);
  }

  std::vector<std::string> compile() {
    log.take();
    bool written = !compileTables().empty();
    std::vector<std::string> faults;
    for (auto& line : log.take())
      if (line.starts_with("E ")) faults.push_back(line.substr(2));
    EXPECT_EQ(written, faults.empty());
    return faults;
  }

  Dict<Text, Text> changed = empty;
  LogLines log;
};

TEST_F(TableCompiler, FindsNoErrorsInTheGamesOwnTables) { EXPECT_THAT(compile(), testing::IsEmpty()); }

TEST_F(TableCompiler, LogsAllErrorsWithTheirPositions) {
  constexpr auto itemTypes =
      "name,number\nHPPotion_01,nine\nTwin_A,99001\nTwin_B,99001\nMPPotion_01,99002\nUnnumbered\n";
  const struct {
    const char *file, *text, *fault;
  } cases[] = {
      {"ItemType.csv", itemTypes, "ItemType.csv:2: column B (number) is 'nine'"},
      {"ItemType.csv", itemTypes, "ItemType.csv:4: column A (name) is 'Twin_B': Twin_A already has the number 99001"},
      {"ItemType.csv", itemTypes, "ItemType.csv:5: column A (name) is 'MPPotion_01': the item already has the number"},
      {"ItemType.csv", itemTypes, "ItemType.csv:6: column A (name) is 'Unnumbered': the item has no number"},
      {"HarvestJobTable.csv", "level\n1\n2\n1\n", "HarvestJobTable.csv:4: column A (level) is '1': the key is repe"},
      {"ItemTable.csv", "id\nHPPotion_01,TURE\n", "ItemTable.csv:2: column B is 'TURE'"},
      {"SeqTable.csv", "race\nOrc\n,run\n,run\n", "SeqTable.csv:4: column B is 'run'"},
      {"GameParameters.txt", "{\n  \"misspelt\": [1, {}]}", "GameParameters.txt:2:3: unknown member 'misspelt'"},
      {"InfTowerSpawnInfoTable.csv", "group,race\n1,Nobody\n", "GroupId:1 RaceType:Nobody"},
      {"SettingsTable.txt", "{\n1", "SettingsTable.txt:2:1: invalid JSON"},
      {"Nobodys.csv", "", "Nobodys.csv: no table reads this file"},
  };
  for (auto& [file, text, fault] : cases) changed.set(file, text);
  auto faults = compile();
  for (auto& [file, text, fault] : cases) EXPECT_THAT(faults, testing::Contains(HasSubstr(fault)));
}

}  // namespace
}  // namespace KelvoBattleLib
