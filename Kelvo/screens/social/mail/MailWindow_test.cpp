/*
 * Tests the mail screen at two levels. A table of cases feeds MailSchema records to MailDescTool
 * and compares the title and message it builds. The window tests run against a scripted server:
 * handlers answer the requests, the test taps buttons and then inspects what was sent. The inbox
 * is shared state, since the test fills a list that the Mail_GetList handler returns, so mails
 * have to be added before the window asks for them. Results arrive some frames later, which is why
 * many checks go through wait.
 */
#include "Kelvo/screens/social/mail/MailWindow.h"

#include "engine/ui/Image.h"
#include "engine/ui/TextInput.h"
#include "host/World.h"
#include "Kelvo/screens/social/mail/MailDescTool.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace Kelvo {
namespace {

// Loads the tables that names and texts are looked up in. The destructor takes them out of use
// again, so the next test does not inherit them.
struct MailTexts : KelvoTest {
  MailTexts() { host::loadWorld("build/world", "data/shields.json"); }
  ~MailTexts() override { Data::use(nullptr); }
};

TEST_F(MailTexts, BuildsTheTextsOfEachType) {
  // Each entry is table, key and text, and the expected strings below are built from these. The
  // order of placeholders matters: "{2} on {1}.{0}." becomes "The king on 9.3." for 9 March, so
  // {0} is the month, {1} the day and {2} the name of the boss.
  withTexts({{"mailtitle", "notice", "News"},
             {"mailtitle", "eventreward", "A present: {0}"},
             {"mailtitle", "questreward", "For {0}"},
             {"mailtitle", "dungeonreward", "Won in {0}"},
             {"mailtitle", "6", "Six"},
             {"mailtitle", "proposerejected", "{0} said no"},
             {"mailtitle", "pemmik.notitle", "A coupon"},
             {"mailtitle", "pemmik.message", "{0} of {1}"},
             {"mailmsg", "expiredinfo", "[{0}]"},
             {"mailmsg", "guildraidreward2", "{2} on {1}.{0}."},
             {"mailmsg", "gift", "Gift: {0}"},
             {"mailmsg", "eventreward", "Dear {0}"},
             {"translations", "welcome", "Hola"},
             {"questnames", "99", "soup"},
             {"fieldnames", "hollow", "the hollow"},
             {"itemnames", "hppotion_01", "Potion"},
             {"petnames", "wolf", "Wolf"},
             {"vehiclenames", "pony", "Pony"},
             {"storenames", "vestrecipe", "<b>A\nsecret</b>"},
             {"characternames", "hollowking", "The king"}});
  using enum MailType;
  // An item is referred to by "I/" and the number of its enum value. The row with "I/potion" shows
  // that a name in place of the number gives an empty message.
  auto potion = format("I/{0}", int(ItemType::HPPotion_01));
  // The key after the dot is written in mixed case but must still find "hollowking". The row
  // "today/HollowKing" lacks the dot and expects an empty message.
  auto noon = format("{0}/x.HollowKing", DateTime(2024, 3, 9, 12, 0, 0).ticks());
  // A coupon mail takes its texts from this JSON in the reward: "{0} of {1}" turns into "Cake of
  // Ann". ThaiDelivery takes its message from it too, so "Eat!" replaces "There".
  constexpr auto coupon = R"([{"type":"message","sender":"Ann","title":"Cake","message":"Eat!"}])";
  // title, msg, reward and quest go into the mail; reads and says are the title and message
  // expected from it. reads may point into potion, so potion has to outlive the table. In the
  // ExpiredInfo rows the letter before the slash picks the name table: "P/wolf" gives "[Wolf]", an
  // unknown letter gives "[]", and a msg that is no number, such as "soon", gives no message at
  // all.
  const struct {
    MailType type;
    Text title, msg, reward;
    int quest;
    const char *reads, *says;
  } cases[] = {
      {Normal, "Hi", "There", "", 0, "Hi", "There"},
      {Normal, "<size=500>Hi", "1 < 2 <sprite=3>", "", 0, "Hi", "1 < 2 "},
      {OperationTool, "<b>Hi</b>", "There", "", 0, "<b>Hi</b>", "There"},
      {Notice, "Hi", "There", "", 0, "News", "There"},
      {MailType(6), "Hi", "There", "", 0, "Six", "There"},
      {EventReward, "Bea", "There", "", 0, "A present: Bea", "Dear Bea"},
      {EventReward, "Welcome", "There", "", 0, "A present: Hola", "Dear Hola"},
      {ProposeRejected, "Welcome", "", "", 0, "Welcome said no", ""},
      {QuestReward, "", "", "", 99, "For soup", ""},
      {DungeonReward, "hollow", "", "", 0, "Won in the hollow", ""},
      {ExpiredInfo, potion, "1700000000", "", 0, potion.c_str(), "[<color=#ffffff>Potion</color>]"},
      {ExpiredInfo, potion, "soon", "", 0, potion.c_str(), ""},
      {ExpiredInfo, "I/potion", "17", "", 0, "I/potion", ""},
      {ExpiredInfo, "P/wolf", "17", "", 0, "P/wolf", "[Wolf]"},
      {ExpiredInfo, "V/pony", "17", "", 0, "V/pony", "[Pony]"},
      {ExpiredInfo, "X/pony", "17", "", 0, "X/pony", "[]"},
      {ExpiredInfo, "pony", "17", "", 0, "pony", "[]"},
      {GuildRaidReward, "", noon, "", 0, "", "The king on 9.3."},
      {GuildRaidReward, "", "today", "", 0, "", " on .."},
      {GuildRaidReward, "", "today/HollowKing", "", 0, "", ""},
      {Gift, "", "vestrecipe", "", 0, "", "Gift: Asecret"},
      {Gift, "", "sold out", "", 0, "", "Gift: "},
      {PemmikCoupon, "Hi", "There", coupon, 0, "Cake of Ann", "There"},
      {PemmikCoupon, "Hi", "There", R"({"type":"message"})", 0, "A coupon", "There"},
      {PemmikCoupon, "Hi", "There", "", 0, "Hi", "There"},
      {ThaiDelivery, "Hi", "There", "", 0, "Hi", ""},
      {ThaiDelivery, "Hi", "There", coupon, 0, "mailtitle@thaidelivery.message", "Eat!"},
  };
  // Two rows are easy to misread. "Welcome" is translated to "Hola" for EventReward but stays as
  // it is for ProposeRejected, where it is the name of a player. In the Gift row the store name
  // loses its tags and its line break, so "<b>A\nsecret</b>" becomes "Asecret".
  for (auto& row : cases) {
    MailSchema mail;
    mail.type = row.type;
    mail.title = row.title;
    mail.msg = row.msg;
    mail.reward = row.reward;
    mail.questId = row.quest;
    EXPECT_EQ(MailDescTool::BuildTitle(mail), row.reads);
    EXPECT_EQ(MailDescTool::BuildMessage(mail), row.says) << toText(row.type) << " " << row.title.str();
  }
}

// Fixture with a server that knows one inbox. Whatever a Mail_GetList request asks for, the reply
// holds the complete stored list.
struct MailWindowTest : ScreenTest {
  MailWindowTest() {
    host::loadWorld("build/world", "data/shields.json");
    // The reply does not change the stored list, so a row that disappears after a delete was
    // removed by the client itself.
    server.on<Mail_Delete>([](auto&) { return make<Mail_Delete::Result>(); });
    server.on<Mail_GetList>([stored = stored](auto&) {  // a copy, since requests may arrive after the test has ended
      auto reply = make<Mail_GetList::Result>();
      reply->mails = *stored;
      return reply;
    });
  }
  ~MailWindowTest() override { Data::use(nullptr); }
  // createSec grows with the id, so a mail with a higher id is newer and stands further up: id 5
  // gets 105.
  void add(uint64_t id, const Text& reward = {}, const Text& chest = "") {
    auto mail = mails.add(make<MailSchema>(id, 7));
    mail->type = MailType::Normal;
    mail->createSec = uint32_t(100 + id);
    mail->reward = reward;
    mail->chestid = chest;
  }
  // "3* take" is a new mail with a reward.
  std::string rows() {
    std::string text;
    for (auto& cell : window->list->grid->Objs()) {
      // The grid may hold empty or hidden cells, which are not rows the player sees.
      if (!cell || !cell->activeInScene()) continue;
      auto row = cell->get<MailItemWidget>();
      text += format("{0}{1} {2}, ", row->mail()->Id, row->newMark->active() ? "*" : "",
                     row->Btn_Receive->isActiveAndEnabled() ? "take" : "delete");
    }
    return text;
  }
  // The result of wait is not checked, because the comparison after it fails with the actual rows
  // if the expected ones never appeared.
  void show(const std::string& expected) {
    window = &open<MailWindow>("ui/windows/MailWindow");
    wait([&] { return rows() == expected; });
    EXPECT_EQ(rows(), expected);
  }
  const std::shared_ptr<MailStock::Mails> stored = std::make_shared<MailStock::Mails>(empty);
  // Bound to *stored, so it must be declared after it.
  MailStock::Mails& mails = *stored;
  MailWindow* window = nullptr;
};

TEST_F(MailWindowTest, DeletingAllKeepsMailsWithAttachments) {
  // Mail 1 has nothing attached, 2 has a reward and 3 a chest. Mails 4 and 5 have a chest id and a
  // reward that lead to no take button. Their rows offer delete, yet deleting all must spare them,
  // since something is attached.
  add(1);
  add(2, "{}");
  add(3, "", "chest_feast");
  add(4, "", "chest_of_tomorrow");
  add(5, "?");
  show("5* delete, 4* delete, 3* take, 2* take, 1* delete, ");
  // The newest mail is on top, so index 2 after 5 and 4 is mail 3, the one with the chest.
  auto& chest = *window->list->grid->Objs()[2]->get<MailItemWidget>();
  EXPECT_TRUE(chest.rewardIcon->isActiveAndEnabled());
  EXPECT_FALSE(chest.Btn_Delete->node().active());
  tap(chest.rewardIcon->node());
  EXPECT_TRUE(chest.rewardDetail->active());
  tap(*chest.rewardDetail);
  EXPECT_FALSE(chest.rewardDetail->active());
  tap(window->list->Btn_DeleteAll->node());
  EXPECT_EQ(sent<Mail_Delete>()->mailUids, List<uint64_t>{1});
  EXPECT_TRUE(wait([&] { return rows() == "5* delete, 4* delete, 3* take, 2* take, "; })) << rows();
  // No mail without an attachment is left, so a second press must not send a request with an empty
  // list.
  tap(window->list->Btn_DeleteAll->node());
  EXPECT_TRUE(server.take<Mail_Delete>().empty());
  // Mail 4 was spared above but can still be deleted on its own.
  tap(window->list->grid->Objs()[1]->get<MailItemWidget>()->Btn_Delete->node());
  EXPECT_EQ(sent<Mail_Delete>()->mailUids, List<uint64_t>{4});

  window->Close();
  // Both sides have to be emptied, the server's list here and the client's stock below, or old
  // mails would show up again. Mail 5 then comes back without its mark, because it was already
  // shown in the first window.
  mails = empty;
  MailStock::ClearMails();
  add(5);
  add(6);
  show("6* delete, 5 delete, ");

  MailStock::OnNewMail(200, 20);
  ASSERT_TRUE(wait([&] { return window->list->hasMoreObj->active(); }));
  // Pulls the list and looks for a request that starts at 105, the createSec of mail 5, which is
  // the oldest one shown. It runs again and again inside wait, because an early pull may come
  // before that mail is there.
  auto asksForOlder = [&] {  // returns true once the newest mails have arrived
    window->list->grid->scroll->onChanged.raise(Vector2(0, -0.1f));
    auto asked = server.take<Mail_GetList>();
    return !asked.empty() && asked.back()->startTime == 105;
  };
  EXPECT_TRUE(wait(asksForOlder)) << "pulling the list up must request older mails";
}

TEST_F(MailWindowTest, RepeatedPressesOnTakeDontDeleteTheNextLetter) {
  // Confirms each requested mail as taken, so the client may remove its row.
  server.on<Mail_ReceiveReward>([](const Mail_ReceiveReward& request) {
    auto reply = make<Mail_ReceiveReward::Result>();
    for (auto id : request.mailUids) {
      auto taken = reply->results.add(make<Mail_ReceiveReward::ResultElem>());
      taken->mailUid = id;
    }
    return reply;
  });
  add(1);
  add(2, "{}");
  show("2* take, 1* delete, ");
  // The cell is reused: once mail 2 is gone, the same cell shows mail 1, and its delete button
  // sits where the player was just pressing.
  auto& first = *window->list->grid->Objs()[0]->get<MailItemWidget>();
  tap(first.Btn_Receive->node());
  ASSERT_TRUE(wait([&] { return rows() == "1* delete, "; })) << rows();
  // These presses are 0.3 apart and must have no effect. Before the press after the loop the gap
  // is 0.3 + 0.3 = 0.6, and that one must delete mail 1.
  for (int i = 0; i < 5; ++i) {
    tap(first.Btn_Delete->node());
    frame(0.3f);
  }
  EXPECT_TRUE(server.take<Mail_Delete>().empty());
  frame(0.3f);
  tap(first.Btn_Delete->node());
  EXPECT_EQ(sent<Mail_Delete>()->mailUids, List<uint64_t>{1});
}

TEST_F(MailWindowTest, AttachmentsCanBeTakenFromTheirPreview) {
  RewardInfo reward;
  reward.points->Add(RewardType::Gold, 5);
  add(2, JsonSerialize::serializeToJson(reward, {.enumNumbers = true}));
  show("2* take, ");
  // Looks the cell up anew on each call, since the arrival of a mail changes which row belongs to
  // which mail.
  auto rowAt = [&](int place) { return window->list->grid->Objs()[place]->get<MailItemWidget>(); };
  tap(rowAt(0)->rewardIcon->node());
  EXPECT_TRUE(rowAt(0)->rewardDetail->active());
  auto newer = make<MailSchema>(3, 7);
  // Later than the 102 of mail 2, so the new mail takes the top row and mail 2 moves from place 0
  // to place 1.
  newer->createSec = 200;
  MailStock::addMails({newer});
  frame();
  EXPECT_FALSE(rowAt(0)->rewardDetail->active()) << "the preview must not stay on the row of a new mail";
  tap(rowAt(1)->rewardIcon->node());
  // The button inside the preview must take mail 2, although its row has moved since the preview
  // was first opened.
  tap(*rowAt(1)->rewardDetail->findBelow("Btn_Detail"));
  EXPECT_EQ(sent<Mail_ReceiveReward>()->mailUids, List<uint64_t>{2});
}

TEST_F(MailWindowTest, ShowsTheTextForAnEmptyListOnlyAfterTheReply) {
  MailStock::OnNewMail(200, 20);
  // Replaces the handler of the fixture.
  server.on<Mail_GetList>([](auto&) { return Ref<Mail_GetList::Result>(); });  // the reply is late
  auto& list = *open<MailWindow>("ui/windows/MailWindow").list;
  frame();
  // As long as the reply is missing, the list must neither claim to be empty nor offer buttons for
  // mails it does not have.
  for (auto* part : {&list.Btn_DeleteAll->node(), list.hasMoreObj.get(), list.grid->nothing.get()})
    EXPECT_FALSE(part->active()) << part->name;
  MailStock::clearRequestFlag();
  EXPECT_TRUE(wait([&] { return list.grid->nothing->active(); }));
}

TEST_F(MailWindowTest, OpensLettersToPlayersAndToTheOwnGuild) {
  // The buttons below open further windows, which get a manager and a root node to live under.
  auto& manager = create("manager", &canvas.node()).add<WindowManager>();
  manager.root = create("windows", &manager.node()).add<WidgetWindow>();
  auto& window = open<MailWindow>("ui/windows/MailWindow");
  window.Show(true);
  EXPECT_FALSE(window.Btn_WriteToGuild->node().active()) << "there is no guild";
  tap(window.Btn_Write->node());
  ASSERT_TRUE(wait([] { return bool(find<MailWriteMsgWindow>()); }));
  find<MailWriteMsgWindow>()->Close();
  auto guild = make<GuildJoinStateSchema>();
  guild->guildId = 5;
  guild->memberType = GuildSchema::MemberType::Member;
  Session::instance->setGuildJoinState(guild);
  // The guild was joined while the window was open. Showing it again makes the button for guild
  // letters appear.
  window.Show(true);
  tap(window.Btn_WriteToGuild->node());
  EXPECT_TRUE(wait([] { return bool(find<MailWriteGuildWindow>()); }));
}

TEST_F(MailWindowTest, MailNeedsTitleTextAndReceiver) {
  // The first request is answered with NoReceiver. The exchange in the handler then leaves None
  // behind, so the second request succeeds.
  auto error = Mail_SendMsg::Error::NoReceiver;
  server.on<Mail_SendMsg>([&](auto&) {
    auto reply = make<Mail_SendMsg::Result>();
    reply->error = std::exchange(error, Mail_SendMsg::Error::None);
    return reply;
  });
  auto& letter = open<MailWriteMsgWindow>("ui/windows/MailWriteMsgWindow");
  // Send is pressed before each field is filled, that is with nothing, with a title, and with
  // title and text. None of these may reach the server; the press after the loop is the first with
  // all three.
  for (auto& [field, text] :
       {std::pair(letter.title, "Party"), {letter.msg, "Come at noon!"}, {letter.receiver, "Bea"}}) {
    tap(letter.Btn_Send->node());
    EXPECT_TRUE(server.take<Mail_SendMsg>().empty());
    field->setText(text);
  }
  tap(letter.Btn_Send->node());
  auto mail = sent<Mail_SendMsg>();
  EXPECT_EQ(format("{0}, {1}: {2}", mail->title, mail->receiverName, mail->msg), "Party, Bea: Come at noon!");
  // After the failed reply the input must be free again, as the player has to correct the name in
  // the same window.
  EXPECT_TRUE(wait([] { return !CustomRaycaster::IsLocked(); }));
  EXPECT_TRUE(find<Toast>());
  EXPECT_TRUE(letter.isActive());
  EXPECT_EQ(letter.title->text(), "Party") << "must stay open after a wrong name";
  frame(6);
  // This time the reply has no error, so the letter closes and its fields start empty next time.
  tap(letter.Btn_Send->node());
  EXPECT_TRUE(wait([&] { return !letter.isActive(); }));
  EXPECT_EQ(letter.title->text(), "");
}

}  // namespace
}  // namespace Kelvo
