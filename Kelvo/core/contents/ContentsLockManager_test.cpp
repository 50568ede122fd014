/*
 * Covers how server locks and progress conditions together decide whether a feature can be used,
 * and how buttons, the menu and the record of shown unlocks react to that. The fixture signs in
 * team 7 at level 5 with a small unlock table, so a case changes the level, a server lock or the
 * tickets and then asks again. Locks are handed straight to updateLockInfo() or arrive through the
 * scripted server, in which case the test has to wait for them. The message shown to the player is
 * read through toast(), which also removes it.
 */
#include "Kelvo/core/contents/ContentsLockManager.h"

#include <gmock/gmock.h>

#include "engine/play/Particles.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/contents/ContentsUnlockPresent.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

using testing::ElementsAre;
using LockType = ContentsLockManager::LockType;

struct LockTest : ServerTest {
  LockTest() {
    // At level 5 the conditions of Pet and Battle_ExpDungeon are met, while Craft (10) and
    // Battle_Arena (50) stay closed. Guild has a row but no condition, and Vehicle has no row at
    // all.
    tables.put<ContentsUnlockTable>(
        "Craft,Level,10\nGuild,None,\nPet,Level,1,Level,2\nBattle_Arena,Level,50\n"
        "Battle_ExpDungeon,Level,1,,,,,,Entrance,2\nRank,Maintenance,1\nExtract,HasRaid,1\n");
    tables.put<QuestTable>("1,Main,1\n2,Main,31\n3,Special,40\n");
    module<AssetLoader>();
    // Two keys get a text here. Other messages appear as "toasts@" plus their key, which is what
    // the cases below expect for them.
    withTexts({{"toasts", "contents.locked.bylevel", "from level {0}"}, {"toasts", "contents.locked.lock", "locked"}});
    team = signIn(7);
    team->team->level = 5;
  }
  static Ref<ContentsLockInfoScheme> lock(ContentLockType type, const char* what, LockType how = LockType::Lock) {
    auto info = make<ContentsLockInfoScheme>();
    info->contentLockType = type;
    info->lockSubInfo = what;
    info->lockType = how;
    return info;
  }
  // Destroys the toast at once, so that the next call can't read an old message. An empty result
  // means that none was shown.
  static std::string toast() {
    auto shown = find<Toast>();
    std::string text = shown ? shown->tmp_msg->text().str() : "";
    if (shown) destroyNow(shown->node());
    return text;
  }
  WithTables tables;
  Ref<TeamInfo> team;
  ContentsLockManager& locks = module<ContentsLockManager>();
  ContentsUnlockStore& store = module<ContentsUnlockStore>();
};

TEST_F(LockTest, ChecksConditionsBeforeServerLocks) {
  // Craft is closed twice, by its level and by this lock. The expected toast names the level,
  // which proves that the condition is checked first. Guild has no condition, so there the
  // server's lock gives the message.
  locks.updateLockInfo(lock(ContentLockType::Craft, "0"));
  locks.updateLockInfo(lock(ContentLockType::Guild, "0"));
  locks.updateLockInfo(lock(ContentLockType::Battle, "100", LockType::Disable));
  const struct {
    ContentType type;
    bool usable;
    const char* toast;
  } cases[] = {{ContentType::Craft, false, "from level 10"},
               {ContentType::Guild, false, "locked"},
               {ContentType::Pet, true, ""},
               {ContentType::Vehicle, true, ""},
               {ContentType::Rank, false, "toasts@contents.locked.byserver"},
               {ContentType::Extract, false, "toasts@contents.locked.noguild"},
               {ContentType::Battle_Arena, false, "from level 50"},
               {ContentType::Battle_ExpDungeon, false, "toasts@contents.locked.disable"}};
  for (auto& one : cases) {
    SCOPED_TRACE(toText(one.type));
    EXPECT_EQ(ContentsButton::Check(one.type, false, true), one.usable);
    EXPECT_EQ(toast(), one.toast);
  }
  // Without a toast, the conditions of a battle mode are ignored.
  EXPECT_FALSE(locks.isLock_Battle(ContentType::Battle_Arena, false));
  // The silent query must not leave a toast behind either.
  EXPECT_EQ(toast(), "");
  EXPECT_TRUE(locks.isLock_Battle(ContentType::Battle_Arena, true));
  EXPECT_EQ(toast(), "from level 50");
  EXPECT_TRUE(locks.isAble_Quest(1));
  EXPECT_FALSE(locks.isAble_Quest(2));
  EXPECT_TRUE(locks.isAble_Quest(3));
  // A lock on daily quests must not spread to the main quests of the same chapter.
  locks.updateLockInfo(lock(ContentLockType::DailyQuest, "500"));
  EXPECT_EQ(locks.GetLockWithQuest(QuestCategory::Daily, ContentType::QuestChapter01), LockType::Lock);
  EXPECT_EQ(locks.GetLockWithQuest(QuestCategory::Main, ContentType::QuestChapter01), LockType::None);
  // The quest table has no row 4, and an unknown quest isn't available.
  EXPECT_FALSE(locks.isAble_Quest(4));
  // Without a session there is no team to check, so the feature is closed, but there is no
  // condition to name in a toast.
  Session::release();
  EXPECT_FALSE(ContentsButton::Check(ContentType::Craft, false, true));
  EXPECT_EQ(toast(), "");
}

