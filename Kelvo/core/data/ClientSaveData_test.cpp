/*
 * Checks the settings that a player's device keeps. The tests write through typed fields and named
 * functions, clear the static variables to act like a restart, and read again, so a value must
 * survive in the stored settings and not only in memory. Some tests reach past the fields and look
 * at or damage the raw entries, whose keys are Base64 texts of the MD5 hash of the name.
 */
#include "Kelvo/core/data/ClientSaveData.h"

#include "engine/ResetAtStart.h"
#include "engine/Settings.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/screens/pets/AutoFeedManager.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/util/Base64.h"
#include "TovakCoreLib/util/Hash.h"

namespace Kelvo {
namespace {

using namespace ClientSaveData;
struct ClientSaveDataTest : KelvoTest {};

TEST_F(ClientSaveDataTest, HidesNamesAndValues) {
  auto key = toBase64(md5(bytesOf("EULA")).bytes);
  // An MD5 hash has 16 bytes, and Base64 writes 4 characters for every 3 bytes begun, so 6 groups
  // give 24 characters.
  EXPECT_EQ(key.size(), 24u);
  EXPECT_FALSE(EULA.get());
  EULA.set(true);
  auto stored = settings().get(key, Text());
  ASSERT_FALSE(stored.isEmpty());
  EXPECT_EQ(stored.view().find("True"), std::string_view::npos);
  resetStaticVariables();  // simulates a restart of the program
  EXPECT_TRUE(EULA.get());

  // An entry with an empty text must still count as present; only removing it makes the key
  // unknown.
  SetString("note", "");
  EXPECT_TRUE(HasKey("note"));
  EXPECT_EQ(GetString("note"), "");
  RemoveKey("note");
  EXPECT_FALSE(HasKey("note"));
}

TEST_F(ClientSaveDataTest, DamagedEntriesCountAsAbsent) {
  SelectedGameServerIdx.set(3);
  for (auto damaged : {"no base64!", "AAAA", "AAAAAAAAAAAAAAAAAAAAAA=="}) {
    settings().set(toBase64(md5(bytesOf("SelectedGameServerIdx")).bytes), Text(damaged));
    resetStaticVariables();
    EXPECT_EQ(SelectedGameServerIdx.get(), -1);
  }
  // This entry is stored properly, but its text isn't a number. The field falls back to its
  // default of -1 and the log names the entry.
  SetString("SelectedGameServerIdx", "three");
  resetStaticVariables();
  EXPECT_EQ(SelectedGameServerIdx.get(), -1);
  EXPECT_NE(join(log.take(), "\n").find("SelectedGameServerIdx"), std::string::npos);
}

TEST_F(ClientSaveDataTest, RejectsReadingAValueAsAnotherType) {
  // Nothing was set under this name; reading it as a flag is enough to make the later read as a
  // number throw.
  EXPECT_TRUE((Flag{"X", true}.get()));
  EXPECT_THROW((Number{"X", 5}.get()), Error);
  SaveDataField<float> share{"share", 0};
  // 0.1f has no exact binary form, so exact equality shows that storing loses no digits.
  share.set(0.1f);
  EXPECT_EQ(share.get(), 0.1f);
}

TEST_F(ClientSaveDataTest, StoresEntriesPerCharacter) {
  HeroDependency::Set(10, "LatestPet", "7");
  HeroDependency::Set(11, "LatestPet", "8");
  HeroDependency::Set(10, "MacroChatWidget", "hello", "Korean");
  HeroDependency::Set(10, "WhisperManager", "a;b");
  // Removes the chat and whisper entries of character 10 but keeps its latest pet. Character 11
  // must not be affected.
  RemoveHeroDependency(10);
  EXPECT_EQ(HeroDependency::Get(10, "LatestPet"), "7");
  EXPECT_EQ(HeroDependency::Get(11, "LatestPet"), "8");
  EXPECT_EQ(HeroDependency::Get(10, "MacroChatWidget", "Korean"), "");
  EXPECT_EQ(HeroDependency::Get(10, "WhisperManager"), "");
}

TEST_F(ClientSaveDataTest, StoresTargetOptionsAndTheDayOfHiddenEventImages) {
  EXPECT_TRUE(GetTargetSelectOption(TargetSelectOption::Guild));
  SetTargetSelectOption(TargetSelectOption::Guild, false);
  EXPECT_FALSE(GetTargetSelectOption(TargetSelectOption::Guild));
  EXPECT_EQ(GetString("TargetSelectOption_Guild"), "False");

  EXPECT_FALSE(DontShowEventImagesToday());
  setDontShowEventImagesToday(true);
  EXPECT_TRUE(DontShowEventImagesToday());
  setDontShowEventImagesToday(false);
  EXPECT_FALSE(DontShowEventImagesToday());

  // Without a stored setting the result is an object with pet 0, not null.
  EXPECT_EQ(AutoFeed()->petId, 0u);
  AutoFeedSetting chosen;
  chosen.petId = 5;
  chosen.tier = true;
  setAutoFeed(chosen);
  EXPECT_EQ(GetString("AutoFeedSetting"), R"({"petId":5,"vehicleId":0,"strengthen":false,"tier":true})");
  EXPECT_EQ(AutoFeed()->petId, 5u);
}

}  // namespace
}  // namespace Kelvo
