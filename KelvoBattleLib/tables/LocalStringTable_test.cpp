#include "KelvoBattleLib/tables/LocalStringTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

constexpr auto raw =
    "ui\n"
    ",Btn_OK,ko,en,es,pt,zh,th\n"
    "0,two,\"a,b\",Line1\\nLine2\n"
    ",two,again\n"
    ",,nobody\n"
    "errors,lost,x\n";

Ref<LocalStringTable> table(LanguageType nation, std::string_view csv = raw) {
  auto result = make<LocalStringTable>();
  result->nation = nation;
  for (auto& category : readLines<LocalStringRawData>(csv)) result->SetFromRawData(*category);
  return result;
}

TEST(LocalStringTable, HasTheRawTextsOfOneLanguage) {
  LogLines log;
  struct {
    LanguageType nation;
    const char *ok, *two;
  } cases[] = {{LanguageType::Korean, "ko", "a,b"},
               {LanguageType::English, "en", "Line1\nLine2"},
               {LanguageType::Spanish, "es", ""},
               {LanguageType::French, "", ""}};
  for (auto& [nation, ok, two] : cases) {
    auto ui = table(nation)->GetCategory("ui", false);
    EXPECT_EQ(ui->GetString("btn_ok"), ok);
    EXPECT_EQ(ui->GetString("two"), two);
    EXPECT_TRUE(ui->GetString("Btn_OK").isAbsent());
    EXPECT_EQ(ui->GetAllStrings().size(), 2);
  }
  EXPECT_EQ(log.take()[0], "W [ui] two  key duplicated");
  EXPECT_FALSE(table(LanguageType::Thai)->GetCategory("none", false));
}

TEST(LocalStringTable, LaterCategoryOverridesEqualKeys) {
  auto ui = table(LanguageType::Korean, "ui,a,first\nui,a,second\n,b,second\n")->GetCategory("ui", false);
  EXPECT_EQ(ui->GetString("a"), "second");
  Text key;
  EXPECT_TRUE(ui->FindKeyByValue("second", key));
  EXPECT_EQ(key, "a");
  EXPECT_FALSE(ui->FindKeyByValue("first", key));
  EXPECT_EQ(key, "");
}

TEST(LocalStringTable, RoundTripsInRawAndInBinaryForm) {
  LogLines log;
  auto written = writeRows(readLines<LocalStringRawData>(raw), "");
  EXPECT_EQ(written, "\nui,,,,\n,btn_ok,ko,en,es,pt,zh,th\n,two,\"a,b\",Line1\\nLine2,,,,\nerrors,,,,\n,lost,x,,,,,\n");
  LocalStringRawData nameless;
  nameless.add("a", StringDataUnit("a", "x"));
  CSVWriter writer;
  writer.row(nameless);
  EXPECT_EQ(writer.text(), "\n");  // its lines would be read as part of the category above

  auto before = table(LanguageType::English, written);
  LocalStringTable after;
  fromBytes(toBytes(*before), after);
  EXPECT_EQ(after.GetCategory("ui", false)->GetAllStrings(), before->GetCategory("ui", false)->GetAllStrings());
}

}  // namespace
}  // namespace KelvoBattleLib