TEST_F(LockTest, FollowsTheLocksOfTheServer) {
  server.on<GetContentsLockList>([](auto&) {
    auto reply = make<GetContentsLockList::Result>();
    // A repeated entry replaces the earlier one, and the rest of the list is still read.
    reply->infolist = {lock(ContentLockType::Exchange, "0"), lock(ContentLockType::Exchange, "0", LockType::None),
                       lock(ContentLockType::Map, "camp")};
    return reply;
  });
  locks.updateLockInfo(lock(ContentLockType::Guild, "0"));  // has ended while the player travelled
  locks.OnBattleStageInit(nullptr);
  // Map is the last entry of the reply, so once it has arrived, the entries before it have been
  // read too.
  ASSERT_TRUE(wait([&] { return locks.isLock_Field("camp"); }));
  EXPECT_FALSE(locks.isLock(ContentLockType::Exchange));
  // Guild is missing in the reply, so its old lock must be gone: a new list replaces the former
  // locks instead of adding to them.
  EXPECT_FALSE(locks.isLock(ContentLockType::Guild));
  EXPECT_EQ(locks.getSafeField("anywhere"), "camp2");

  auto push = [&](auto message, Ref<ContentsLockInfoScheme> info) {
    message->lockInfo = std::move(info);
    server.push(message);
  };
  push(make<ContentsLock>(), lock(ContentLockType::DisableCrystalUnified, "0"));
  EXPECT_TRUE(wait([] { return !CashSchema::CrystalUnified; }));
  // The flag belongs to the class, not to the fixture, so lifting the lock also restores it for
  // the tests that follow.
  push(make<ContentsLock>(), lock(ContentLockType::DisableCrystalUnified, "0", LockType::None));
  EXPECT_TRUE(wait([] { return CashSchema::CrystalUnified; }));
  // The record still says Lock, its default here. The type of the message is what removes the
  // lock.
  push(make<ContentsUnLock>(), lock(ContentLockType::Map, "camp"));
  EXPECT_TRUE(wait([&] { return !locks.isLock_Field("camp"); }));
}

