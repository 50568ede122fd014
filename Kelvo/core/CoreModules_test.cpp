/*
 * Checks how modules react to changes of stage and character. One test follows the main screen and
 * the holder through fields and login scenes, and the other drives the mail timer and the settings
 * of a character by advancing the time.
 */
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/GameContentsModule.h"
#include "Kelvo/core/GameObjectHolder.h"
#include "Kelvo/core/MainUIModule.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {
namespace {

struct CoreModulesTest : KelvoTest {};

TEST_F(CoreModulesTest, KeepsTheMainScreenBetweenFieldsButNotAtLogin) {
  module<AssetLoader>();
  module<MainUIModule>();
  module<GameObjectHolder>();
  FieldData field;
  // A stage without a field gets no main screen.
  ModuleManager::OnBattleStageInit(nullptr);
  EXPECT_FALSE(MainUI::instance);
  ModuleManager::OnBattleStageInit(&field);
  auto first = MainUI::instance;
  auto holder = GameObjectHolder::Instance->tr;
  EXPECT_TRUE(first);

  ModuleManager::OnBattleStageRelease(SceneType::Battle, &field);
  EXPECT_FALSE(holder);
  addScene("next", [] {});
  loadScene("next");
  frame();
  ModuleManager::OnBattleStageInit(&field);
  // The same instance must survive the loading of a scene, while the holder is created anew for
  // each stage.
  EXPECT_EQ(MainUI::instance, first);
  EXPECT_TRUE(first);
  EXPECT_TRUE(GameObjectHolder::Instance->tr);

  for (auto next : {SceneType::LoginScene, SceneType::SelectScene, SceneType::CreateScene}) {
    // Each round needs a new main screen, because the previous release destroyed it.
    ModuleManager::OnBattleStageInit(&field);
    EXPECT_TRUE(MainUI::instance);
    ModuleManager::OnBattleStageRelease(next, nullptr);
    EXPECT_FALSE(MainUI::instance);
  }
}

TEST_F(CoreModulesTest, UpdatesContentsWhileACharacterIsSignedIn) {
  // Reads the flag and sets it to true again, so each call tells whether a request was made since
  // the last one.
  auto isAsked = [] { return !std::exchange(MailStock::needRefresh, true); };
  isAsked();
  auto& contents = module<GameContentsModule>();
  frame(400);
  EXPECT_FALSE(isAsked());  // no character is signed in

  auto team = signIn(7);
  // The 400 before the sign-in must not count, or this step would already trigger a request.
  frame(299);
  EXPECT_FALSE(isAsked());
  frame(2);
  EXPECT_TRUE(isAsked());
  frame(299);
  // Without the reset, the next 299 would bring the total to 598 and cause a request.
  contents.resetMailRefreshTime();
  frame(299);
  EXPECT_FALSE(isAsked());
  frame(2);
  EXPECT_TRUE(isAsked());  // repeats the request although the last one wasn't answered

  auto& store = *DataStore::instance;
  store.SetUnionChatMuted(3, true);
  ModuleManager::OnLogOut();
  // Logging out switches the store to id 0, where this chat isn't muted. Logging in again brings
  // the character's setting back.
  EXPECT_FALSE(store.IsUnionChatMuted(3));
  ModuleManager::OnLogIn(team);
  EXPECT_TRUE(store.IsUnionChatMuted(3));
}

}  // namespace
}  // namespace Kelvo
