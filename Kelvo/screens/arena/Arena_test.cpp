/*
 * Checks the arena, ranking and showdown screens with prepared server replies, a clock that the
 * tests move, and a sound player that counts loops. A typical test registers a reply, opens a
 * window, waits until the reply has visibly arrived, runs a frame for the redraw, and then reads
 * labels and active nodes. The replies often share objects with the test, so a later change to
 * such an object or variable changes what the server answers next.
 */
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "host/World.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/screens/arena/ArenaBoards.h"
#include "Kelvo/screens/arena/ArenaHistoryWindow.h"
#include "Kelvo/screens/arena/ArenaWindow.h"
#include "Kelvo/screens/arena/RankingWidget.h"
#include "Kelvo/screens/arena/RankRewardWidget.h"
#include "Kelvo/screens/arena/RankWindow.h"
#include "Kelvo/screens/arena/ShowDownSingleResultWindow.h"
#include "Kelvo/screens/arena/ShowDownSingleWindow.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

struct ArenaTest : ScreenTest {
  // Counts the looping sounds. They play until they are stopped.
  struct Sounds : SoundPlayer {
    struct Sfx : SfxHandle {
      void Stop(bool) override { destroyNow(node()); }
    };
    Live<SfxHandle> PlaySfx(const Text& id, bool loop) override {
      // Single sounds get no handle and aren't counted.
      if (!loop) return nullptr;
      auto& handle = create(id.str()).add<Sfx>();
      playing.push_back(handle);
      return handle;
    }
    int count() {
      // Stopping a sound destroys its node, which empties the reference held here. Such entries
      // are dropped before counting, so the result is the number of loops still running.
      std::erase_if(playing, [](auto& one) { return !one; });
      return int(playing.size());
    }
    std::vector<Live<Sfx>> playing;
  };

  ArenaTest() {
    host::loadWorld("build/world", "data/shields.json");
    clock.SetTestTick(0);
    auto texts = LocalData::GetTable<LocalStringTable>();
    // Replaces these texts with the bare value, so that the tests can compare numbers such as "66"
    // without the words around them.
    for (auto [category, key] :
         {std::pair("arena", "percent"), {"arena", "gained"}, {"arena", "amongbest"}, {"formatstr", "floor"}})
      texts->GetCategory(category, true)->Add(key, "{0}");
    // The player's own team has the id 7 in these tests. Records made with another id belong to
    // other players.
    team->arena = make<ArenaTeamSchema>(7);
    SoundPlayer::Instance = sounds.get();
  }
  ~ArenaTest() override {
    // The pointer is global, while the sounds belong to this fixture. It would dangle in the next
    // test if it weren't cleared.
    SoundPlayer::Instance = nullptr;
    Data::use(nullptr);
  }
  template <class W>
  W& open() {
    return ScreenTest::open<W>(format("ui/windows/{0}.template", typeName<W>()));
  }
  // Clicks the button and returns the text of the toast, or an empty string if there is none.
  static std::string refusal(Live<Button> button) {
    button->node().get<ButtonHandler>()->onClick();
    auto toast = engine::find<Toast>();
    std::string text = toast ? toast->tmp_msg->text().str() : "";
    // Removed at once, or the next call would find this toast and report it for a button that
    // showed none.
    if (toast) destroyNow(toast->node());
    return text;
  }
  static std::string toast(const char* key) { return LocalStringMgr::getString("toasts", key).str(); }

  TimeUtil::TestTickProvider clock;
  Ref<Sounds> sounds = make<Sounds>();
};