TEST_F(LockTest, ShowsEachUnlockedFeatureOnce) {
  UnlockParamType lockedBy{};
  // Guild is open but has no condition, so it isn't news. The order of the result counts here as
  // well.
  EXPECT_THAT(store.getFirstUnlocks(), ElementsAre(ContentType::Battle_ExpDungeon, ContentType::Pet));
  EXPECT_EQ(store.getState(ContentType::Battle_ExpDungeon, true, lockedBy), ContentLockState::FirstTimeUnlock);
  // Both tickets of the day are used up. That closes the feature although its level condition is
  // met, and lockedBy stays None.
  team->UseSimpleTicket(ContentType::Battle_ExpDungeon, TimeUtil::getGameDay(), 2);
  EXPECT_EQ(store.getState(ContentType::Battle_ExpDungeon, true, lockedBy), ContentLockState::Lock);
  EXPECT_EQ(lockedBy, UnlockParamType::None);
  auto used = make<TicketUsedNotify>();  // the server returns the ticket, for example after a failed entry
  used->ticket = make<TicketSchema>(7, ContentType::Battle_ExpDungeon, TimeUtil::getGameDay());
  locks.OnMsg(used);
  EXPECT_EQ(store.getState(ContentType::Battle_ExpDungeon, true, lockedBy), ContentLockState::FirstTimeUnlock);

  auto& button = create("pets").add<ContentsButton>();
  button.contentType = ContentType::Pet;
  // Without an openEffect there is nothing to wait for, so check() records Pet as shown right
  // away.
  button.check();
  EXPECT_EQ(button.lockState(), ContentLockState::Unlock);
  EXPECT_THAT(store.getFirstUnlocks(), ElementsAre(ContentType::Battle_ExpDungeon));
  // The record is kept for each character: 8 hasn't seen Pet, and 7 finds its own record again
  // after the change.
  signIn(8);
  EXPECT_FALSE(store.isAlreadyShown(ContentType::Pet));
  signIn(7);
  EXPECT_TRUE(store.isAlreadyShown(ContentType::Pet));

  using ClientSaveData::HeroDependency::Set;
  // The empty word is skipped, but the unknown name ends the reading, so Guild is lost.
  Set(9, "UnlockShowSaveData", "Pet;;Craft;Nonsense;Guild");
  signIn(9);
  UnlockShowSaveData shown;
  EXPECT_EQ(shown.serialize(), "Pet;Craft");
}

TEST_F(LockTest, PressingALockedFeatureOnlyTellsTheReason) {
  int opened = 0;
  auto& button = create("button").add<ContentsButton>();
  button.SetClickAction([&] { ++opened; });
  button.contentType = ContentType::Craft;
  button.Init();
  auto press = [&] { button.node().get<ButtonHandler>()->onClick(); };
  press();
  EXPECT_EQ(toast(), "from level 10");
  EXPECT_EQ(opened, 0);
  // The button isn't refreshed after the level rises. The second press must open the feature
  // anyway, so the condition has to be evaluated at the click.
  team->team->level = 10;
  press();
  EXPECT_EQ(opened, 1);
}

TEST_F(LockTest, MenuShowsWhichFeaturesAreLocked) {
  auto& menu = *copy(addPlain<MenuWindow>(*make<Node>(""), "menu").node()).get<MenuWindow>();
  auto& craft = *menu.Btn_Craft;
  auto look = [&] {
    menu.Show(true);
    // A feature that is merely closed keeps its button with a block over it, while
    // LockType::Disable removes the button from view.
    return !craft.active() ? "hidden" : craft.get<ContentsButton>()->block->active() ? "closed" : "open";
  };
  EXPECT_STREQ(look(), "closed");
  craft.get<ButtonHandler>()->onClick();
  EXPECT_EQ(toast(), "from level 10");
  team->team->level = 10;
  EXPECT_STREQ(look(), "open");
  locks.updateLockInfo(lock(ContentLockType::Craft, "0", LockType::Disable));
  EXPECT_STREQ(look(), "hidden");
  locks.updateLockInfo(lock(ContentLockType::Craft, "0", LockType::None));
  EXPECT_STREQ(look(), "open");
}

TEST_F(LockTest, FeatureCountsAsUnlockedWhenItsEffectHasEnded) {
  auto& button = create("pets").add<ContentsButton>();
  auto& sparks = create("sparks", &button.node()).add<Particles>();
  sparks.loop = false;
  sparks.length = 2;
  // The effect lasts 3 seconds: 2 of emission plus 1 for the last particle to fade. The checks
  // after 2.5 and 3.5 seconds lie on both sides of that end, far enough away for a rounded extra
  // step of 0.1 not to matter.
  sparks.minLife = sparks.maxLife = 1;
  button.openEffect = sparks.node();
  button.contentType = ContentType::Pet;
  button.check();
  auto play = [&](float seconds) {
    for (float frame = 0.1f; seconds > 0; seconds -= frame) engine.step(frame);
  };
  play(2.5f);
  EXPECT_EQ(button.lockState(), ContentLockState::FirstTimeUnlock);
  play(1);
  EXPECT_EQ(button.lockState(), ContentLockState::Unlock);
}

}  // namespace
}  // namespace Kelvo
