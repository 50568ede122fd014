/*
 * Checks the guild modes by handing them the server's messages and reading what their UI shows.
 * Each test chooses a field, begins a mode with parameters of its own, and moves time on by hand,
 * so delays are checked without waiting for them. The fixtures for flag battles and castles build
 * a complete state for each message; since each is a new object, the tests can tell whether the
 * mode copies values into its existing parameters. Guild ids follow the order of the names, which
 * links guilds to sides.
 */
#include "Kelvo/battle/modes/GuildModes.h"

#include "engine/ui/Label.h"
#include "Kelvo/battle/modes/ModeTest.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/CastleBattleUI.h"
#include "Kelvo/battle/widgets/DamageRankingWidget.h"
#include "Kelvo/battle/widgets/GuildBattleUIs.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/screens/guild/battles/GuildBattleFieldResultWindow.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/ModeObjects.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

// Writes down the ids of the sounds in the order they are played, each followed by a space, so
// that a whole sequence can be compared as one string.
struct Sounds : SilentPlayer {
  Live<SfxHandle> PlaySfx(const Text& id, bool) override {
    heard += id.str() + " ";
    return nullptr;
  }
  std::string heard;
};

struct GuildModesTest : ModeTest {
  FixedClock clock;
  // The id is taken from the size after adding, so the guilds get 10, 20, 30 and so on. The guild
  // of side 1 therefore has the id 20, and 99 belongs to none of them.
  static List<Ref<GuildSimpleInfo>> guilds(std::initializer_list<const char*> names) {
    List<Ref<GuildSimpleInfo>> guilds = empty;
    for (auto* name : names) {
      auto& guild = *guilds.add(make<GuildSimpleInfo>());
      guild.name = name;
      guild.id = 10 * uint64_t(guilds.size());
    }
    return guilds;
  }
  // Converts seconds to an absolute time in ticks; negative values lie in the past. The product is
  // formed before the conversion to an integer, so fractions of a second count.
  static int64_t fromNow(double seconds) { return TimeUtil::NowTicks() + int64_t(seconds * ticksPerSecond); }
  // Returns whether the mode has returned to the field by then.
  bool isBackAfter(float seconds) {
    // Assumes a return until the callback set below proves the opposite. If it is still in place
    // after the time has passed, calling it sets this to false. If the mode has replaced it, even
    // by an empty one, this stays true.
    bool went = true;
    UnifiedSceneManager::postLoadCallback = [&] { went = false; };  // returning to the field replaces this callback
    advanceTime(seconds);
    if (UnifiedSceneManager::postLoadCallback) UnifiedSceneManager::postLoadCallback();
    // The callback is shared and refers to a local variable, so it must not outlive this method.
    UnifiedSceneManager::postLoadCallback = {};
    return went;
  }
};

// --- dungeons

struct Raid : GuildRaidBattleSceneParam {
  // Notes that the area was requested instead of sending anything. Once true, it stays true.
  void send(const Ref<NetMsgBase>& request) override { isReady |= request->typeCode() == StartArea::Code; }
  bool isReady = false;
};
// Remembers that its unit has disappeared. The flag isn't reset when the unit comes back, so a
// return has to be recognised in another way.
struct Witness : Component, Combatant::IAttached {
  void OnDead(Combatant&) override {}
  void OnDisapear(Combatant&) override { gone = true; }
  void OnShow(bool) override {}
  bool gone = false;
};