TEST_F(ArenaTest, ClaimButtonExplainsWhyThereIsNoReward) {
  auto lastRank = make<RankSchema>(7);
  // The reply holds the same lastRank object as the test, so each case sets its rank by writing to
  // that object before it opens the window.
  server.on<Arena_GetInfo>([&](auto&) {
    auto reply = make<Arena_GetInfo::Result>();
    reply->myRanking = 12;
    reply->lastRank = lastRank;
    return reply;
  });
  // The clock stands in game week 0, so `claimed` is 0 for a reward taken this week and -1 for one
  // still open. The second case fails both checks and expects the toast about the claim. The third
  // still shows its reward although it has been claimed, and the last expects no refusal at all.
  struct {
    uint32_t place;
    int claimed;
    const char* refusal;
    bool hasReward;
  } cases[] = {{0, -1, "arena.claimreward.noreward", false},
               {0, 0, "arena.claimreward.alreadyclaimed", false},
               {57, 0, "arena.claimreward.alreadyclaimed", true},
               {5000, -1, "", true}};
  for (auto& [place, claimed, why, hasReward] : cases) {
    lastRank->ranking = place;
    team->arena->claimedSeason = claimed;
    auto& window = open<ArenaWindow>();
    // The ranking label is hidden until the reply brings rank 12, so its appearance proves that
    // the reply was handled. The frame after it redraws the claim button and the reward.
    EXPECT_TRUE(wait([&] { return window.arenaState->tmp_ranking->node().active(); }));
    frame();
    EXPECT_EQ(refusal(window.Btn_ClaimReward), *why ? toast(why) : "") << place;
    EXPECT_EQ(window.myReward->node().active(), hasReward) << place;
    // Exactly one of the reward and the "no reward" text may be visible.
    EXPECT_NE(window.myRewardEmpty->active(), hasReward) << place;
    destroyNow(window.node());
  }
}

TEST_F(ArenaTest, NewWeekRequestsTheRanksAgain) {
  open<ArenaWindow>();
  EXPECT_TRUE(sent<Arena_GetInfo>());
  // A week and a second lead into the next game week, wherever in the week the clock stood.
  clock.AddTestTick(7 * ticksPerDay + ticksPerSecond);
  frame();
  EXPECT_TRUE(sent<Arena_GetInfo>());
  // Another redraw in the same week. The first request has already stored the new week, so this
  // one must stay silent.
  frame();
  EXPECT_TRUE(server.take<Arena_GetInfo>().empty()) << "must be requested only once";
}

TEST_F(ArenaTest, ReopensWithTheRewardPanelClosed) {
  auto& window = open<ArenaWindow>();
  window.onShowRewarInfo(true);
  // The lobby is hidden while its reward panel is open, without a call that closes the panel
  // first.
  window.Show(false);
  window.Show(true);
  EXPECT_FALSE(window.rewardWidget->isActive());
}

TEST_F(ArenaTest, ClosingTheLobbyFirstLeavesTheQueue) {
  team->arena->win = 2;
  team->arena->lose = 1;
  auto& window = open<ArenaWindow>();
  // 2 wins in 3 duels are 66.7 percent, which is rounded down.
  EXPECT_EQ(window.arenaState->tmp_winRate->text(), "66");
  window.EnterArenaQueue();
  window.EnterArenaQueue();
  frame();
  EXPECT_TRUE(window.finding->active());
  EXPECT_EQ(sounds->count(), 1);
  EXPECT_TRUE(sent<ArenaQueue_Enqueue>());
  EXPECT_FALSE(window.Close());
  EXPECT_TRUE(sent<ArenaQueue_Dequeue>());
  // The second EnterArenaQueue() above must not have sent a request of its own.
  EXPECT_TRUE(server.take<ArenaQueue_Enqueue>().empty());
  frame();
  EXPECT_TRUE(window.Btn_GameStart->node().active());
  EXPECT_EQ(sounds->count(), 0);

  window.EnterArenaQueue();
  canvas.node().setActive(false);  // as when the scene ends without closing the window
  EXPECT_EQ(sounds->count(), 0);
  canvas.node().setActive(true);
  // Disabling the window ended its sound but left it in the queue. Without this call the next
  // Close() would leave the queue and return false.
  window.LeaveArenaQueue();
  EXPECT_TRUE(window.Close());
}

