/*
 * Runs the guild management screens against a test server and checks both what they show and which
 * requests they send. The fixture joins a guild with a given rank, opens the window and hands out
 * its management part. Tests then edit the guild data in DataStore directly, redraw with
 * Invalidate and frame, and read the widgets or the sent messages. The union tests fill DataStore
 * through ally, while the last test checks sorting alone and needs no window.
 */
#include "Kelvo/screens/guild/managing/GuildManagerWindow.h"

#include "engine/assets/Texture.h"
#include "engine/platform/Files.h"
#include "engine/platform/TestDevice.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/assets/TextureUpDownLoader.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildWindowTest.h"
#include "Kelvo/screens/guild/managing/GuildManageBasicWidget.h"
#include "Kelvo/screens/guild/managing/GuildMarkChangeWidget.h"
#include "Kelvo/screens/guild/members/GuildMemberChangeWidget.h"
#include "Kelvo/screens/guild/unions/GuildUnionFilterWidget.h"
#include "Kelvo/screens/guild/unions/GuildUnionWindow.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"

namespace Kelvo {
namespace {

using UnionType = GuildUnionSchema::UnionType;

struct GuildManagerTest : GuildWindowTest {
  // The window must show the player's own guild before showGuildManage is called, and the extra
  // frame lets the pages draw before a test reads them.
  GuildManagerWindow& manage(MemberType rank = MemberType::Master) {
    joinAs(rank);
    auto& window = open();
    EXPECT_TRUE(shows(window, own));
    window.showGuildManage(own);
    frame();
    return *window.manage;
  }
  // Fetches the guild info anew on each call, so tests change and check the data that DataStore
  // holds at that moment.
  static Ref<GuildSchema> face() { return DataStore::instance->getGuild(own)->info; }
  // The other guild is the sender and the player's guild the receiver, so a union of type Request
  // counts as a received one. The uid also goes to UnionComplete as its second argument, which
  // makes a lower uid an older union.
  static void ally(uint64_t uid, uint64_t with, UnionType type = UnionType::Complete) {
    auto one = make<GuildUnionSchema>();
    one->unionUid = uid;
    one->fromGuildId = with;
    one->toGuildId = own;
    one->UnionComplete(type, uint32_t(uid));
    DataStore::instance->putUnion(one);
  }
};

TEST_F(GuildManagerTest, KeepsTypedTextButResetsUnsavedTabs) {
  auto& window = manage();
  auto& page = *window.basic;
  // Levels are expected to round down to a step of the page: 49 shows 40, 35 shows 30, and 19 is
  // below the lowest step and shows 0. Join type 7 must show as 0, since 7 % 7 is 0, while 0, 1
  // and 2 show unchanged.
  struct {
    int limit, shown, joinType;
  } cases[] = {{50, 50, 7}, {49, 40, 0}, {35, 30, 1}, {20, 20, 2}, {19, 0, 1}};
  for (auto& [limit, shown, joinType] : cases) {
    face()->joinReqLevel = limit;
    face()->joinType = GuildSchema::JoinType(joinType);
    window.Invalidate();
    frame();
    EXPECT_EQ(page.getLimitLevel(), shown) << limit;
    EXPECT_EQ(int(page.getJoinType()), joinType % 7);
  }

  face()->notice = "Be kind";
  window.Invalidate();
  frame();
  EXPECT_EQ(page.input_notice->text(), "Be kind") << "must show the new notice, since the player has typed nothing";
  page.input_notice->setText("Be <b>bold");
  tap(page.LimitLv_50->node());
  frame();
  EXPECT_EQ(page.getLimitLevel(), 50);
  window.Invalidate();  // as after any change of the hero
  frame();
  // The tap on 50 was not saved, so the redraw goes back to the guild's own level, which is still
  // 19 from the last case and shows as 0.
  EXPECT_EQ(page.getLimitLevel(), 0);
  tap(page.Btn_Save->node());
  // The typed notice survived the redraw but lost its tag. The 0 and 1 are the level and join type
  // left by the last case, 19 and 1.
  auto wish = sent<GuildChangeOption>();
  EXPECT_EQ(format("{0} {1} {2}", wish->notice, wish->limitLevel, int(wish->joinType)), "Be bold 0 1");
  // The guild's notice is still the old one, so opening the window again must replace the typed
  // text with it.
  window.Show(true);
  EXPECT_EQ(page.input_notice->text(), "Be kind");

  // The small editor must send the exact level. Rounding as on the page would turn 35 into 30
  // although the player never touched it.
  face()->joinReqLevel = 35;
  auto& quick = ScreenTest::open<GuildInfoChangeWidget>("ui/windows/GuildInfoChangeWidget");
  quick.Set(own);
  quick.Show(true);
  quick.OnConfirm();
  EXPECT_EQ(sent<GuildChangeOption>()->limitLevel, 35);
}

TEST_F(GuildManagerTest, SubMasterCantChangeTheRankOfAnother) {
  auto& window = manage(MemberType::SubMaster);
  std::string story;
  // A choice of -1 leaves the dropdown alone, so that call confirms whatever Set has selected. The
  // story collects a word only when a rank is really passed on.
  auto ask = [&](MemberType rank, int choice) {
    window.change->Set(
        memberOf(8, rank), [&](auto&, MemberType chosen) { story += std::string(toText(chosen)) + " "; }, [](auto&) {});
    window.change->Show(true);
    if (choice >= 0) window.change->memberTypeDrop->setValue(choice);
    window.change->OnConfirm();
  };
  // For another SubMaster nothing is selected, so confirming reports nothing. An Elder confirmed
  // without a new choice reports nothing either, so the single word in the story comes from the
  // third call, where choice 1 is Member.
  ask(MemberType::SubMaster, -1);
  EXPECT_EQ(window.change->memberTypeDrop->value(), -1);
  ask(MemberType::Elder, -1);
  ask(MemberType::Elder, 1);
  EXPECT_EQ(story, "Member ");
}

TEST_F(GuildManagerTest, PaysOnlyOnceForAPhoto) {
  TestPlatform platform;
  module<TextureUpDownLoader>();
  auto photo = blankDevice.folder + "/owl.png";
  // The picker is answered with a real image on disk, because the chosen picture has to be loaded
  // before HasChanged turns true.
  files::write(photo, make<Texture>(8, 8)->toPng());
  auto& window = manage();
  face()->mark = 12345;
  window.basic->OnChangeMark();
  frame();
  auto& chooser = *window.basic->changeMark;
  EXPECT_FALSE(chooser.HasChanged());
  EXPECT_FALSE(chooser.customMark->selected->active()) << "the current photo must not count as a new selection";
  // With no photo picked yet this is the price of a built-in mark. Picking one selects
  // CustomMarkIdx, and cost then returns the other price.
  auto price = chooser.cost().point;
  tap(chooser.customMark->node());
  tap(chooser.uploadCustom->Btn_SelectPicture->node());
  platform.pictures->reply(photo);
  ASSERT_TRUE(wait([&] { return chooser.HasChanged(); }));
  EXPECT_NE(chooser.cost().point, price);

  // Answers the question with Yes if one appears, and returns whether it did.
  auto confirm = [&] {
    chooser.OnConfirm();
    bool isAsked = MessageWindow::isMessageWindowActive();
    if (isAsked) MessageWindow::GetMessageWindow()->Btn_Yes->onClick.raise();
    return isAsked;
  };
  EXPECT_TRUE(confirm());
  // The test sets no answer to RegisterPhoto, so the upload stays open. That keeps the second
  // confirm from asking, and no GuildChangeMark may go out before the photo has an id.
  EXPECT_TRUE(sent<RegisterPhoto>());
  EXPECT_FALSE(confirm()) << "must not ask again while a request is open";
  EXPECT_TRUE(server.take<GuildChangeMark>().empty());
}

TEST_F(GuildManagerTest, ChangesToABuiltInMark) {
  auto& window = manage();
  face()->mark = 3;
  window.basic->OnChangeMark();
  frame();
  auto& chooser = *window.basic->changeMark;
  // Built-in marks start at 1, so cells[2] is mark 3, the current one, and cells[4] is mark 5.
  // Tapping the current mark must not count as a change.
  auto cells = chooser.guildMarkGrid->Objs();
  tap(*cells[2]);
  EXPECT_FALSE(chooser.HasChanged());
  tap(*cells[4]);
  EXPECT_TRUE(chooser.HasChanged());
  // Echoes the requested mark, so the final check proves that 5 was sent and that the reply
  // reached DataStore.
  server.on<GuildChangeMark>([](auto& request) {
    auto reply = make<GuildChangeMark::Result>();
    reply->guildId = own;
    reply->idx = request.idx;
    return reply;
  });
  chooser.OnConfirm();
  MessageWindow::GetMessageWindow()->Btn_Yes->onClick.raise();
  EXPECT_TRUE(wait([&] { return !chooser.isActive(); }));
  EXPECT_EQ(face()->mark, 5u);
}

// --- unions

TEST_F(GuildManagerTest, RequestsADeletedAllyOnlyOnce) {
  joinAs(MemberType::Member);
  ally(1, 5);
  ally(2, 6);
  Ref<Node> top = make<Node>("");
  auto& filter =
      *copy(addPlain<GuildUnionFilterWidget>(*top, "filter").node(), &canvas.node()).get<GuildUnionFilterWidget>();
  // Collects requests over many frames, so a request repeated on each redraw would appear as
  // several groups in the text.
  auto questions = [&](int frames = 20) {
    std::string asked;
    for (int i = 0; i < frames; ++i) {
      settle();
      for (auto& request : server.take<GuildUnionReuqestInfo>()) asked += "(" + join(request->guildIds, " ") + ")";
    }
    return asked;
  };
  // The first request fails, which must not mark guilds 5 and 6 as already known.
  refuse<GuildUnionReuqestInfo>();
  filter.DoInvalidate();
  EXPECT_EQ(questions(), "(5 6)");
  server.on<GuildUnionReuqestInfo>([](auto&) {
    auto reply = make<GuildUnionReuqestInfo::Result>();
    // Guild 6 is left out of the reply, as a deleted guild would be. The next DoInvalidate may ask
    // for it once more, but not for guild 5, which is known by then.
    reply->guilds = {guild(5)};
    reply->guildsMemberCounts = {1};
    return reply;
  });
  filter.DoInvalidate();
  EXPECT_EQ(questions(), "(5 6)") << "must send the request again after an error";
  filter.DoInvalidate();
  EXPECT_EQ(questions(), "(6)");

  // The first cell is the ally 5 and starts selected, so one tap switches it off and mutes its
  // chat.
  auto cell = filter.unionListGrid->getFirst();
  EXPECT_TRUE(cell->get<GuildUnionFilterListItem>()->selected());
  tap(*cell);
  EXPECT_TRUE(DataStore::instance->IsUnionChatMuted(5));
}

TEST_F(GuildManagerTest, ShowsTheOldestAlliesAndRequestsToLeaders) {
  server.on<GuildUnionReuqestInfo>([](auto& request) {
    auto reply = make<GuildUnionReuqestInfo::Result>();
    reply->guilds = request.guildIds.convertAll(&guild);
    reply->guildsMemberCounts = request.guildIds.convertAll([](uint64_t) { return 1; });
    return reply;
  });
  joinAs(MemberType::Master);
  auto& window = open();
  ASSERT_TRUE(shows(window, own));
  auto& page = *window.unionPage;
  // A received request must offer the buttons to complete or reject it. Cancel and destroy must
  // stay hidden.
  ally(9, 20, UnionType::Request);
  window.showUnion();
  EXPECT_TRUE(page.unionList->isActive());
  EXPECT_TRUE(wait([&] { return bool(page.unionList->grid->getFirstActivated()); }));
  auto& row = *page.unionList->grid->getFirstActivated()->get<GuildUnionItemWidget>();
  EXPECT_TRUE(row.btnComplete->isActiveAndEnabled() && row.btnReject->isActiveAndEnabled());
  EXPECT_FALSE(row.btnCancel->isActiveAndEnabled() || row.btnDestroy->isActiveAndEnabled());
  tap(row.btnComplete->node());
  EXPECT_EQ(sent<GuildUnionComplete>()->unionUid, 9u);

  // Added out of order on purpose: the tabs must follow age, so union 1 with guild 11 comes first
  // and union 3 with guild 13 third.
  for (uint64_t uid : {4, 1, 3, 2}) ally(uid, 10 + uid);
  window.showUnion();
  EXPECT_TRUE(wait([&] { return page.Tab_UnionGuildList[2]->getText() == "Guild 13"; }));
  EXPECT_EQ(page.Tab_UnionGuildList[0]->getText(), "Guild 11");
  EXPECT_TRUE(wait([&] { return page.basic->isActive(); }));

  // One of the allies ends its union.
  auto end = make<GuildUnionDestroy::Result>();
  end->guildId = 11;
  end->unionUid = 1;
  server.push(end);
  ASSERT_TRUE(wait([] { return MessageWindow::isMessageWindowActive(); }));
  MessageWindow::GetMessageWindow()->Btn_Ok->onClick.raise();
  EXPECT_TRUE(shows(window, own));

  // Without allies, the page doesn't open for members.
  for (uint64_t uid : {2, 3, 4}) DataStore::instance->DeleteUnion(uid);
  joinAs(MemberType::Member);
  window.showUnion();
  EXPECT_FALSE(page.isActive());
  EXPECT_TRUE(shows(window, own));
}

TEST(GuildUnionList, FiltersSentAndReceivedRequests) {
  using Entry = GuildUnionWidget::Entry;
  List<Entry> entries = empty;
  // Seen from guild 5, unions 1 and 3 are sent, while 2 and 4 are received. Send and Receive put
  // the lowest changeTime first, giving 3 (10) before 1 (30) and 4 (5) before 2 (20). All gives 1
  // 2 3 4, the order of the input.
  for (auto [uid, from, time] : {std::tuple(1, 5, 30), {2, 6, 20}, {3, 5, 10}, {4, 7, 5}}) {
    Entry entry{make<GuildUnionSchema>()};
    entry.guildUnion->unionUid = uint64_t(uid);
    entry.guildUnion->fromGuildId = uint64_t(from);
    entry.guildUnion->toGuildId = from == 5 ? 9 : 5;
    entry.guildUnion->changeTime = uint32_t(time);
    entries.add(entry);
  }
  using enum GuildUnionWidget::SortType;
  for (auto [type, order] : {std::pair(All, "1 2 3 4"), {Send, "3 1"}, {Receive, "4 2"}})
    EXPECT_EQ(join(GuildUnionWidget::sorted(entries, type, 5).convertAll([](auto& entry) {
                return entry.guildUnion->unionUid;
              }),
                   " "),
              order);
}

}  // namespace
}  // namespace Kelvo