TEST_F(GuildModesTest, UnitsDisappearAndReappearBeforeAnArea) {
  inField<GuildRaidData>(BattleType::GuildRaid);
  auto& rules = begin<Raid>(make<GuildRaidBattleParam>());
  auto push = make<AreaPreparedNotify>();
  // The missing unit still takes its turn. Four positions share one second, so the units 7 and 8
  // disappear at 1.5 and 1.75 s rather than at 1.25 and 1.5 s, and each unit is back two seconds
  // after it went.
  for (uint64_t uid : {me, uint64_t(99), uint64_t(7), uint64_t(8)}) {  // the second one doesn't exist on the client
    auto& place = *push->positions.add(make<PosRotByTeamId>());
    place.monsterUid = uid;
    place.pos = {{3, 0, 4}, 90};
  }
  struct {
    Live<Combatant> who;
    float gone, back;
    Live<Witness> witness = {};
  } fighters[] = {{enter(me), 1, 3}, {enter(7), 1.5f, 3.5f}, {enter(8), 1.75f, 3.75f}};
  for (auto& fighter : fighters) {
    fighter.witness = create("witness").add<Witness>();
    fighter.who->attach(fighter.witness);
  }
  controller->OnMsg(push);
  for (float time = 0; time < 4.5f; time += 0.1f) {
    for (auto& fighter : fighters) {
      // Leaves out the moments around the expected time, since the change may fall into a
      // neighbouring frame.
      if (std::abs(time - fighter.gone) > 0.25f) EXPECT_EQ(fighter.witness->gone, time > fighter.gone) << time;
      // The new position shows the return, because the witness only knows of the disappearance.
      bool isThere = fighter.who->monster()->getPos() == Vector3(3, 0, 4);
      if (std::abs(time - fighter.back) > 0.35f) EXPECT_EQ(isThere, time > fighter.back) << time;
    }
    // The client may ask for the area only when all units are back: two breaths and two passes of
    // one second each make 4 s.
    if (std::abs(time - 4) > 0.4f) EXPECT_EQ(rules.isReady, time > 4) << time;
    frame();
  }
}

// The battle belongs to raid 5, so the end of raid 6 must not show anything. The other two cases
// differ only in the winning side, and the player is on side 0.
TEST_F(GuildModesTest, IgnoresTheEndOfOtherRaids) {
  constexpr uint64_t raid = 5;
  struct {
    uint64_t raid;
    int winner;
    const char* ending;
  } cases[] = {{6, 0, ""}, {raid, 0, "won"}, {raid, 1, "lost"}};
  for (auto& c : cases) {
    inField<GuildRaidData>(BattleType::GuildRaid);
    auto param = make<GuildRaidBattleParam>();
    param->raidId = raid;
    begin<GuildRaidBattleSceneParam>(param);
    enter(me);
    auto end = make<GuildRaidBattleResult>();
    end->raidId = c.raid;
    end->winTeamFlag = c.winner;
    EXPECT_EQ(ending(end), c.ending);
    // Closes the result, so that the next case doesn't find the window of this one.
    WindowManager::close();
  }
}

TEST_F(GuildModesTest, RaidShowsTheDamageRanking) {
  inField<GuildRaidData>(BattleType::GuildRaid);
  auto param = make<GuildRaidBattleParam>();
  auto& rules = begin<GuildRaidBattleSceneParam>(param);
  auto& ui = static_cast<GuildRaidDungeonUI&>(*rules.getUI());
  advanceTime(0.2f);
  EXPECT_FALSE(ui.timer->node().active());
  // The timer was hidden as long as no area had begun. Changing the parameters is enough to make
  // it appear, because the UI reads them as time passes.
  param->curArea = 0;
  param->limitTime = uint32_t(TimeUtil::GetCurrentUSec()) + 90;
  advanceTime(0.2f);
  EXPECT_TRUE(ui.timer->node().active());
  auto news = make<DamageRanking>();
  for (uint64_t who : {uint64_t(7), me}) {
    auto& elem = *news->elems.add(make<DamageRank::Elem>());
    elem.teamId = who;
    // Taken after adding, so the ranks are 1 for the other player and 2 for this one.
    elem.rank = uint32_t(news->elems.size());
    // The fraction shows that damage is cut and not rounded: rounding would give 1,234,568.
    elem.dmg = 1234567.8f;
  }
  controller->OnMsg(news);
  advanceTime(0.3f);
  // Joins the visible rows into one string, and marks the one that is highlighted as the player's
  // own.
  std::string rows;
  for (auto& row : ui.damageRankWidget->grid->Objs())
    if (auto item = row->active() ? row->get<DamageRankingListItem>() : nullptr)
      rows += item->dmg->text().str() + (item->my->active() ? " me, " : ", ");
  EXPECT_EQ(rows, "1,234,567, 1,234,567 me, ");
}

TEST_F(GuildModesTest, DeadPlayersWinAClearedDungeon) {
  inField<GuildExpDungeonData>(BattleType::GuildExpDungeon);
  // The battle is that of dungeon 5, so the message for 4 must be ignored. The one for 5 is a win
  // although the hero has just died.
  for (uint64_t id : {4, 5}) {
    auto param = make<GuildExpDungeonBattleParam>();
    param->id = 5;
    begin<GuildExpDungeonBattleSceneParam>(param);
    enter(me)->dead(nullptr, true, false);
    auto end = make<GuildExpDungeonResult>();
    end->dungeonId = id;
    EXPECT_EQ(ending(end), id == 5 ? "won" : "");
    WindowManager::close();
  }
}