TEST_F(ArenaTest, DuelWithoutRatingChangeIsADraw) {
  auto& row = addPlain<ArenaHistoryItem>(canvas.node(), "row");
  // The ratings decide before the `win` flag does: the last case has it set, but 1200 to 1200
  // counts as a draw. The texts are after minus before, so 1185 to 1201 gives "16" without a plus.
  struct {
    int before, after;
    bool win;
    const char *mark, *moved;
  } cases[] = {{1200, 1185, false, "lost", "-15"}, {1185, 1201, true, "won", "16"}, {1200, 1200, true, "draw", "0"}};
  for (auto& [before, after, win, mark, moved] : cases) {
    auto duel = make<ArenaHistorySchema>();
    duel->scoreBefore = before;
    duel->scoreAfter = after;
    duel->win = win;
    duel->opponentRaceType = "Crusader";
    row.Set(duel);
    // The names and numbers of all visible nodes are joined. Since the row is reused, a mark left
    // over from the case before would give something like "wonlost" and fail.
    std::string marks, numbers;
    for (auto& node : {row.win, row.lose, row.draw})
      if (node->active()) marks += node->name;
    for (auto& label : {row.tmp_rankingUpLabel, row.tmp_rankingDownLabel, row.tmp_rankingStayLabel})
      if (label->node().active()) numbers += label->text().str();
    EXPECT_EQ(marks, mark);
    EXPECT_EQ(numbers, moved);
  }
}

// --- rankings

TEST_F(ArenaTest, LookShowsThePlayerOfTheRow) {
  MainUI::instance = create("ui").add<MainUI>();
  auto& row = UiTest::addPlainCopy<ArenaOpponentWidget>(canvas.node());
  // The id is unlike the player's own 7, so the request below can only have taken it from this
  // entry.
  auto entry = make<RankSchema>(1001);
  row.Set(entry);
  frame();
  tap(row.Btn_view->node());
  EXPECT_EQ(sent<GetDetailTeamInfo>()->id, 1001u);
}

TEST_F(ArenaTest, ClaimingASeasonRewardCallsTheLobby) {
  auto& panel = UiTest::addPlainCopy<RankRewardWidget>(canvas.node());
  bool claimed = false;
  // In the arena lobby this callback is DoClaimReward(), which sends the request.
  panel.Set(3, List<Text>{"goal_1"}, [&] { claimed = true; });
  frame();
  tap(panel.Btn_Claim->node());
  EXPECT_TRUE(claimed);
}

TEST_F(ArenaTest, RanksAreShownAsMedalsOrNumbers) {
  auto& place = addPlain<RankingWidget>(canvas.node(), "place");
  // An empty text stands for a medal. The cases sit on both edges of the medal ranks 1 to 3, and 0
  // is a player without a rank.
  for (auto& [rank, text] : {std::pair(0, "-"), {1, ""}, {3, ""}, {4, "4"}}) {
    place.Set(uint32_t(rank));
    EXPECT_EQ(place.img->node().active(), !*text) << rank;
    EXPECT_EQ(place.tmp_txt->node().active() ? place.tmp_txt->text().str() : "", text) << rank;
  }
}

TEST_F(ArenaTest, OwnRankIsShownWhileItsEntryIsOutOfView) {
  // Place 2 is in view when the list opens, place 90 is far below, and 0 means that the player
  // isn't in the list.
  std::map<RankType, uint32_t> places = {{RankType::Level, 2}, {RankType::InfTower, 90}, {RankType::Arena, 0}};
  server.on<Rank_GetInfo>([&](const Rank_GetInfo& request) {
    auto own = places.at(request.rankType);
    auto reply = make<Rank_GetInfo::Result>();
    reply->myRanking = own;
    // One value serves two rankings: Level shows its fraction as 37%, InfTower its whole part as
    // 45.
    reply->myRankPoint = 45.37f;
    reply->topRanks = empty;
    for (int i = 1; i <= 100; ++i) {
      // The entry at the player's own place gets the id 7, and the others get 1001 to 1100. With
      // place 0 none of the entries is the player's.
      auto& entry = *reply->topRanks.add(make<RankSchema>(i == int(own) ? 7 : 1000 + i));
      entry.ranking = uint32_t(i);
      // In the tower ranking the player's entry also has 12.9, while the reply's myRankPoint is
      // 45.37. The 45 expected below can therefore not come from the list.
      entry.rankPoint = request.rankType == RankType::Level ? 45.37f : 12.9f;
    }
    return reply;
  });
  auto& window = open<RankWindow>();
  auto shows = [&](RankType kind) {
    window.GetTopRanks(kind);
    // The three places differ, so data left over from the ranking shown before can't end the wait
    // early.
    return wait([&] { return window.myInfo->data() && window.myInfo->data()->ranking == places.at(kind); });
  };
  auto place = [&] { return window.myInfo->node().active(); };
  ASSERT_TRUE(shows(RankType::Level));
  frame();
  EXPECT_FALSE(place());
  EXPECT_EQ(AvatarManager::GetLevel(7), 0) << "the server has sent no level for this player yet";
  EXPECT_EQ(window.myInfo->exp->text(), "37%");
  float high = window.rtScrollOfGrid->size().y;
  ASSERT_TRUE(shows(RankType::InfTower));
  frame();
  EXPECT_TRUE(place());
  EXPECT_EQ(window.myInfo->infTower->text(), "45");
  // The player's own row takes its space from the list, which must be lower than when the row was
  // hidden.
  EXPECT_LT(window.rtScrollOfGrid->size().y, high);
  // Scrolls to the entry at place 90. The separate row is no longer needed and has to go.
  window.grid->setPos(88);
  EXPECT_TRUE(wait([&] { return !place(); }));
  ASSERT_TRUE(shows(RankType::Arena));
  frame();
  EXPECT_FALSE(place());
}

