/*
 * Tests text look-ups, language changes, captions, Korean particles and the hash of the tables.
 * The fixture writes a small CSV file to a temporary folder, packs it into binary files and
 * registers the folders as asset bundles, so that the loaders find them like real ones. Tests that
 * need the modules start LocalData before LocalStringMgr, which takes its table from it.
 */
#include "Kelvo/core/data/LocalStringMgr.h"

#include <filesystem>
#include <fstream>

#include "engine/platform/Files.h"
#include "engine/ResetAtStart.h"
#include "engine/Settings.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/data/LocalDataLoader.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace Kelvo {
namespace {

struct LocalStringMgrTest : KelvoTest {
  // Writes the raw texts and packs them as for devices, in three languages.
  LocalStringMgrTest() {
    // The folder names must match the bundle names that LocalStringLoader returns for its raw and
    // binary files.
    for (auto part : {"localstring", "binlocalstring"}) {
      std::filesystem::create_directories(folder / part);
      FileSystemDataProvider::addAssetBundleFolder(std::string("customassetbundles/") + part, (folder / part).string());
    }
    // A line with only a category opens it, and the following lines with an empty first column
    // belong to it.
    std::ofstream(folder / "localstring/texts.csv")
        << "category,key,korean,english,spanish,portuguese,chinese,thai\n"
           "errormsgs\n,UnknownError,몰라요,Oops,Ay,,,\n,Found,{0}(이)가 {1}(을)를 찾았다,{0} found {1},,,,\n"
           "formatstr\n,remain_d,{0}일,{0} days left,,,,\n"
           "captions\n,Go to chr select,영웅 선택,Choose a hero,,,,\n";
    auto* loader = LocalData::GetLoader("LocalStringTable");
    // Only these three languages get a binary file. The test of language changes relies on
    // Japanese having none.
    for (auto [nation, table] : loader->LoadFromRawFiles({English, Korean, Spanish})) {
      auto bytes = DataSet::saveBinary(*table, false);
      std::ofstream(folder / "binlocalstring" / loader->MakeBinFileName(nation), std::ios::binary)
          .write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
    }
  }
  ~LocalStringMgrTest() override { std::filesystem::remove_all(folder); }
  using enum LanguageType;
  // The process id keeps simultaneous runs apart. The member is initialized before the
  // constructor's body, which already uses it.
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("texts" + std::to_string(getpid()));
};

TEST_F(LocalStringMgrTest, FindsTextsAndMarksMissingOnes) {
  // Before the modules exist the result is empty rather than absent, even though an absent text is
  // asked for.
  EXPECT_EQ(LocalStringMgr::getString("errormsgs", "UnknownError", true), "");
  module<LocalData>();
  module<LocalStringMgr>();
  EXPECT_EQ(LocalStringMgr::getString("errormsgs", "UnknownError"), "Oops");
  EXPECT_EQ(LocalStringMgr::getString("errormsgs", "NoSuchKey"), "errormsgs@nosuchkey");
  // The marker keeps the spelling of the category but has the key in lowercase.
  EXPECT_EQ(LocalStringMgr::getString("ErrorMsgs", "SomeKey"), "<<ErrorMsgs>>#somekey");
  EXPECT_TRUE(LocalStringMgr::getString("errormsgs", "NoSuchKey", true).isAbsent());
  EXPECT_TRUE(LocalStringMgr::getFormatAllowNull("nosuch", "SomeKey", {}).isAbsent());

  EXPECT_EQ(LocalStringMgr::getFormat("errormsgs", "Found", {"Mia", 3}), "Mia found 3");
  // A missing argument must show up in the text instead of throwing.
  EXPECT_TRUE(LocalStringMgr::getFormat("errormsgs", "Found", {"Mia"})
                  .view()
                  .starts_with("errormsgs@Found=>no value for the placeholder {1}"));
  // Loading the texts also fills the time formats: the key "remain_d" ends up in remain.dstr.
  EXPECT_EQ(TimeStringUtil::fmtStr().remain.dstr, "{0} days left");
}

// A listener that counts its updates and can be hidden or made to fail. It counts before it
// throws.
struct Told : Component, LocalStringMgr::IInvalidate {
  int times = 0;
  bool shown = true;
  bool isActive() const override { return shown; }
  void Invalidate() override {
    ++times;
    if (throws) throw Error("broken label");
  }
  bool throws = false;
};

TEST_F(LocalStringMgrTest, ChangingTheLanguageUpdatesVisibleTexts) {
  auto& data = module<LocalData>();
  module<LocalStringMgr>();
  auto& broken = create("broken").add<Told>();
  auto& label = create("label").add<Told>();
  auto& hidden = create("hidden").add<Told>();
  broken.throws = true;
  hidden.shown = false;
  // The failing listener comes first, so the others are only reached if its exception is caught.
  // The label is registered twice but must be told once per refresh.
  for (auto* one : {&broken, &label, &label, &hidden}) LocalStringMgr::RegisterInvalidator(*one);
  // English is already the current language, so nobody is notified.
  data.changeNationFlag(English);
  EXPECT_EQ(label.times, 0);

  data.changeNationFlag(Korean);
  EXPECT_EQ(label.times, 2);  // once after loading the tables, and once for the new language
  EXPECT_EQ(hidden.times, 0);
  // 미아 ends in a vowel and takes 가, while 검 ends in a consonant and takes 을.
  EXPECT_EQ(LocalStringMgr::getFormat("errormsgs", "Found", {"미아", "검"}), "미아가 검을 찾았다");

  // Japanese has no tables, so English is used.
  data.changeNationFlag(Japanese);
  EXPECT_EQ(LocalStringMgr::getString("errormsgs", "UnknownError"), "Oops");
  // The player's choice is saved as Japanese, although English texts are shown.
  EXPECT_EQ(settings().get("language", 0), int(Japanese));
  ModuleManager::ReleaseModule<LocalData>();
  // Imitates a restart: the static state is gone, and only the saved setting still says Japanese.
  // LocalData must then settle on English again.
  resetStaticVariables();
  module<LocalData>();
  EXPECT_EQ(LocalData::CurNation(), English);
}

TEST_F(LocalStringMgrTest, PlainCaptionsFollowTheLanguageUntilCodeSetsAText) {
  auto& data = module<LocalData>();
  module<LocalStringMgr>();
  auto form = make<Node>("");
  // The caption comes from the name: "Btn_GoToChrSelect" gives "Go to chr select", which has a
  // translation, and "Btn_Other" gives "Other", which has none.
  for (auto* name : {"Btn_GoToChrSelect", "Btn_Other", "Btn_Player"}) addPlain<Button>(*form, name);
  auto labels = copy(*form).getBelow<PlainLabel>(true);
  auto shown = [&] {
    std::string all;
    for (auto& label : labels) all += label->layout().text().text + ";";
    return all;
  };
  labels[2]->setText("Go to chr select");  // a player's name that equals a caption
  EXPECT_EQ(shown(), "Choose a hero;Other;Go to chr select;");
  // Only the first label changes. The second has no translation, and the third keeps the text that
  // code has set.
  data.changeNationFlag(Korean);
  EXPECT_EQ(shown(), "영웅 선택;Other;Go to chr select;");
}

// Covers every marker in the table, and also tags, digits, Latin words and the unknown marker in
// "(이)다". 마을 ends in rieul and takes 로, while 숲 takes 으로.
TEST(KoreanParticles, FollowTheLastSyllable) {
  const std::pair<const char*, const char*> cases[] = {
      {"나무(이)가", "나무가"},
      {"검(이)가", "검이"},
      {"나무(을)를 물(은)는", "나무를 물은"},
      {"나무(와)과 검(와)과", "나무와 검과"},
      {"마을(으)로 숲(으)로 도시(으)로", "마을로 숲으로 도시로"},
      {"수진(아)야 미아(아)야", "수진아 미아야"},
      {"검(이)라 나무(이)라", "검이라 나무라"},
      {"왕(이)여 그대(이)여", "왕이여 그대여"},
      {"<color=#ff0>검</color>(을)를", "<color=#ff0>검</color>을"},
      {"레벨 3(이)가 2(이)가 7(으)로", "레벨 3이 2가 7로"},
      {"Mia(은)는 (이)다", "Mia는 (이)다"},
  };
  for (auto& [text, fixed] : cases) EXPECT_EQ(LocalStringMgr::fixParticles(text), fixed);
}

TEST_F(LocalStringMgrTest, HashCoversTheLanguageAndAllSources) {
  auto* loader = LocalData::GetLoader("LocalStringTable");
  auto hashOf = [&](LanguageType nation) { return loader->LoadFromRawFiles(nation).as<LocalStringTable>()->hash; };
  auto english = hashOf(English);
  EXPECT_TRUE(english.view().starts_with("English"));
  EXPECT_FALSE(english == hashOf(Korean));
  std::ofstream(folder / "localstring/notes.xlsx") << "x";
  // The new file isn't a CSV file, so it must not affect the hash.
  EXPECT_EQ(hashOf(English), english);
  // A space at the end adds no text, but the content of the file differs, and that must change the
  // hash.
  std::ofstream(folder / "localstring/texts.csv", std::ios::app) << " ";
  EXPECT_FALSE(hashOf(English) == english);
}

}  // namespace
}  // namespace Kelvo