// --- flag battles

struct FlagTest : GuildModesTest {
  using Event = GuildPvPBattle_StateNotify::EventType;
  // The mode begins before the hero and the flag are added, so its UI already exists when the flag
  // arrives.
  FlagTest() {
    inField<GuildPvPData>(BattleType::GuildPvP);
    param = state(0, 0, {"Larks", "Owls"});
    rules = begin<GuildPvPBattleSceneParam>(param);
    ui = static_cast<GuildPvPUI*>(rules->getUI().get());
    ui->scoredTxt = create("scored").add<Label>();  // without a text template, the label shows only the parameter
    enter(me);
    flag = Flag::create(*battle.world);
    battle.world->addEntity(flag, {.spawned = true});
  }
  // A battle that began 10 s ago, ends in 30 s and can be extended until 60 s from now. The player
  // is on the red side, which is side 0, and player 7 is on the blue one.
  static Ref<GuildPvPBattleParam> state(int red, int blue, std::initializer_list<const char*> names) {
    auto now = make<GuildPvPBattleParam>();
    now->guilds = guilds(names);
    // The lists must exist before anything can be added to them.
    now->redTeams = now->blueTeams = empty;
    now->redTeams.add(make<BattleTeamInfo>())->teamId = me;
    now->blueTeams.add(make<BattleTeamInfo>())->teamId = 7;
    now->redScore = red;
    now->blueScore = blue;
    now->startTick = fromNow(-10);
    now->limitTick = fromNow(30);
    now->extendedTick = fromNow(60);
    return now;
  }
  // Without a state, the message carries only the event, and the mode must keep the parameters it
  // has.
  void pushEvent(Event event, uint64_t who, Ref<GuildPvPBattleParam> now = nullptr, const Vector3& place = {}) {
    auto news = make<GuildPvPBattle_StateNotify>();
    news->evt = event;
    news->teamId = who;
    news->flagId = flag->getUid();
    news->flagPos = place;
    news->param = now;
    controller->OnMsg(news);
  }
  Ref<GuildPvPBattleParam> param;
  Live<GuildPvPBattleSceneParam> rules;
  Live<GuildPvPUI> ui;
  Ref<Flag> flag;
};

TEST_F(FlagTest, IsTakenDroppedAndScored) {
  EXPECT_EQ(rules->myTeamFlag(), 0);
  pushEvent(Event::FlagCaptured, 7);
  EXPECT_EQ(flag->holder(), 7);
  EXPECT_TRUE(ui->flagCaptured->active());
  pushEvent(Event::FlagDropped, 7, {}, {3, 0, 4});
  // A holder of 0 means that nobody carries the flag. It then lies where the message says.
  EXPECT_EQ(flag->holder(), 0);
  EXPECT_EQ(flag->getPos(), Vector3(3, 0, 4));

  // The server's state is copied into the existing parameters.
  pushEvent(Event::Scored, 7, state(2, 5, {"Larks", "Ravens"}));
  EXPECT_TRUE(ui->blueScored->active());
  EXPECT_FALSE(ui->redScored->active());
  EXPECT_EQ(ui->scoredTxt->text(), "Owls");  // the name before the update
  EXPECT_EQ(ui->blueScore->text(), "5");
  // Compares the objects and not their contents: the simulation must still refer to the one it
  // began with, although its fields have new values.
  EXPECT_EQ(rules->simul()->param(), param);
  EXPECT_EQ(param->redScore, 2);
  EXPECT_EQ(param->guilds[1]->name, "Ravens");
  // Even a message without an event must update the scores on the board.
  pushEvent(Event::None, 0, state(6, 5, {"Larks", "Ravens"}));
  EXPECT_EQ(ui->redScore->text(), "6");
}

// Blue always has 5 points. Before the start, the timer counts down to it (5 s), then to the limit
// (30 s). After the limit, a score of 5 to 5 leads on to the extended time (60 s), while 6 to 5
// leaves the timer at zero without an extension.
TEST_F(FlagTest, TimeIsExtendedWhileTheScoresAreEqual) {
  struct {
    double start, limit;
    int red;
    const char* left;
    bool isExtended;
  } cases[] = {{5, 30, 5, "00 : 05", false},
               {-9, 30, 5, "00 : 30", false},
               {-9, -1, 5, "01 : 00", true},
               {-9, -1, 6, "00 : 00", false}};
  for (auto& c : cases) {
    auto now = state(c.red, 5, {});
    now->startTick = fromNow(c.start);
    now->limitTick = fromNow(c.limit);
    now->extendedTick = fromNow(60);
    pushEvent(Event::None, 0, now);
    frame();
    EXPECT_EQ(ui->timer->tmp_labelTimer->text(), c.left);
    EXPECT_EQ(ui->extended->active(), c.isExtended);
  }
}

