/*
 * Checks the guild battle pages at two levels. GuildBattlePages opens a single page on a data
 * store filled by hand, scripts the server's replies or pushes news, and reads the labels and the
 * requests that were sent. GuildWars plays the game against a server that keeps its own guilds and
 * is moved forward by cheat commands. Data may reach the client some time after a step, so
 * expectations about it are wrapped in wait() instead of being read at once.
 */
#include "engine/ui/Label.h"
#include "host/World.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/guild/battles/GuildBattleFieldWindow.h"
#include "Kelvo/screens/guild/battles/GuildCastleBattleWindow.h"
#include "Kelvo/screens/guild/battles/GuildCastleBidWindow.h"
#include "Kelvo/screens/guild/battles/GuildExpDungeonWidget.h"
#include "Kelvo/screens/guild/battles/GuildPvPWidget.h"
#include "Kelvo/screens/guild/battles/GuildRaidsWidget.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildInfoWindow.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/screens/rewards/RewardPopUp.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {
namespace {

using MemberType = GuildSchema::MemberType;

// --- pages, with scripted server replies

struct GuildBattlePages : ScreenTest {
  static constexpr uint64_t own = 1, other = 2;
  // The store has to exist before replies are fed to it. Both guilds go in through onGuildInfo,
  // the store's entry for a server reply. Only guild 1 gets a join state, which makes it the
  // player's own guild, with 2 stones; guild 2 has 50.
  GuildBattlePages() {
    host::loadWorld("build/world", "data/shields.json");
    DataStore::init();
    for (auto [id, stones] : {std::pair(own, 2), {other, 50}}) {
      auto guild = make<GuildSchema>();
      guild->Id = id;
      guild->guildName = format("Guild {0}", id);
      guild->skylight = stones;
      guild->exp = 500;
      GuildGetBasicInfo::Result reply;
      reply.guildInfo = guild;
      reply.members = empty;
      DataStore::instance->onGuildInfo(reply);
      if (id == own) Session::instance->setGuildJoinState(make<GuildJoinStateSchema>(*guild, 7, MemberType::Master));
    }
  }
  // The store is held in a static instance, so it would outlast the fixture if it weren't released
  // here.
  ~GuildBattlePages() override {
    DataStore::release();
    Data::use(nullptr);
  }
  template <class W>
  W& page() {
    // The type's name doubles as the name of the template: page<GuildPvPWidget>() opens
    // ui/windows/GuildPvPWidget. Renaming a page class means renaming its template too.
    return open<W>(format("ui/windows/{0}", typeName<W>()));
  }
};

// Follows the page's onEnable and onDisable: opening, hiding, showing again and closing must each
// send a request with the right flag.
TEST_F(GuildBattlePages, SubscribesToCastlesWhileThePageIsVisible) {
  auto& page = this->page<GuildCastleBattleWindow>();
  EXPECT_TRUE(sent<CastleState_Subscribe>()->subscribe);
  // No castle state has arrived yet, so the page draws its unknown state, which writes a dash.
  EXPECT_EQ(page.tmp_phase->text(), "-");
  auto news = make<CastleStateNotify>();
  news->phase = CastleInfo::Phase::Prepase;
  auto castle = make<CastleStateNotify::Info>();
  // The page selects the table's first castle by itself. News about another castle only would
  // leave the selected one unknown, and the dash would stay.
  castle->castleId = Data::table<FieldTable>()->CastleBattleDatas.first()->id;
  castle->bidList = empty;
  news->castles = {castle};
  server.push(news);
  EXPECT_TRUE(wait([&] { return page.tmp_phase->text() != "-"; }));
  // Hides the parent node, not the page, so this covers a page that disappears without being
  // closed.
  canvas.node().setActive(false);
  EXPECT_FALSE(sent<CastleState_Subscribe>()->subscribe);
  canvas.node().setActive(true);
  EXPECT_TRUE(sent<CastleState_Subscribe>()->subscribe);
  page.Close();
  EXPECT_FALSE(sent<CastleState_Subscribe>()->subscribe);
}

TEST_F(GuildBattlePages, DisabledCastlesAreHidden) {
  auto& castles = Data::table<FieldTable>()->CastleBattleDatas;
  auto lock = make<ContentsLockInfoScheme>();
  lock->contentLockType = ContentLockType::Map;
  lock->lockSubInfo = castles.first()->id;
  lock->lockType = ContentsLockManager::LockType::Disable;
  // The lock has to be in place before the page opens, since Show() filters the castles when it
  // fills the grid.
  module<ContentsLockManager>().updateLockInfo(lock);
  auto& page = this->page<GuildCastleBattleWindow>();
  frame();
  // Counts active rows only, because a grid may keep inactive ones. With four castles in the
  // table, three rows must be visible.
  EXPECT_EQ(std::ranges::count_if(page.castleGrid->Objs(), [](auto& row) { return row->active(); }),
            castles.size() - 1);
}

TEST_F(GuildBattlePages, NewSeasonResetsTheGuildsResults) {
  auto reply = make<GetGuildPvPRanking::Result>();
  reply->rankings = {make<GuildPvPRankingInfo>()};  // of a deleted guild
  reply->myGuildPvPWin = 5;
  reply->myGuildPvPDraw = 3;
  reply->myGuildPvPLose = 1;
  reply->myGuildRank = 2;
  // Each request gets a fresh copy, so nothing the client does to one reply can show up in the
  // next.
  server.on<GetGuildPvPRanking>([=](auto&) { return make<GetGuildPvPRanking::Result>(*reply); });
  // Replaces the localized text with bare placeholders, so that 5 wins, 3 draws and 1 defeat read
  // "5 3 1" in whatever language the test runs.
  LocalData::GetTable<LocalStringTable>()->GetCategory("GuildWindow", true)->Add("season.battles", "{0} {1} {2}");
  auto& page = this->page<GuildPvPWidget>();
  auto shows = [&](const char* text) { return wait([&] { return page.tmp_winDrawLose->text() == text; }); };
  EXPECT_TRUE(shows("5 3 1"));
  // From now on the handler returns no ranking, so the zeros expected below can't come from a
  // second reply.
  server.on<GetGuildPvPRanking>([](auto&) { return nullptr; });
  auto news = make<GuildPvPStateNotify>();
  news->phase = GuildPvPSeasonPhase::InBattle;
  server.push(news);
  EXPECT_TRUE(shows("0 0 0"));
  // Adds up over several polls, since take() hands over a request only once. The total must reach
  // 2: one request for opening the page and one after the season's news.
  size_t asked = 0;
  EXPECT_TRUE(wait([&] { return (asked += server.take<GetGuildPvPRanking>().size()) == 2; }));
}

TEST_F(GuildBattlePages, RequestNewDataAfterChangesAndAtMidnight) {
  // Created before the page, so that whatever the page schedules on opening already uses the test
  // clock.
  TimeUtil::TestTickProvider clock;
  page<GuildExpDungeonWidget>();
  // take() also removes the requests that it returns, so each of the three checks needs a new one.
  auto isAsked = [&] { return wait([&] { return !server.take<GetGuildExpDungeonList>().empty(); }); };
  EXPECT_TRUE(isAsked());
  DataStore::instance->GuildInfoChanged.raise(false);
  EXPECT_TRUE(isAsked());
  // A full day plus a second passes the next midnight from any starting time: 15:00:00 becomes
  // 15:00:01 of the following day.
  clock.AddTestTick(ticksPerDay + ticksPerSecond);
  EXPECT_TRUE(isAsked());
}

TEST_F(GuildBattlePages, ShowHowBusyTheBattlefieldIs) {
  server.on<GuildBattleField_GetStatus>([](auto&) {
    auto reply = make<GuildBattleField_GetStatus::Result>();
    reply->playingCount = 4;
    return reply;
  });
  auto& window = page<GuildBattleFieldWindow>();
  // Compares with the text builder's result for 4 instead of a literal, so a new wording doesn't
  // break the test.
  EXPECT_TRUE(wait([&] { return window.dungeonStatus->text() == FieldDescTool::buildResourceDungeonStatus(4); }));
}

TEST_F(GuildBattlePages, ClosesEvenIfTheServerRefusesToLeaveTheQueue) {
  auto& window = page<GuildBattleFieldWindow>();
  server.on<GuildBattleField_StartBattle>([](auto&) { return make<GuildBattleField_StartBattle::Result>(); });
  server.on<GuildBattleField_Leave>([](auto& request) {
    auto error = make<ServerError>();
    // Ties the error to the request that it answers.
    error->reqPacketIdx = request.packetIdx;
    return error;
  });
  window.OnStart();
  ASSERT_TRUE(wait([&] { return window.state() == QueueWindow::State::Waiting; }));
  // The first attempt only asks to leave the queue, so the window stays open. It may close after
  // the refusal has arrived, which the next wait polls for.
  EXPECT_FALSE(window.Close());
  EXPECT_TRUE(wait([&] { return window.Close(); }));
  // Close() has been called several times by now, but the request to leave must have been sent
  // just once.
  EXPECT_EQ(server.take<GuildBattleField_Leave>().size(), 1u);
}

// --- the whole game

struct GuildWars : PlayTest {
  GuildWars() : PlayTest({.fullBags = true, .managers = true}) {}
  // Looks the guild up on each call, so the conditions polled by wait() read the store's present
  // state and not a reference kept from before.
  static Ref<DataStore::Guild> guild() { return DataStore::instance->getMyGuild(); }
  static GuildInfoWindow& pages() { return *GuildWindow::instance->info; }
  static Text toast() {
    auto toast = engine::find<Toast>();
    return toast ? toast->tmp_msg->text() : Text();
  }
  // Presses a button and returns whether it shows this refusal.
  bool refuses(const char* button, const char* why, const char* texts = "toasts") {
    // Gives up with false if the button never appears, so the failure is reported by the
    // expectation in the calling test.
    if (!wait([&] { return bool(seen(button)); })) return false;
    tap(*seen(button));
    return wait([&] { return toast() == LocalStringMgr::getString(texts, why); }, 10);
  }
  // Returns when the server has replied. Changes that the command causes may reach the client
  // later, so callers wait for the effect they need. A failed ASSERT leaves only this helper, not
  // the test that called it.
  void command(const char* word, const char* arg = "") {
    bool done = false;
    auto request = make<CheatServerCommand>();
    request->cmd = word;
    request->arg0 = arg;
    Callback<CheatServerCommand::Result&> onReply = [&](auto&) { done = true; };
    NetMsgExtension::Request(request, onReply);
    ASSERT_TRUE(wait([&] { return done; })) << lastLines();
  }
  // Joins a guild of simulated players, and makes the player its master.
  void lead(const char* name, int stones) {
    // The tests reach the server's guilds only from within its loop: call() brings a result back,
    // while post() just hands over work, which therefore captures its values by copy.
    auto id = server->loop.call([&] { return server->guilds.find(Text(name))->id(); });
    GuildBasicWidget::Join(id, [] {});
    // The rank can be set only for a member, so joining has to be complete before the work below
    // is posted.
    ASSERT_TRUE(wait([] { return bool(Session::guildJoinState()); })) << lastLines();
    server->loop.post([this, id, stones, ann = Session::teamId()] {
      auto guild = server->guilds.find(id);
      server->guilds.setRank(*guild, ann, MemberType::Master);
      guild->info->info->skylight = stones;
      guild->info->info->exp = 100'000;  // enough for everything that a guild can open
    });
    // The new rank seen by the client is the sign that the posted work has run.
    ASSERT_TRUE(wait([] { return Session::guildJoinState()->memberType == MemberType::Master; }));
  }
};

TEST_F(GuildWars, PlaysARaidBidsForACastleAndClaimsTheSeasonReward) {
  enter();
  // Of 65 stones, 45 are left after the boss is called. Three more come in before the bid, and the
  // bid of 10 leaves 45 + 3 - 10 = 38.
  lead("Harbour", 65);
  WindowManager::open<GuildWindow>();
  press("Tab_Raids");
  press("raids/Item_01");
  press("Btn_CallTheBoss");
  ASSERT_TRUE(wait([] { return guild()->isRaidOpen(); })) << lastLines();
  EXPECT_TRUE(wait([] { return guild()->info->skylight == 45; }));
  EXPECT_TRUE(refuses("Btn_CallTheBoss", "raid.incooltime"));
  command("raid", "100");
  EXPECT_TRUE(wait([] { return !guild()->isRaidOpen() && seen("Btn_RewardsByMail"); })) << lastLines();
  press("Btn_WhoFought");
  press("fighters/Btn_Back");

  // The reward for the second place is a pet.
  press("Btn_RewardsByMail");
  press("Item_00/Btn_Receive");
  EXPECT_TRUE(wait([] { return !Session::getTeamInfo()->petList.isEmpty(); })) << lastLines();
  WindowManager::open<GuildWindow>(true);

  // Another guild has already bid for the same castle.
  press("Tab_Castles");
  auto& castles = *pages().castleBattle;
  // Selects the castle through the handler that the rows of the list call, so the test needn't
  // scroll to the last row.
  castles.onCastleSelected(Data::table<FieldTable>()->CastleBattleDatas.last());
  ASSERT_TRUE(wait([&] { return castles.castleState() && castles.castleState()->bidList.size() == 2; })) << lastLines();
  press("Btn_Bid");
  // Typing 1 and then 0 gives a bid of 10. The pad passes through 1 on the way, which may be below
  // the lowest bid.
  for (auto* digit : {"numPad/1", "numPad/0"}) press(digit);
  press("Btn_Offer");
  // Entry 0 is the first place, so the new bid must have moved ahead of the two that were there.
  EXPECT_TRUE(wait([&] { return castles.castleState()->bidList[0]->bid == 10; })) << lastLines();
  EXPECT_TRUE(wait([] { return guild()->info->skylight == 45 + 3 - 10; }));
  command("castlebattle.nextphase");
  // The siege button takes the place of the bid button as soon as the bidding phase is over, but
  // entering is still refused.
  EXPECT_TRUE(refuses("Btn_ToTheSiege", "castlebattle.cant_enter"));

  // A guild gets a rank by its first flag battle, and the reward for it after the season's battles.
  press("Tab_Season");
  EXPECT_TRUE(refuses("Btn_TakeTheReward", "guildpvp.notplayed"));
  // The id is read here, on the client's side, and copied into the work for the server. The battle
  // is a defeat, which shows that a rank doesn't need a victory.
  server->loop.post([this, id = guild()->info->Id] {
    server->guildBattles.addFlagBattle(*server->guilds.find(id), host::GuildBattles::Outcome::Defeat, "Millers", {});
  });
  command("guildpvp.nextphase");
  // Leaves the tab and comes back, so that the season page is shown anew after the change of
  // phase.
  press("Tab_Castles");
  press("Tab_Season");
  press("Btn_TakeTheReward");
  auto& team = *Session::getTeamInfo()->team;
  ASSERT_TRUE(wait([&] { return team.guildPvPRewardReceivedSeason == DataStore::instance->guildPvPSeason; }))
      << lastLines();
  // An open reward pop-up would be in the way of the next press.
  if (auto notice = MainUI::instance->popups.reward) notice->Close();
  EXPECT_TRUE(refuses("Btn_TakeTheReward", "guildpvp.alreadyclaimed"));
  for (int phases = 0; phases < 2; ++phases) command("guildpvp.nextphase");
  press("Btn_Fight");
  ASSERT_TRUE(wait([] { return bool(seen("GuildPvPWindow")); })) << lastLines();

  // Players who don't watch the siege see its result when the next bidding phase begins.
  EXPECT_FALSE(guild()->isCastleOwner());
  // Together with the single step made after the bid, these three lead from one bidding phase to
  // the next.
  for (int phases = 0; phases < 3; ++phases) command("castlebattle.nextphase");
  EXPECT_TRUE(wait([] { return bool(seen("CastleBattleResultPopUp")); })) << lastLines();
  EXPECT_TRUE(guild()->isCastleOwner());
}

TEST_F(GuildWars, RaidBossCanBeCalledAgainAfterItsCooldown) {
  enter();
  lead("Harbour", 100);
  auto open = [this](const char* page) {
    WindowManager::open<GuildWindow>();
    press(page);
  };
  // The second round can call the boss only because the first one ends by moving the clock forward
  // past the cooldown.
  for (int visit = 0; visit < 2; ++visit) {
    open("Tab_Raids");
    for (auto* button : {"raids/Item_01", "Btn_CallTheBoss", "Btn_Enter"}) press(button);
    ASSERT_TRUE(wait([] { return isIn("throneroom"); })) << lastLines();
    command("raid", "100");
    EXPECT_TRUE(rush([] { return bool(seen("Btn_Return")); })) << lastLines();
    press("Btn_Return");
    ASSERT_TRUE(wait([] { return isIn("camp"); })) << lastLines();
    command("time.add", "7200");
  }

  // A dungeon that was opened before midnight stays open.
  auto untilMidnight = TimeUtil::GetRemainUSec(TimeUtil::getNextGameDayUsec());
  command("time.add", std::to_string(untilMidnight - 60).c_str());
  open("Tab_Dungeons");
  for (auto* button : {"dungeons/Item_01", "Btn_OpenTheDungeon"}) press(button);
  ASSERT_TRUE(wait([] { return bool(seen("Btn_Enter")); })) << lastLines();
  command("time.add", "120");
  open("Tab_Dungeons");
  for (auto* button : {"dungeons/Item_01", "Btn_Enter"}) press(button);
  EXPECT_TRUE(wait([] { return isIn("rootcave"); })) << lastLines();
  // Long enough to use up the time in the dungeon, which must bring the player back without a
  // button.
  command("time.add", "1800");
  EXPECT_TRUE(wait([] { return isIn("camp"); })) << "must return to the field when the time is over" << lastLines();
}

}  // namespace
}  // namespace Kelvo
