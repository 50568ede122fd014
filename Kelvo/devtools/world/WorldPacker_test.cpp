/*
 * Runs the packer on throwaway copies of data/ and checks both its output and its complaints. The
 * fixture gives a test its own folder to damage through replace() and collects what is logged
 * meanwhile. The tests then follow one pattern: edit the copy, empty the log, build, and compare
 * the returned files or the new log lines with what is expected. The folders data and build/world
 * are looked up from the working directory, so the tests must be started where both exist.
 */
#include "Kelvo/devtools/world/WorldPacker.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>

#include "engine/assets/Archive.h"
#include "engine/Engine.h"
#include "engine/scene/Node.h"
#include "Kelvo/devtools/world/Templates.h"
#include "Kelvo/StartUp.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/log/LogLines.h"

namespace Kelvo {
namespace {

namespace fs = std::filesystem;

// Copies the small world to a folder where tests can change it.
struct WorldPackerTest : testing::Test {
  // The process ID keeps test programs that run at the same time apart. Tests within one process
  // share the same path, so leftovers are deleted before the fresh copy is made; otherwise the
  // copy would meet files that already exist.
  void SetUp() override {
    folder = fs::temp_directory_path() / ("world" + std::to_string(getpid()));
    fs::remove_all(folder);
    fs::create_directories(folder);
    fs::copy("data", folder / "data", fs::copy_options::recursive);
  }
  // A build leaves its tables behind as the current data of the whole process. Both pointers are
  // cleared so that the next test can't pass or fail because of this one's tables.
  void TearDown() override {
    Data::use(nullptr);
    Data::setShield(nullptr);
    fs::remove_all(folder);
  }
  // A relative path is taken from the temporary folder. An absolute one replaces that folder
  // entirely, since that is how the / operator of std::filesystem works; the comparison with
  // build/world relies on this.
  std::string read(const fs::path& file) const {
    auto bytes = FileSystemDataProvider::loadFile((folder / file).string());
    return {bytes.begin(), bytes.end()};
  }
  // Changes just the first occurrence, so `from` must be long enough to hit the intended place.
  // The new text may have another length.
  void replace(const fs::path& file, std::string_view from, std::string_view to) {
    auto text = read(file);
    auto at = text.find(from);
    // Stops when the data no longer contains the text, because replacing at npos would throw. This
    // leaves only the helper: the test is marked as failed but goes on.
    ASSERT_NE(at, text.npos) << from;
    text.replace(at, from.size(), to);
    std::ofstream(folder / file) << text;
  }