TEST_F(FlagTest, ShowsTheResultAndReturnsToTheField) {
  // The points shown at the end come from this table, so the test sets its own values to have
  // fixed numbers to expect.
  auto rows = make<GameParameters>();
  rows->guildPvP->winner_point = 10;
  rows->guildPvP->draw_point = 0;
  rows->guildPvP->loser_point = -10;
  battle.put(rows);
  struct {
    // The winner is given by the player's id, and 0 stands for a draw. Zero points are shown with
    // a plus sign, too.
    uint64_t winner;
    Live<Node> GuildPvPUI::* panel;
    const char* points;
  } cases[] = {{me, &GuildPvPUI::end_win, "+10"}, {0, &GuildPvPUI::end_draw, "+0"}, {7, &GuildPvPUI::end_lose, "-10"}};
  for (auto& c : cases) {
    // All three endings go to the same UI, so each must also hide the panel of the one before.
    pushEvent(Event::BattleEnded, c.winner);
    for (auto panel : {&GuildPvPUI::end_win, &GuildPvPUI::end_draw, &GuildPvPUI::end_lose})
      EXPECT_EQ(((*ui).*panel)->active(), panel == c.panel) << c.points;
    EXPECT_EQ(ui->pointTxt->text(), c.points);
  }
  auto end = make<GuildPvPBattle_Result>();
  end->reward = make<RewardInfo>();
  end->reward->points->Add(RewardType::Gold, 10);
  controller->OnMsg(end);
  EXPECT_EQ(team->getPoint(RewardType::Gold), 10);
  // The mode waits ten seconds before it leaves. The times add up: it is still there after 9 s,
  // and gone after 11 s.
  EXPECT_FALSE(isBackAfter(9));
  EXPECT_TRUE(isBackAfter(2));
}

// --- castles

struct SiegeTest : GuildModesTest {
  using Event = CastleBattle_StateNotify::EventType;
  using Tower = CastleBattleTowerState;
  static constexpr uint64_t tower = 77;
  // Doesn't add a hero, so a test that needs one can choose the side.
  SiegeTest() {
    inField<CastleBattleData>(BattleType::CastleBattle);
    param = state(Tower::State::Empty);
    rules = begin<CastleBattleSceneParam>(param);
    ui = static_cast<CastleBattleUI*>(rules->getUI().get());
    ui->victoryTxt = create("victory").add<Label>();  // without a text template, the label shows only the parameter
  }
  // Describes a battle with a single tower. A side of -1 means that nobody has it, and builtAgo
  // tells for how long it has been complete, which gives its owner points in the UI.
  static Ref<CastleBattleParam> state(Tower::State step, int side = -1, float rate = 0, uint32_t builtAgo = 0) {
    auto now = make<CastleBattleParam>();
    now->guilds = guilds({"Larks", "Owls", "Ravens"});
    now->startTick = fromNow(-60);
    now->limitTick = fromNow(600);
    // Side 1 has no entry here, but must be listed with 0 points all the same.
    now->scores = {{0, 3}, {2, 4}};
    now->towerStates = empty;
    auto& one = *now->towerStates.add(make<Tower>());
    one.towerId = tower;
    one.state = step;
    one.teamFlag = side;
    one.buildingRate = rate;
    one.buildCompleteTime = uint32_t(TimeUtil::GetCurrentUSec()) - builtAgo;
    return now;
  }
  void pushEvent(Event event, int side, Ref<CastleBattleParam> now) {
    auto news = make<CastleBattle_StateNotify>();
    news->evt = event;
    news->evtArg = tower;
    news->teamFlag = side;
    news->param = now;
    controller->OnMsg(news);
    // Gives the UI time to show the news. A tower under construction grows during this time as
    // well.
    advanceTime(0.2f);
  }
  // Joins the visible rows into one string of rank, guild and score, so that order and numbers are
  // checked together.
  std::string board() {
    std::string rows;
    for (auto& row : ui->scoreBoardGrid->Objs())
      if (auto item = row->active() ? row->get<CastleBattleScoreListItem>() : nullptr)
        rows += item->rank->text().str() + " " + item->guildName->text().str() + " " + item->score->text().str() + ", ";
    return rows;
  }
  Ref<CastleBattleParam> param;
  Live<CastleBattleSceneParam> rules;
  Live<CastleBattleUI> ui;
};

