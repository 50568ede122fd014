/*
 * Checks Session through its public methods, from sign-in and rewards to purchases, pauses, expiry
 * and fatigue. Fake sound and notice modules, a listener of the chat log and one of the inventory
 * event append words to one shared string, so a single comparison covers both what happened and in
 * which order. Most tests sign in a prepared character and then change its records directly, which
 * works because the session shares them. Time is moved by a test clock or by explicit frames. The
 * last two tests use a scripted server to look at the messages sent.
 */
#include "Kelvo/core/Session.h"

#include <algorithm>

#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/screens/social/chat/SystemMsgStore.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamChecks.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {
namespace {

// Each reporter adds one word and a space, so expected texts end with a space. It is global and
// must be cleared for each test.
std::string story;

// Records the sound's id instead of playing it, and returns no handle.
struct Sounds : SilentPlayer {
  Live<SfxHandle> PlaySfx(const Text& soundId, bool) override {
    story += soundId.str() + " ";
    return nullptr;
  }
};
struct Notices : IngamePushManager {
  void Push(PushType type, Ref<Record>) override { story += std::string(toText(type)) + " "; }
  Routine Init() override { co_return; }
};

struct SessionTest : KelvoTest {
  // The fakes are in place before the session starts, so nothing it triggers escapes the story.
  SessionTest() {
    story = "";
    SoundPlayer::Instance = create("sounds").add<Sounds>();
    module<SystemMsgStore>().onLogAdded.add([](auto& entry) { story += std::string(entry->msg->type()) + " "; });
    IngamePushManager::Instance = create("notices").add<Notices>();
    Session::init();
    session().onModifiedInventory.add(session(), [](Session&) { story += "inventory "; });
  }
  static Session& session() { return *Session::instance; }
  // The account's events and the guild state are null here, so tests that need them must set them
  // themselves.
  void signIn(List<Ref<UserPurchaseSchema>> purchases = empty) {
    session().setTeamInfo(team.character, nullptr, nullptr, {}, purchases);
  }
  WithCharacter team;
};

TEST_F(SessionTest, HasNoCharacterBeforeSignInAndAfterLogout) {
  EXPECT_EQ(Session::teamId(), 0u);
  EXPECT_EQ(Session::teamName(), "");
  signIn();
  EXPECT_EQ(Session::teamId(), 7u);
  EXPECT_EQ(session().UserId(), "UN7");
  EXPECT_EQ(Session::raceTypeVarient(), "_crusader");

  // With the login at the team list, Logout() must put the character into that list. The level is
  // changed after sign-in, so finding 12 there shows that the current record is used.
  auto& logins = module<LoginModule>();
  auto teams = make<LoginStep::TeamList>();
  teams->teamlist = empty;
  logins.SetStep(teams);
  team.character->team->level = 12;
  session().Logout();
  EXPECT_EQ(Session::teamId(), 0u);
  ASSERT_EQ(teams->Count(), 1);
  EXPECT_EQ(teams->teamlist[0]->level, 12);
  // With the session itself gone, the static getters must still answer.
  Session::release();
  EXPECT_EQ(Session::teamId(), 0u);
}

TEST_F(SessionTest, ReportsThePartsOfARewardInOrder) {
  signIn();
  // No items are included, so neither "getitem" nor "inventory" is expected. Topaz hides the Gold
  // on the screen, but the 5 Gold must still arrive.
  auto reward = make<RewardInfo>();
  reward->pets = {make<PetSchema>(), make<PetSchema>()};
  reward->vehicles = {make<VehicleSchema>()};
  reward->points->Add(RewardType::Topaz, 3);
  reward->points->Add(RewardType::Gold, 5);
  Session::applyReward(reward);
  EXPECT_EQ(story, "LocalGetPetLog LocalGetPetLog LocalGetVehicleLog getmoney ");
  EXPECT_EQ(team.character->team->gold, 5);

  story = "";
  team.put<LevelTable>("monsterV2\n,1,100\n,2,200\n");
  reward = make<RewardInfo>();
  // Only the gain is set. 150 exceeds the 100 of the first level, so applying the reward has to
  // detect the level-up itself.
  reward->exp->gainExp = 150;
  reward->materials = {make<MaterialSchema>(7, 5, 1)};
  // The item's type is a costume, which is why a collection notice follows "getitem".
  reward->items = {WithCharacter::item(1, ItemType(3))};
  Session::applyReward(reward);
  EXPECT_EQ(story,
            "LocalGetExpLog levelup Character_SkillPointAvailable Character_UnlockSkillSlot LocalGetItemLog "
            "LocalGetMaterialLog getitem Collection_FullImprintable inventory ");
  EXPECT_FALSE(Session::applyReward(nullptr, {.autoFeed = true}));
}

TEST_F(SessionTest, CountsBoughtAndRewardedSlotsSeparately) {
  signIn();
  auto reward = make<RewardInfo>();
  using enum SystemSupport::SupportType;
  const std::pair<SystemSupport::SupportType, SystemSupport::SrcType> supports[] = {
      {ExpandInventory, SystemSupport::SrcType::ItemBuy},
      {ExpandInventory, SystemSupport::SrcType::Reward},
      {ExpandWarehouse, SystemSupport::SrcType::Reward}};
  // The values become 1, 10 and 100, so any mix-up between the counters shows in the sums.
  int value = 1;
  for (auto& [type, source] : supports) {
    auto support = reward->systemSupports.add(make<SystemSupport>());
    support->curType = type;
    support->srcTargetType = source;
    support->supportValueInt = value;
    value *= 10;
  }
  reward->craftRecipes = {ItemType(9)};
  // Turning off the display must not keep the limits and recipes from being applied.
  Session::applyReward(reward, {.showGetItem = false, .showGetPoint = false});
  auto& row = *team.character->team;
  EXPECT_EQ(row.maxInventory, 1);
  EXPECT_EQ(row.purchaseInventory, 10);
  EXPECT_EQ(row.maxWarehouse, 0);
  EXPECT_EQ(row.purchaseWarehouse, 100);
  EXPECT_TRUE(team.character->craft->IsAvailable(9));
}

TEST_F(SessionTest, CountsPurchasesPerWeek) {
  signIn();
  // Half a day is added to stay clear of the boundary between days. Days 8 and 13 share a week, as
  // both give 1 when divided by 7, while day 14 starts the next.
  auto at = [&](int day) { team.clock.set(TimeUtil::timebasis().addDays(day + 0.5)); };
  at(8);
  EXPECT_EQ(session().AddUserPurchase("hat", StoreRestrictResetType::Week, 2)->count, 2);
  at(13);
  EXPECT_EQ(session().GetUserPurchaseCount("hat", StoreRestrictResetType::Week), 2);
  EXPECT_EQ(session().GetUserPurchaseCount("cap", StoreRestrictResetType::Week), 0);
  at(14);
  EXPECT_EQ(session().GetUserPurchaseCount("hat", StoreRestrictResetType::Week), 0);
  // The record survives the new week with its count set to 0 by the read just above. The next
  // purchase therefore yields 1, not 3.
  EXPECT_EQ(session().findUserPurchase("hat")->count, 0);
  EXPECT_EQ(session().AddUserPurchase("hat", StoreRestrictResetType::Week, 1)->count, 1);
}

TEST_F(SessionTest, EachCharacterHasItsOwnPurchasesAndBlockedUsers) {
  team.character->blockUserInfo = make<BlockUserInfo>();
  team.character->blockUserInfo->Add(5, "Rude");
  auto hat = make<UserPurchaseSchema>("hat");
  hat->count = 2;
  signIn({hat});
  EXPECT_EQ(session().GetUserPurchaseCount("hat", StoreRestrictResetType::None), 2);
  EXPECT_TRUE(Session::blockUserInfo()->isBlock(5));
  session().setSocialGroup(make<SocialGroupInfo>());
  session().Logout();
  EXPECT_FALSE(Session::socialGroup());
  // This character blocks nobody and brings no purchases, so anything found below would be left
  // over from the first one.
  auto other = make<TeamInfo>();
  other->team = make<TeamTable>();
  other->blockUserInfo = make<BlockUserInfo>();
  session().setTeamInfo(other, nullptr, nullptr, {}, empty);
  EXPECT_EQ(session().GetUserPurchaseCount("hat", StoreRestrictResetType::None), 0);
  EXPECT_FALSE(Session::blockUserInfo()->isBlock(5));
}

TEST_F(SessionTest, ReconnectsOnlyAfterAShortAbsence) {
  signIn();
  auto& scenes = SceneLoader::instance();
  // The limit is five minutes: 299 seconds away still reconnects, 300 seconds doesn't.
  const std::pair<int, bool> absences[] = {{4 * 60 + 59, true}, {5 * 60, false}};
  for (auto [seconds, reconnects] : absences) {
    engine.pause(true);
    EXPECT_TRUE(session().PausingApp);
    // Moves the start of the pause back instead of waiting.
    session().pausedTime = session().pausedTime.addSeconds(-seconds);
    int before = scenes.loadCount;
    // Discards earlier lines, so that the count covers this resume alone. The log line is what
    // tells the two cases apart.
    log.take();
    engine.pause(false);
    auto lines = log.take();
    EXPECT_EQ(std::ranges::count(lines, "Network is not connected") == 1, reconnects) << seconds;
    // Without a selected character, reconnecting leads to the login scene, too.
    EXPECT_EQ(scenes.loadCount, before + 1);
  }

  engine.pause(true);
  // An empty time serves as a marker: if the next pause stored the time, the comparison would
  // fail.
  session().pausedTime = DateTime();
  session().SwitchingApp = true;  // such as opening the gallery, which doesn't update pausedTime
  engine.pause(true);
  EXPECT_EQ(session().pausedTime, DateTime());
  engine.pause(false);
  EXPECT_FALSE(session().SwitchingApp);
}

TEST_F(SessionTest, RemovesExpiredItemsOnlyByTheServersClock) {
  signIn();
  auto& waiting = *(team.character->tempInventory = make<TempInventory>(7));
  waiting.addMaterial(ItemType::HPPotion_01, 1);
  team.clock.AddTestTick(7 * ticksPerHour);
  // Ends the synchronisation with the server's clock. Although seven hours have passed, the potion
  // must stay until setSynced(true).
  GameTime::Logout();
  frame();
  EXPECT_EQ(waiting.Count(), 1);
  GameTime::setSynced(true);
  frame();
  EXPECT_EQ(waiting.Count(), 0);
}

TEST_F(SessionTest, FatigueStaysWithinItsLimits) {
  signIn();
  team.parameters->fatigueMax = 100;
  session().battleFatigueSpeed = 30;
  session().resrcFatigueSpeed = -30;
  team.character->team->resrcFatigue = 40;
  // Two frames of one second add 2 x 30 = 60 to the battle fatigue. The other value would fall
  // from 40 to -20 and stops at 0. After two more frames, 120 is cut to 100.
  for (int i = 0; i < 2; ++i) frame(1);
  EXPECT_FLOAT_EQ(team.character->team->battleFatigue, 60);
  EXPECT_EQ(team.character->team->resrcFatigue, 0);
  for (int i = 0; i < 2; ++i) frame(1);
  EXPECT_EQ(team.character->team->battleFatigue, 100);
}

struct ConnectedSessionTest : ServerTest {};

TEST_F(ConnectedSessionTest, TellsTheServerWhetherTheAppIsPaused) {
  signIn();
  for (bool isPaused : {true, false}) {
    engine.pause(isPaused);
    // Each change must send its own message, so resuming is checked as well as pausing.
    auto state = sent<AppPauseState>();
    ASSERT_TRUE(state) << isPaused;
    EXPECT_EQ(state->pauseStatus, isPaused);
  }
}

TEST_F(ConnectedSessionTest, ItemsExpireAlthoughAnEarlierReportWasLost) {
  WithCharacter team;
  auto& waiting = *(team.character->tempInventory = make<TempInventory>(7));
  Session::init();
  Session::instance->setTeamInfo(team.character, nullptr, nullptr, {}, empty);
  GameTime::setSynced(true);
  // The first report gets no answer before connect(). The second round passes only if reconnecting
  // lifts the block that pauseUpdateTempInventory_ puts on further reports.
  for (int i = 0; i < 2; ++i) {
    waiting.addMaterial(ItemType::HPPotion_01, 1);
    team.clock.AddTestTick(7 * ticksPerHour);
    EXPECT_TRUE(sent<TempItemExpired>()) << i;
    EXPECT_EQ(waiting.Count(), 0);
    connect();
  }
}

}  // namespace
}  // namespace Kelvo