  fs::path folder;
  LogLines log;
};

// Compares a fresh build byte by byte with the packed world in build/world, so the packer's output
// must not depend on the time, the folder or the order in which files are found.
TEST_F(WorldPackerTest, BuildsTheSameFilesEachTime) {
  auto files = buildWorld(folder / "data");
  // Without this check a failed build would return no files, and the loop below would pass without
  // comparing anything.
  ASSERT_FALSE(files.empty()) << testing::PrintToString(log.take());
  writeWorld(files, folder / "out");
  // The contents are compared inside EXPECT_TRUE, so a difference prints the file's name instead
  // of two long runs of bytes.
  for (auto& [name, content] : files)
    EXPECT_TRUE(read(folder / "out" / name) == read(fs::absolute("build/world") / name))
        << name << " differs; when data/ has changed, run tools/world to pack it again";

  // The key is written in mixed case but the row comes back as wolfcub, so the lookup must ignore
  // case. A single line break means that one row was selected, not the whole table.
  auto shown = showTables((folder / "out/bintable/tables_internal.bin").string(), "pettable", "WolfCub");
  EXPECT_TRUE(shown.starts_with("wolfcub {")) << shown;
  EXPECT_EQ(std::count(shown.begin(), shown.end(), '\n'), 1);

  auto scene = Archive::open((folder / "out/archives/map/camp_battlestages").string());
  EXPECT_EQ(scene->scenes().size(), 1);
  scene->unload();
}

// All errors are reported at once, each with its location.
TEST_F(WorldPackerTest, ReportsAllErrors) {
  // All edits go into one copy before a single build, so a new case must neither remove the text
  // another one looks for nor hide its error. None of them adds or removes a line, which keeps
  // positions such as quests.csv:75:1 valid; inserting rows above such a place in data/ means
  // adapting the number here. Some edits work indirectly: putting "-0." before the value of sizex
  // turns 40, say, into -0.40, which is no whole number, and "##" at a line's end makes that line
  // of the map one cell too long.
  const struct {
    const char *file, *from, *to, *fault;
  } cases[] = {
      {"table/FieldDatas/camp.json", "\"Innkeeper\"", "\"Nobody\"", "there is no such race"},
      {"table/FieldDatas/forest.json", "\"ridge\"", "\"nowhere\"", "there is no such field"},
      {"table/FieldDatas/ridge.json", "\"z\": -26", "\"z\": -40", "ridge_forest is on blocked ground"},
      {"table/FieldDatas/hollow.map", "#\n", "##\n", "the field has 40 lines of 40 cells"},
      {"table/PetTable.csv", "wolfcub,wolfcub", "wolfcub,Dodo", "there is no race Dodo"},
      {"table/VehicleTable.csv", "saddle,ride", "saddle,glide", "there is no sequence glide"},
      {"table/ChrModelTable.csv", "figures/crusader_head", "figures/hat", "there is no figure figures/hat"},
      {"table/ChrTable.csv", "MossWolf@frost", "MossWolf@frots",
       "texts.csv has no MossWolf@frots in the category characternames"},
      {"table/ChrTable.csv", "Innkeeper,", "Innkeeper,,,,,,,,,,,,,,,,,,,,,,,,Large,", "the table has no such column"},
      {"effectdata/mosswolf/skill0_0#hit.effect", "bite", "bit", "there is no template effect/bit"},
      {"table/AchievementTable.csv", "goal_1", "goal_9", "there is no reward goal_9"},
      {"table/StoreTable.csv", "Reward", "Toy", "column E (category) is 'Toy': there is no StoreCategory Toy"},
      {"table/ItemSkillTable.csv", "60,600,TRUE,CooltimeReduce", "60,\"0,5\",TRUE,CooltimeReduce",
       "column F (duration) is '0,5': a number can't contain a comma"},
      {"table/StoreTable.csv", "Meadow_Soup,Gold,,20", "Meadow_Soup,Gold,,2", "sell the offer soup for more than"},
      {"table/QuestDatas/quests.csv", "1,Main,1,,quest_early,", "1,Main,1,,quest_early,24", "quest 1 never begins"},
      {"table/QuestDatas/quests.csv", "FrostWisp,,6,ridge", "FrostWisp,,6,forest", "no FrostWisp appears in forest"},
      {"localstring/texts.csv", ",24-4,", ",24-5,", "quests.csv:75:1: texts.csv has no 24-4"},
      {"localdata/DialogTable.csv", "ui/portrait/guard", "ui/portrait/gaurd", "no picture ui/portrait/gaurd"},
      {"table/GameParameters.txt", "[\"camp\"]", "[\"atlantis\"]", "there is no field atlantis"},
      {"table/SceneTransitionTable.csv", "tip5", "tip55", "texts.csv has no tip55"},
      {"table/SceneTransitionTable.csv", "hollow,ui/Transition/meadow", "hollow,ui/Transition/cave",
       "no template ui/Transition/cave"},
      {"table/ItemSkillTable.csv", "1,10,", "1,1,", "HpHeal of 1 only works with buffType 10"},
      {"table/SkillTable.csv", "wolfcub@wild", "MossWolf", "skill MossWolf 1 summons units that can use it, too"},
      {"ui/templates/skilltreepanel_crusader.template", "\"skillType\": 4", "\"skillType\": 3", "no icon for skill 4"},
      {"table/SkillTable.csv", "0;0.3", "0.3", "the HpTrigger of skill Crusader 4 lacks"},
      {"table/SkillTable.csv", "0;1.2;0.5,,0,,", "0;1.2;0.5,,0,,0.4", "each shot of skill Saint 0 hits twice"},
      {"table/GameParameters.txt", "\"licenseChangeCost\"",
       "\"dailyQuestResetPrices\": [{\"type\": \"Crystal\", \"point\": 20}], \"licenseChangeCost\"",
       "dailyQuestResetPrices isn't in the packed tables"},
      {"table/FieldDatas/lair_monday.json", "lair_monday.HollowKing", "hollow.HollowKing",
       "hollow.HollowKing in area 1 is out of reach of auto battle"},
      {"table/FieldDatas/thornwood.json", "\"WorldBoss\"", "\"NormalDungeon\"",
       "thornwood has monsters, but no MonsterSpawnArea"},
      {"table/FieldDatas/oremine.json", "\"ResourceSpawnArea\"", "\"MonsterSpawnArea\"",
       "oremine has Silver_Ore, but no ResourceSpawnArea for auto gather"},
      {"table/StoreTable.csv", "petstone,", "petrock,", "texts.csv has no petrock in the category storedescs"},
      {"localstring/texts.csv", ",fieldguide.2,", ",fieldguide.3,",
       "texts.csv has no FieldGuide.2 in the category systemmsg"},
      {"localstring/texts.csv", ",archer.3,", ",archer.33,", "texts.csv has no Archer.3 in the category skillnames"},
      {"localdata/NpcChatBalloonTable.csv", "innkeeper", "inkeeper", "there is no person inkeeper"},
      {"localdata/CombatantChatBalloonTable.csv", "MossWolf", "Mosswulf", "there is no race Mosswulf"},
      {"table/QuestDatas/quests.csv", "wolves_written", "wolves_writen", "there is no dialog wolves_writen"},
      {"localdata/DialogTable.csv", "我教你方法，$name。活儿得你自己干。", "",
       "a line of shop_artisan has no text in Chinese"},
      {"localdata/translations.csv", "Awoo…,", "Awoo,", "has no text in Portuguese for \"Awoo…\""},
      {"localstring/texts.csv", ",{0} gold,", ",gold,", "inventory@gold has no text, or other tags or placeholders"},
      {"localstring/texts.csv", ",play,", ",Guest,", ":2: LoginScene has the text guest twice"},
      {"table/JobTable.csv", "ui/job/mining", "ui/job/minding", "2:8: there is no picture ui/job/minding"},
      {"table/MonsterInitialEquipTable.csv", "Saint,", "Siant,", "there is no race Siant"},
      {"table/MonsterInitialCostumeTable.csv", "Saint,", "Siant,", "there is no race Siant"},
      {"table/MasteryTable.csv", "Crusader,0", "Cursader,0", "there is no race Cursader"},
      {"table/DamageClassAdTable.csv", ",Saint,1", ",Siant,1", "there is no race Siant"},
      {"table/LevelTable.csv", ",3,", ",,", "has no line for level 3"},
      {"table/ItemStrengthenTable.csv", ",7,0.64", ",,0.64", "has no line for level 7"},
      {"table/SkillLevelValueTable.csv", "Crusader,2", "Crusader,222", "there is no skill Crusader.222"},
      {"table/PetAbilityTable.csv", "moonwolf", "moonwlof", "there is no pet moonwlof"},
      {"table/VehicleAbilityTable.csv", "nightpony", "pony2", "there is no vehicle pony2"},
      {"table/SeqTable.csv", "sfx/swing.wav", "sfx/swig.wav", "there is no sound sfx/swig"},
      {"table/SoundTable.csv", "sfx/skill_up", "sfx/skil_up", "there is no sound sfx/skil_up"},
      {"table/ExtractTable.csv", "Crusader_Weapon_02", "Crusader_Weapon_2", "there is no item Crusader_Weapon_2"},
      {"table/CollectionTable.csv", "littlewisp", "litlewisp", "there is no pet litlewisp"},
      {"table/FieldGuideTable.csv", "Thornling", "Thornlin", "there is no race Thornlin"},
      {"table/FieldGuideTable.csv", "Gold,50", "Golds,50", "there is no reward Golds"},
      {"table/ContentsUnlockTable.csv", "Guild,Level,7", "Guild,Level,seven",
       "Guild never opens, since its Level isn't"},
      {"table/GuildPvPRankRewardTable.csv", "prize_2nd", "prize_2", "there is no reward reward_siegewar_prize_2"},
      {"table/FieldDatas/oldcellar.json", "GuildExpDungeon", "GuildExpDungoen",
       "oldcellar.json:4:12: there is no BattleType GuildExpDungoen; did you mean GuildExpDungeon?"},
      {"table/FieldDatas/trial0.json", "\"sizex\": ", "\"sizex\": -0.", "JSON member sizex has the wrong type: -0."},
      {"figures/heroes.json", "\"short hair\"", "\"wig\"", "there is no model wig"},
      {"build.json", "\"enableAppleLogin\"", "\"enableAppelLogin\"", "13:7: unknown member 'enableAppelLogin'"},
      {"shields.json", "\"packetMd5\"", "\"packetMD-5\"", "2:3: unknown member 'packetMD-5'"},
      {"figures/people.json", "\"colours\"", "\"colors\"", "has the unknown member colors; choose colours, "},
  };
  for (auto& [file, from, to, fault] : cases) replace(fs::path("data") / file, from, to);
  // Drops whatever was logged so far, so that the lines checked below come from the build alone.
  log.take();
  EXPECT_TRUE(buildWorld(folder / "data").empty());
  auto lines = log.take();
  // Looks for a matching line per case and ignores further lines, since one edit may cause several
  // errors.
  for (auto& [file, from, to, fault] : cases)
    EXPECT_TRUE(std::ranges::any_of(lines,
                                    [&](auto& line) {
                                      // The file name and the fault must be in the same line, but
                                      // the name may be anywhere in it. When 24-4 is removed from
                                      // texts.csv, for example, the location is in quests.csv and
                                      // texts.csv is named by the message.
                                      return line.find(fs::path(file).filename().string()) != line.npos &&
                                             line.find(fault) != line.npos;
                                    }))
        << file << ": " << fault << "\n"
        << testing::PrintToString(lines);
}

// Covers faults that prevent a file from being read at all, as opposed to wrong references between
// readable files. Several broken files must still be reported in one go.
TEST_F(WorldPackerTest, ReportsAllFilesThatCantBeRead) {
  replace("data/table/JobTable.csv", "type,icon,reqPointType", "type;icon;reqPointType");
  replace("data/table/CraftTable.csv", "Alchemy,potion", "Alchemy,\"potion");
  // The cell isn't quoted, so the new comma splits it in two and the line has one cell more than
  // the header.
  replace("data/localstring/texts.csv", "You need more gold.", "You need gold, and more.");
  // The quotation marks are what allows a text to begin with a space; without them the space
  // counts as a mistake.
  replace("data/localstring/texts.csv", "\" until restock\"", " until restock");
  // These two bytes are the same syllable in EUC-KR. In UTF-8, 0xBB can only continue a character,
  // not begin one, so the file is recognised as wrongly encoded.
  replace("data/localdata/QuestDescTable.csv", "사", "\xbb\xe7");
  replace("data/table/GameParameters.txt", "{", "{,");
  replace("data/table/FieldDatas/camp.json", "{", "{,");
  log.take();
  EXPECT_TRUE(buildWorld(folder / "data").empty());
  // Seven edits must give exactly seven lines, in whatever order. An additional error that merely
  // follows from an unread table, such as a missing job, would fail the test.
  EXPECT_THAT(log.take(),
              testing::UnorderedElementsAre(testing::HasSubstr("JobTable.csv:1: the cells must be separated by commas"),
                                            testing::HasSubstr("CraftTable.csv:2: a quotation mark is never closed"),
                                            testing::HasSubstr("texts.csv:4: the line is longer than the header"),
                                            testing::HasSubstr("a text starts with a space"),
                                            testing::HasSubstr("QuestDescTable.csv:6: the file must be saved as UTF-8"),
                                            testing::HasSubstr("GameParameters.txt: JSON can't be read in line 1"),
                                            testing::HasSubstr("camp.json: JSON can't be read in line 1")));
}

// Checks that art placed in data/ is picked up by its path, and that checkTemplates() finds
// mistakes in drawn screens which don't stop the build.
TEST_F(WorldPackerTest, DrawnArtReplacesPlainOne) {
  // The parent folders are created first, because an ofstream doesn't create them and would
  // silently write nothing.
  auto write = [&](const char* file, std::string_view text) {
    fs::create_directories((folder / "data" / file).parent_path());
    std::ofstream(folder / "data" / file) << text;
  };
  replace("data/table/JobTable.csv", "ui/job/mining", "ui/job/drawn");
  // Borrows an existing picture, so that the file has real PNG content. The table names it without
  // the extension.
  write("ui/job/drawn.png", read("data/http/soup.png"));
  write("figures/MossWolf.template", R"({"name": "drawn"})");
  // The three windows have one mistake each: a misspelt field, a component on a child instead of
  // the top node, and a file name that belongs to no screen.
  write("ui/windows/PetWindow.template", R"({"components": [{"class": "PetWindow", "lits": "."}]})");
  write("ui/windows/SkillWindow.template", R"({"children": [{"components": [{"class": "SkillWindow"}]}]})");
  write("ui/windows/QuestWindwo.template", R"({"components": [{"class": "QuestWindow"}]})");
  auto files = buildWorld(folder / "data");
  ASSERT_FALSE(files.empty()) << testing::PrintToString(log.take());

  Engine engine(startUp());
  // Opens the archive from memory, since this test never writes the files to disk.
  auto archive = Archive::open(Bytes(files["archives/figures"].begin(), files["archives/figures"].end()));
  // The node's name proves that the drawn template was packed. Its path is in lower case although
  // the source file is MossWolf.template.
  EXPECT_EQ(archive->load<Node>("assets/data/figures/mosswolf.template")->name, "drawn");
  archive->unload();
  log.take();
  EXPECT_FALSE(checkTemplates(folder / "data", files));
  // The unknown field is just a warning (W), while the other two are errors (E). The valid
  // MossWolf template must not be mentioned at all.
  EXPECT_THAT(log.take(), testing::UnorderedElementsAre(
                              "W data/ui/windows/PetWindow.template: PetWindow has no field lits",
                              "E data/ui/windows/SkillWindow.template: the top node has no component SkillWindow",
                              "E data/ui/windows/QuestWindwo.template: no screen has this name; that of QuestWindow is "
                              "ui/windows/questwindow"));
}

}  // namespace
}  // namespace Kelvo