TEST_F(SiegeTest, TowerIsBuiltAndLost) {
  pushEvent(Event::None, 0, state(Tower::State::Empty));
  EXPECT_EQ(board(), "1 Ravens 4, 2 Larks 3, 3 Owls 0, ");
  pushEvent(Event::TowerBuildStarted, 1, state(Tower::State::Building, 1, 0.9f));
  EXPECT_TRUE(ui->getPoint_Start->active());
  // The message said 0.9; the rest was added on the client while pushEvent let time pass.
  EXPECT_GT(param->towerStates[0]->buildingRate, 0.9f);
  advanceTime(2);
  // Stops at 1, although no message has reported the tower as complete.
  EXPECT_EQ(param->towerStates[0]->buildingRate, 1);
  pushEvent(Event::TowerBuildCompleted, 1, state(Tower::State::Captured, 1, 1, 50));
  EXPECT_TRUE(ui->getPoint_Completed->active());
  EXPECT_FALSE(ui->getPoint_Start->active());
  // The server's scores still have nothing for Owls. Their 10 points come from the tower, which
  // has been complete for 50.
  EXPECT_EQ(board(), "1 Owls 10, 2 Ravens 4, 3 Larks 3, ");
  pushEvent(Event::TowerDestroyed, 1, state(Tower::State::Empty));
  // The points for the tower vanish with it, because the UI only adds them to the scores it was
  // sent.
  EXPECT_EQ(board(), "1 Ravens 4, 2 Larks 3, 3 Owls 0, ");
}

TEST_F(SiegeTest, OnlyTheGuildThatCapturesATowerHearsIt) {
  enter(me, 1);
  auto& sounds = create("sounds").add<Sounds>();
  SoundPlayer::Instance = sounds;
  // Sends the three messages of a change of owner: the new side builds while the tower still
  // belongs to the old one, then it is destroyed, then captured. The record is emptied first, so
  // each call returns only its own sounds.
  auto changesHands = [&](int from, int to) {
    sounds.heard = "";
    pushEvent(Event::TowerBuildStarted, to, state(Tower::State::Captured, from, 1));
    pushEvent(Event::TowerDestroyed, from, state(Tower::State::Empty));
    pushEvent(Event::TowerBuildCompleted, to, state(Tower::State::Captured, to, 1));
    return sounds.heard;
  };
  // The hero is on side 1, so the capture by that side is heard, and the later loss to side 2 is
  // silent.
  EXPECT_EQ(changesHands(0, 1), "tower_captured ");
  EXPECT_EQ(changesHands(1, 2), "");
}

TEST_F(SiegeTest, ScoresStopWhenTheBattleEnds) {
  pushEvent(Event::None, 0, state(Tower::State::Captured, 1, 1, 50));
  auto end = make<CastleBattle_Result>();
  end->winnerGuild = 20;
  // The tower was complete 50 ago, which would give 10 points by now. The battle ended 25 ago, so
  // only half of that time counts and Owls get 5.
  end->endTime = uint32_t(TimeUtil::GetCurrentUSec()) - 25;
  controller->OnMsg(end);
  advanceTime(0.2f);
  EXPECT_TRUE(ui->end->active());
  EXPECT_EQ(ui->victoryTxt->text(), "Owls");
  EXPECT_EQ(board(), "1 Owls 5, 2 Ravens 4, 3 Larks 3, ");
  EXPECT_FALSE(isBackAfter(9));
  EXPECT_TRUE(isBackAfter(2));
}

TEST_F(SiegeTest, TimerStandsStillBeforeTheStart) {
  auto later = state(Tower::State::Empty);
  later->startTick = fromNow(5);
  // The limit is 65 s away, but 60 s after the start. The timer must show the full length of the
  // battle, 01 : 00, and not the time until the limit.
  later->limitTick = later->startTick + 60 * ticksPerSecond;
  pushEvent(Event::None, 0, later);
  EXPECT_TRUE(ui->timerWait->node().active());
  EXPECT_EQ(ui->timerCastleBattne->tmp_labelTimer->text(), "01 : 00");
}