// --- showdown

struct ShowdownLobby : ArenaTest {
  // Season 5 is the current one. The handler returns the same object each time, so a test can fill
  // it in before it opens the lobby.
  ShowdownLobby() {
    info->season = 5;
    info->showDownSingle = make<ShowDownSingleTeamSchema>(7);
    server.on<ShowDownSingle_GetInfo>([this](auto&) { return info; });
  }
  ShowDownSingleWindow& lobby() {
    auto& window = open<ShowDownSingleWindow>();
    // The team has no showdown record until the reply is handled, so its presence shows that the
    // reply has arrived.
    EXPECT_TRUE(wait([&] { return bool(team->showDownSingle); }));
    frame();
    return window;
  }
  Ref<ShowDownSingle_GetInfo::Result> info = make<ShowDownSingle_GetInfo::Result>();
};

TEST_F(ShowdownLobby, SeasonRewardIsClaimableAfterTheSeason) {
  info->showDownSingle->AddRating(4, 700);
  auto& window = lobby();
  EXPECT_EQ(window.stateWidget->tmp_rating->text(), "-") << "the rating of a previous season must not be shown";
  EXPECT_EQ(refusal(window.Btn_ClaimReward), toast("arena.claimreward.inbattlephase"));
  auto over = make<ShowDownSingleSeasonStateNotify>();
  over->season = 5;
  over->phase = ShowDownSingleSeasonPhase::OffSeason;
  // Sends the same notice again after each change to the team's record, which makes the lobby
  // judge the claim button anew.
  auto says = [&](const char* key) {
    window.OnMsg(over);
    frame();
    EXPECT_EQ(refusal(window.Btn_ClaimReward), *key ? toast(key) : "");
  };
  says("arena.claimreward.noreward");
  // Now the player has a rating in season 5 itself, and the reward becomes claimable. The 700 from
  // season 4 didn't count.
  team->showDownSingle->AddRating(5, 1300);
  says("");
  EXPECT_EQ(window.stateWidget->tmp_rating->text(), "1,300");
  team->showDownSingle->SetClaimed(5);
  says("arena.claimreward.alreadyclaimed");
  int today = 0;
  // Counts the marked days. One of the seven must be marked.
  for (auto& day : window.dayEffects) today += day.obj->active();
  EXPECT_EQ(std::pair(window.dayEffects.size(), today), std::pair(7, 1));
}

