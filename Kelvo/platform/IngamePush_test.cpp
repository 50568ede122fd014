/*
 * Checks notices from the push to the screen. The base fixture provides texts and a manager, and
 * turns the stored notices into one line of text for comparison. One derived fixture adds the
 * widget and the pop-up on a canvas, another a character with tables for notices that depend on
 * game data. The tests act through the manager or by taps, let frames pass where the screen is
 * involved, and compare the list, the number of events or the visible texts.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/platform/GameNotificationManager.h"
#include "Kelvo/platform/IngamePushWidget.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamChecks.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

using Type = IngamePushManager::PushType;
using enum Type;
using Notice = IngamePushManager::PushData;

struct IngamePushTest : ScreenTest {
  IngamePushTest() {
    ModuleManager::ReleaseModule<LocalStringMgr>();
    withTexts({{"innerpush", "mail_receive", "A letter"},
               {"innerpush", "friend_requested", "{0} asks"},
               {"innerpush", "friend_broken", "No friend"},
               {"toasts", "petsearch.finished", "Back"}});
    module<IngamePushManager>();
  }
  static IngamePushManager& notices() { return *IngamePushManager::Instance; }
  // Lists the notices, oldest first: "Mail_Receive Friend_Requested:Ann".
  static std::string list() {
    std::string text;
    for (auto& notice : notices().Datas()) {
      if (!text.empty()) text += ' ';
      text += toText(notice.type);
      if (!notice.data.isAbsent()) text += ":" + notice.data.str();
    }
    return text;
  }
  void signInAs(uint64_t id) {
    // Logging out first lets the manager save the list of the old character before another one
    // signs in.
    ModuleManager::OnLogOut();
    ModuleManager::OnLogIn(signIn(id));
  }
};

TEST_F(IngamePushTest, KeepsOneNoticeOfEachType) {
  int eventCount = 0;
  Subscription counting = notices().OnPushedEvent.listen([&](const Notice&) { ++eventCount; });
  auto friendAsks = [](uint64_t id, const char* name) {
    return [=] { notices().PushFriend(Friend_Requested, id, name); };
  };
  auto push = [](Type type) { return [=] { notices().Push(type); }; };
  // The count tells a replaced notice from an ignored one. The second letter equals the first and
  // raises no event. Bob's request has another subid, so it replaces Ann's and makes 3. His name
  // contains separators of the stored text and must survive saving and loading. A letter pushed
  // after loading replaces the loaded one and moves to the end, as event 5.
  const struct {
    const char* what;
    std::function<void()> act;
    const char* list;
    int eventCount;  // number of events so far
  } steps[] = {
      {"a letter", push(Mail_Receive), "Mail_Receive", 1},
      {"another one", push(Mail_Receive), "Mail_Receive", 1},
      {"Ann asks", friendAsks(1, "Ann"), "Mail_Receive Friend_Requested:Ann", 2},
      {"Bob asks", friendAsks(2, "B;o,b%2C"), "Mail_Receive Friend_Requested:B;o,b%2C", 3},
      {"another character", [&] { signInAs(8); }, "", 3},
      {"his letter", push(Mail_Receive), "Mail_Receive", 4},
      {"the first one again", [&] { signInAs(7); }, "Mail_Receive Friend_Requested:B;o,b%2C", 4},
      {"a new letter", push(Mail_Receive), "Friend_Requested:B;o,b%2C Mail_Receive", 5},
      {"the next letter", push(Mail_Receive), "Friend_Requested:B;o,b%2C Mail_Receive", 5},
      {"by its id", [] { notices().Remove("Friend_Requested"); }, "Mail_Receive", 5},
      {"Bob asks again", friendAsks(2, "Bob"), "Mail_Receive", 5},
      {"Ann does", friendAsks(1, "Ann"), "Mail_Receive Friend_Requested:Ann", 6},
      {"of somebody else", [] { notices().RemoveByData(Friend_Requested, "Bob"); }, "Mail_Receive Friend_Requested:Ann",
       6},
      {"of her", [] { notices().RemoveByData(Friend_Requested, "Ann"); }, "Mail_Receive", 6},
      {"all", [] { notices().RemoveAll(); }, "", 6},
      {"elsewhere", [&] { signInAs(8); }, "Mail_Receive", 6},
      {"Bob asks there", friendAsks(2, "Bob"), "Mail_Receive", 6},
      {"another letter there", push(Mail_Receive), "Mail_Receive", 7},
  };
  // Bob's request was removed, so he can't cause it again, even for character 8. Ann's was only
  // replaced, so hers still arrives, as event 6. RemoveByData() with Bob's name leaves her notice
  // alone, because the data must match as well.
  for (auto& step : steps) {
    step.act();
    EXPECT_EQ(list(), step.list) << step.what;
    EXPECT_EQ(eventCount, step.eventCount) << step.what;
  }
}

TEST_F(IngamePushTest, SkipsOnlyDamagedEntries) {
  // Set before the sign-in, which loads it. Commas separate the entries, semicolons the four
  // fields id, subid, type and data. The second entry has only two fields and the third an unknown
  // type, so these are dropped and the other three load.
  ClientSaveData::HeroDependency::Set(
      9, "IngamePushManager",
      "Mail_Receive;;Mail_Receive;,Friend_Requested;5,x;;Nobody;,Guild_Ban;;Guild_Ban;,7;;Achievement_Complete;Battle");
  signInAs(9);
  EXPECT_EQ(list(), "Mail_Receive Guild_Ban Achievement_Complete:Battle");
}

// --- on the screen

struct PushScreenTest : IngamePushTest {
  PushScreenTest() {
    // The widget subscribes to the manager when it wakes, so it relies on the base fixture having
    // created the manager.
    widget = copy(*plainTemplate("Ui/IngamePushWidget.template"), &canvas.node()).get<IngamePushWidget>();
    IngamePushPopUp::instance =
        copy(*plainTemplate("Ui/PopUps/IngamePushPopUp.template"), &canvas.node()).get<IngamePushPopUp>();
    popUp().node().setActive(false);
    frame();
  }
  static IngamePushPopUp& popUp() { return *IngamePushPopUp::instance; }
  static Text shown() { return popUp().node().active() ? popUp().desc->text() : ""; }
  Live<IngamePushWidget> widget;
};

TEST_F(PushScreenTest, PopsUpOneNoticeAfterAnother) {
  notices().Push(Mail_Receive);
  notices().PushFriend(Friend_Requested, 1, "Ann");
  notices().PushFriend(Friend_Accepted, 1, "Ann");
  notices().PushFriend(Friend_Broken, 1, "Ann");
  // Three notices are waiting behind the letter; this one loses its place before its turn.
  notices().Remove(Friend_Accepted);  // the player has seen it elsewhere
  EXPECT_EQ(shown(), "A letter");
  frame(1.9f);
  EXPECT_EQ(shown(), "A letter");
  // Together with the 1.9 seconds this exceeds the two seconds of a pop-up. One more frame lets
  // onFrame() take the next notice.
  frame(0.2f);
  frame();
  EXPECT_EQ(shown(), "Ann asks");
  frame(2.1f);
  // Several frames, because dropping the removed Friend_Accepted uses up one before Friend_Broken
  // is shown.
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_EQ(shown(), "No friend");
  tap(*popUp().btn_close);
  EXPECT_EQ(shown(), "");
  // There is no test text for this type, so only the visibility is checked.
  notices().Push(Guild_Ban);
  frame();
  EXPECT_TRUE(popUp().node().active());
  notices().Remove(Guild_Ban);
  frame();
  EXPECT_FALSE(popUp().node().active()) << "the player has seen it elsewhere";
  // Notices whose pop-up merely ran out stay in the list. Friend_Broken is missing because its
  // close button removed it.
  EXPECT_EQ(list(), "Mail_Receive Friend_Requested:Ann");
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_EQ(shown(), "");
}

TEST_F(PushScreenTest, ListShowsTheNewestFirst) {
  widget->Show();
  EXPECT_FALSE(widget->isOpen());
  notices().Push(Mail_Receive);
  widget->Show();
  frame();
  EXPECT_TRUE(widget->isOpen());
  EXPECT_EQ(shown(), "");
  float one = widget->resizablePanel->size().y;
  notices().PushFriend(Friend_Requested, 1, "Ann");
  frame();
  // While the list is open, a new notice becomes a row and not a pop-up.
  EXPECT_EQ(shown(), "");
  EXPECT_GT(widget->resizablePanel->size().y, one);
  std::vector<Text> rows;
  for (auto& row : widget->grid->node().getBelow<IngamePushItem>(false)) rows.push_back(row->desc->text());
  EXPECT_EQ(rows, (std::vector<Text>{"Ann asks", "A letter"}));

  // Notices that arrive during the removal are removed, too.
  tap(*widget->btn_removeAll);
  notices().Push(Guild_Ban);
  for (int i = 0; i < 20; ++i) frame();
  EXPECT_EQ(list(), "");
  EXPECT_FALSE(widget->isOpen());
  // removeAll() holds a lock while the rows fade; left in place, it would keep blocking input.
  EXPECT_FALSE(CustomRaycaster::IsLocked());
  notices().Push(Guild_Ban);
  widget->Show();
  frame();
  tap(screenPlace(*widget->pushListPanel) - Vector2(0, 300));  // outside the list
  EXPECT_FALSE(widget->isOpen());
  // Closing hides the list but keeps its notices.
  EXPECT_EQ(list(), "Guild_Ban");
}

// A tap on any notice opens its window, if it has one, and removes the notice.
TEST_F(PushScreenTest, TapOpensTheWindowOfANotice) {
  // Walks through the enum, so a new type is covered without a change here. PushFriend() works for
  // each type because it needs no record, while Push() without one stores nothing for an
  // achievement.
  for (auto& [name, value] : enumNames<Type>().entries()) {
    notices().PushFriend(Type(value), 1, "Battle");
    EXPECT_EQ(notices().Count(), 1) << name;
    popUp().node().setActive(false);
    widget->Show();
    frame();
    auto rows = widget->grid->node().getBelow<IngamePushItem>(false);
    ASSERT_EQ(rows.size(), 1u) << name;
    // Taps the panel and not btn_close, so the callback receives justClose as false and calls
    // DoExecute().
    tap(*rows[0]->panel);
    EXPECT_EQ(notices().Count(), 0) << name;
    EXPECT_FALSE(widget->isOpen()) << name;
  }
}

// --- conditions

struct ReportableEventsTest : IngamePushTest {
  ReportableEventsTest() { Session::instance->setTeamInfo(tables.character, nullptr, nullptr, empty, empty); }
  WithCharacter tables;
};

TEST_F(ReportableEventsTest, ReportsEachStepOfAnAchievementOnce) {
  // Step 0 needs 10, step 1 needs 50, and there is no step 2. So 9 is too few, 90 has no goal, 10
  // is reported, 11 repeats a reported step, 49 is too few and 50 is reported.
  tables.put<AchievementTable>("1,,,Battle,KillMonster,,bronze,10,silver,50\n");
  const struct {
    int step, progress;
    const char* list;
  } cases[] = {{0, 9, ""},  {2, 90, ""}, {0, 10, "Achievement_Complete:Battle"},
               {0, 11, ""}, {1, 49, ""}, {1, 50, "Achievement_Complete:Battle"}};
  for (auto& row : cases) {
    auto goal = make<AchievementSchema>(7, 1, row.progress);
    goal->step = row.step;
    notices().Push(Achievement_Complete, goal);
    EXPECT_EQ(list(), row.list) << row.step << " " << row.progress;
    // Removes by the achievement's id, to start the next case empty. The reported step is
    // remembered all the same, which is why 11 gives nothing.
    notices().Remove("1");
  }
  notices().Push(Achievement_Complete);
  EXPECT_EQ(list(), "");
}

TEST_F(ReportableEventsTest, ReportsWhatCompletesACollection) {
  // Needs one cat and two dogs, so only the second dog completes it.
  tables.put<CollectionTable>("3,,Pet,,,,,,,,,,,,,cat,1,0,dog,2\n");
  auto get = [&](uint64_t id, const char* type) {
    auto pet = make<PetSchema>(id, 7, type);
    // Added before the push, since the new pet itself counts towards the collection.
    tables.character->addPet(pet);
    notices().Push(Collection_FullImprintable, pet);
    return list();
  };
  EXPECT_EQ(get(1, "cat"), "");
  EXPECT_EQ(get(2, "dog"), "");
  EXPECT_EQ(get(3, "dog"), "Collection_FullImprintable:Pet");
  notices().RemoveAll();
  // Once the collection is marked as completed, a further dog reports nothing.
  tables.character->addCollectionsCompleted(3);
  EXPECT_EQ(get(4, "dog"), "");
}

TEST_F(ReportableEventsTest, ReportsAReturnedPetOnce) {
  auto now = TimeUtil::GetCurrentUSec();
  for (uint32_t wait : {60, 5}) {
    auto pet = make<PetSchema>(wait, 7, "cat");
    pet->searchEndTime = now + wait;
    tables.character->addPet(pet);
  }
  auto& reminders = module<GameNotificationManager>();
  Text shown;
  Subscription listening = reminders.OnListUpdated.listen(
      [&](auto& items) { shown = items.isEmpty() ? "nothing" : items.first()->GetDesc(); });
  auto pass = [&](int seconds) {
    // Only this moves the clock of the searches. The one-second frames below don't, or the pet
    // with 5 seconds would be back during pass(0).
    tables.clock.pass(seconds);
    Text toast = "";
    for (int i = 0; i < 11; ++i) {
      frame(1);
      // Remembers the text, as the toast may be gone before the last frame.
      if (auto found = find<Toast>()) toast = found->tmp_msg->text();
    }
    reminders.FireListUpdated();
    return toast;
  };
  EXPECT_EQ(pass(0), "");
  EXPECT_EQ(shown, "nothing");  // the character isn't in a field
  reminders.OnBattleStageInit(nullptr);
  EXPECT_EQ(pass(0), "");
  EXPECT_EQ(shown, "Finished: 0");
  // After 6 seconds the pet with 5 is back. At 12 nothing is new, and at 72 the one with 60
  // follows; neither is announced twice.
  EXPECT_EQ(pass(6), "Back");
  EXPECT_EQ(shown, "Finished: 1");
  EXPECT_EQ(pass(6), "");
  EXPECT_EQ(pass(60), "Back");
  EXPECT_EQ(pass(60), "");
  EXPECT_EQ(shown, "nothing");
}

}  // namespace
}  // namespace Kelvo