TEST_F(SiegeTest, SidesWearTheirCostumesAndKeepTheirWeapons) {
  constexpr auto sword = ItemType(101), boots = ItemType(102), scarf = ItemType(103);
  auto items = make<ItemTable>();
  for (auto [type, slot] : {std::pair(sword, ItemSlotType::Equip_Weapon),
                            {boots, ItemSlotType::Equip_Boots},
                            {scarf, ItemSlotType::Costume_Set}}) {
    auto row = make<ItemData>();
    row->id = type;
    row->slot = slot;
    row->kindType = slot == ItemSlotType::Costume_Set ? ItemKindType::Costume : ItemKindType::Equip;
    items->Add(row);
  }
  battle.put(items);
  // Only side 1 gets a costume. The list of side 2 remains empty, which is not the same as having
  // no side.
  rules->teamItem1 = {scarf};
  struct {
    uint64_t guild;
    // Guild 20 is on side 1: it keeps the sword, loses the boots and gets the scarf. Guild 30 is
    // on side 2, without costumes, so only the sword is left. Guild 99 doesn't take part and keeps
    // both items.
    const char* worn;
  } cases[] = {{20, "101 103 "}, {30, "101 "}, {99, "101 102 "}};
  for (auto& c : cases) {
    auto info = Battle::infoOf("Crusader");
    info->guildId = c.guild;
    info->items = empty;
    for (auto type : {sword, boots}) info->items.add(make<ItemSchema>())->type = int(type);
    std::string worn;
    // Each unit is added with the same flag, so the differences can only come from its guild.
    for (auto& item : rules->GetOverrideItems(false, battle.add(info, 0))) worn += std::to_string(item->type) + " ";
    EXPECT_EQ(worn, c.worn);
  }
  // The slot isn't part of the mode's settings; it must have been looked up in the item table.
  EXPECT_EQ(rules->GetCostumes(1)[0]->equipedSlot.value, ItemSlotType::Costume_Set);
}

// --- sky light towers

TEST_F(GuildModesTest, TowerRewardIsGivenEvenWithoutTheTower) {
  inField<GuildBattleFieldData>(BattleType::GuildBattleField);
  battle.put(make<GuildBattleFieldTable>());
  begin<GuildBattleFieldBattleSceneParam>(make<GuildBattleFieldBattleParam>());
  auto& countDown = *MainUI::popups.readyStart;
  areaBegins(0, GameTime::getGameTick() + GameTime::secToTicks(2));
  advanceTime(0.3f);
  EXPECT_FALSE(countDown.node().active());  // the hero hasn't entered yet
  // The area is already about to begin, so the countdown must appear as soon as there is a hero.
  enter(me);
  advanceTime(0.3f);
  EXPECT_TRUE(countDown.node().active());

  auto tower = make<SkyLightTower>(nullptr, *battle.world, "small");
  battle.world->addEntity(tower, {.spawned = true});
  auto count = make<GuildBattleField_SkyLightTowerStateNotify>();
  count->towerUid = tower->getUid();
  count->remainCount = 4;
  controller->OnMsg(count);
  EXPECT_EQ(tower->GetRemainCount(), 4);
  auto& sounds = create("sounds").add<Sounds>();
  SoundPlayer::Instance = sounds;
  // The second uid belongs to no tower. Points and sounds must be the same for both.
  for (uint64_t uid : {tower->getUid(), uint64_t(12345)}) {
    auto stones = make<GuildBattleField_SkyLightTowerRewardNotify>();
    stones->towerUid = uid;
    stones->reward = make<RewardInfo>();
    stones->reward->points->Add(RewardType::Gold, 10);
    auto before = team->getPoint(RewardType::Gold);
    controller->OnMsg(stones);
    EXPECT_EQ(team->getPoint(RewardType::Gold), before + 10);
    // The capture is heard before the money, since the sound is played before the reward is
    // applied. The exchange empties the record for the next round.
    EXPECT_EQ(std::exchange(sounds.heard, ""), "tower_captured getmoney ");
  }
  controller->OnMsg(make<GuildBattleField_Result>());
  EXPECT_FALSE(mode->getUI());
  // There is a hero, so the window comes by way of setResult and needs some time, whereas the UI
  // is removed immediately.
  advanceTime(9);
  EXPECT_TRUE(WindowManager::isOpened<GuildBattleFieldResultWindow>(false));
}

}  // namespace
}  // namespace Kelvo