TEST_F(ShowdownLobby, SearchEndsWhenTheWaitingRoomCloses) {
  auto& window = lobby();
  auto& infoBar = SceneHelper::GetOrAddComponent<OpenInfoBar>(window.node());
  // The handler below captures this variable by reference, so assigning to it later changes the
  // reply to the next request.
  auto answer = DungeonQueue_Enqueue::ResultCode::DungeonDisabled;
  server.on<DungeonQueue_Enqueue>([&](auto&) {
    auto reply = make<DungeonQueue_Enqueue::Result>();
    reply->result = answer;
    reply->roomId = 9;
    return reply;
  });
  window.EnterQueue();
  // The sound starts with the request and not with the reply, so a refusal has to stop it again.
  EXPECT_EQ(sounds->count(), 1);
  EXPECT_TRUE(wait([&] { return sounds->count() == 0; }));
  EXPECT_FALSE(window.waitingRoom->isActive());
  EXPECT_EQ(sent<DungeonQueue_Enqueue>()->dungeonId, "showdownsingle");

  answer = DungeonQueue_Enqueue::ResultCode::Success;
  window.EnterQueue();
  EXPECT_TRUE(wait([&] { return window.waitingRoom->isActive(); }));
  EXPECT_EQ(sounds->count(), 1);
  EXPECT_TRUE(infoBar.isActiveAndEnabled()) << "the main screen's info bar would cover the title of the waiting room";
  window.waitingRoom->ShowFull(false);
  EXPECT_FALSE(infoBar.isActiveAndEnabled());
  EXPECT_FALSE(window.full->active() || window.minimized->active())
      << "a minimized lobby must replace both forms of the window";
  // The first Close() leaves the waiting room and keeps the window, which returns in the minimized
  // form it had before.
  EXPECT_FALSE(window.Close());
  EXPECT_FALSE(window.waitingRoom->isActive());
  EXPECT_TRUE(window.minimized->active());
  EXPECT_EQ(sounds->count(), 0);
  EXPECT_TRUE(sent<DungeonQueue_Dequeue>());

  window.EnterQueue();
  EXPECT_TRUE(window.Close());  // before the reply arrives
  // The enqueue request is already on its way, so the dequeue has to be sent even though no room
  // is known yet.
  EXPECT_TRUE(sent<DungeonQueue_Dequeue>());
  EXPECT_FALSE(window.waitingRoom->isActive());
}

TEST_F(ShowdownLobby, ResultShowsTheBattlesPlaceAmongTheBestSeven) {
  auto& window = open<ShowDownSingleResultWindow>();
  auto record = [](std::initializer_list<int> ratings, int season = 5) {
    auto made = make<ShowDownSingleTeamSchema>(7);
    for (int rating : ratings) made->AddRating(season, rating);
    return made;
  };
  // The expected gain is the change of the season's total and not the rating won. 900 + 350 = 1250
  // grows to 1310, which is +60 and third place. Where seven better ratings exist, the 2 points
  // won add nothing and have no place. An equal rating ranks behind the older one. Ratings of
  // season 4 don't count in season 5, so the last case starts from 0.
  struct {
    const char* name;
    Ref<ShowDownSingleTeamSchema> before, after;
    int won;
    const char *gained, *place, *tiers;
  } cases[] = {
      {"among the best", record({900, 350}), record({900, 350, 60}), 60, "(+60)", "3", "1"},
      {"as good as the best", record({900}), record({900, 900}), 900, "(+900)", "2", "0>2"},
      {"none of the best", record({9, 8, 7, 6, 5, 4, 3}), record({9, 8, 7, 6, 5, 4, 3}), 2, "(+0)", "", "0"},
      {"worse than before", record({30}), record({15}), 15, "(-15)", "2", "0"},
      {"a new season", record({1000}, 4), record({1000}), 1000, "(+1000)", "1", "0>1"},
  };
  for (auto& [name, before, after, won, gained, place, tiers] : cases) {
    // The same window shows all cases in turn, so each Set() must also undo what the one before it
    // made visible.
    window.Set({.position = 1, .getRating = won, .season = 5, .before = before, .after = after}, {});
    EXPECT_EQ(window.getpoint->text(), gained) << name;
    EXPECT_EQ(window.getpointPosition->node().active() ? window.getpointPosition->text().str() : "", place) << name;
    // Exactly one of the two is visible: either the battle counts among the best, or the window
    // says that it doesn't.
    EXPECT_NE(window.getpointPositionFailed->node().active(), window.ratingNewRecord->node().active()) << name;
    // The last character of a tier's name tells the tiers apart. "0>2" means that the arrow and a
    // second name are visible, as for a total that grows from 900 to 1800, and a single digit
    // means that the tier stayed the same.
    auto tier = [](const Live<Label>& label) { return label->text().str().substr(label->text().str().size() - 1); };
    EXPECT_EQ(tier(window.tierName_before) + (window.tier_arrow->active() ? ">" + tier(window.tierName_after) : ""),
              tiers)
        << name;
  }
}

}  // namespace
}  // namespace Kelvo
