/*
 * Ranks characters by points of several kinds and keeps the results of duels. Most leaderboards
 * are computed anew at each request from the accounts, the bots and a set of made-up characters,
 * who are derived from their number and not stored. Duels change the ratings, and addHistory
 * enters each result in a stored book. Access to that book goes through duels, which first closes
 * the old week if a new one has begun, so no timer is needed.
 */
#include "host/people/Rankings.h"

#include <algorithm>
#include <cmath>

#include "host/Characters.h"
#include "host/Host.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

RECORDS(DuelBook)

// --- made-up characters

static constexpr const char *beginnings[] = {"Al", "Ber", "Cor", "Da", "El", "Fal", "Gor", "Hel", "Is", "Jo"},
                            *ends[] = {"da", "ric", "win", "mar", "go", "lind", "bert", "na", "thor", "vin"};

// Points fall evenly from number 0, the best. The steps are small enough that number 99 still has
// points: for Level, 60 - 0.53 * 99 = 7.53.
static float pointsOfMadeUp(RankType kind, int number) {
  struct Row {
    float best, step;
  };
  auto [best, step] = [&]() -> Row {
    switch (kind) {
      case RankType::Level:
        return {60, 0.53f};
      case RankType::BattlePower:
        return {90'000, 880};
      case RankType::InfTower:
        return {12.9f, 0.119f};
      case RankType::JobLevel:
        return {90, 0.85f};
      case RankType::ShowDownSingle:
        return {6500, 64};
      default:
        return {1600, 8};
    }
  }();
  return best - step * float(number);
}

// Builds the character anew at each call. Since everything comes from the number, the same id
// gives the same name, race and level each time. Other ids yield null.
Ref<TeamInfo> Rankings::madeUp(uint64_t teamId) {
  if (!isMadeUp(teamId)) return nullptr;
  // The factor spreads neighbours in the ranking over the names. With 100 characters, numbers 0, 1
  // and 2 become 0, 37 and 74, hence Alda, Dana and Helgo. A hundred is also the limit, as there
  // are ten beginnings with ten ends.
  int number = int(teamId - firstMadeUp), mixed = number * 37 % madeUps;
  auto name = std::string(beginnings[mixed / 10]) + ends[mixed % 10];
  auto& heroes = Data::table<ChrTable>()->heroDatas;
  auto character = newCharacter(Account(), name, heroes[mixed % heroes.size()], {}, teamId);
  // Uses the same formula as the leaderboard, so that the character's level agrees with its place
  // there.
  character->team->level = toInt(pointsOfMadeUp(RankType::Level, number));
  character->team->gender = int8_t(mixed % 2);
  return character;
}

// --- leaderboards

static float pointsOf(TeamInfo& team, RankType kind) {
  auto& row = *team.team;
  switch (kind) {
    case RankType::Level: {
      constexpr float maxProgress = 0.99f;  // stays below the next level, even at the end of the last one
      float progress =
          Data::table<LevelTable>()->GetExpRate(Data::table<GameParameters>()->monsterExpTableId, row.exp, {});
      // The progress becomes the fraction: halfway through level 24 gives 24.5. This ranks
      // characters of the same level by experience.
      return float(row.level) + std::clamp(progress, 0.f, maxProgress);
    }
    case RankType::BattlePower:
      return float(team.getBattlePower());
    case RankType::InfTower:
      return team.infTower ? float(team.infTower->GetCleared()) : 0;
    case RankType::JobLevel:
      return float(row.GetTotalJobLevel());
    case RankType::ShowDownSingle:
      return team.showDownSingle ? float(team.showDownSingle->GetRating(Timetable::showdowns().number)) : 0;
    default:
      return 0;
  }
}

static Ref<RankSchema> entryOf(uint64_t teamId, float points) {
  auto entry = make<RankSchema>(teamId);
  entry->rankPoint = points;
  return entry;
}

// The sort is stable, so among equal points the one added first is ahead, and they still get
// different places. Players are added before the made-up characters and thus win ties against
// them. The places are written into the entries themselves, which other lists may share.
static void sort(List<Ref<RankSchema>>& entries) {
  std::ranges::stable_sort(entries, std::greater(), [](auto& entry) { return entry->rankPoint; });
  for (int i = 0; i < entries.size(); ++i) entries[i]->ranking = uint32_t(i + 1);
}

static void fillUp(List<Ref<RankSchema>>& entries, RankType kind) {
  for (int i = 0; i < Rankings::madeUps; ++i) entries.add(entryOf(Rankings::firstMadeUp + i, pointsOfMadeUp(kind, i)));
  sort(entries);
}

List<Ref<RankSchema>> Rankings::all(RankType kind) {
  List<Ref<RankSchema>> entries = empty;
  if (kind == RankType::Arena) {
    // Makes new entries, since sorting would otherwise write places into those of the current
    // week.
    for (auto& entry : duels().points) entries.add(entryOf(entry->teamId, entry->rankPoint));
  } else {
    auto add = [&](TeamInfo& team) {
      // Without points, such as before the first cleared floor, a character doesn't appear at all.
      if (float points = pointsOf(team, kind); points > 0) entries.add(entryOf(team.Id(), points));
    };
    for (auto& character : host_.accounts.all()) add(*character);
    for (auto& bot : host_.bots.all) add(*bot.team);
  }
  fillUp(entries, kind);
  return entries;
}

Rankings::Board Rankings::boardOf(RankType kind, uint64_t teamId) {
  constexpr int maxEntries = 100;
  Board board{.best = all(kind)};
  // Has to happen before the list is cut, so that somebody in place 250 still learns his place and
  // points.
  if (auto own = board.best.getIf([&](auto& entry) { return entry->teamId == teamId; })) {
    board.place = own->ranking;
    board.points = own->rankPoint;
  }
  while (board.best.size() > maxEntries) board.best.removeAt(board.best.size() - 1);
  return board;
}

// --- duels

DuelBook& Rankings::duels() {
  auto& book = host_.books.open<DuelBook>();
  int week = TimeUtil::getGameWeek();
  if (book.week == week) return book;
  book.last = std::exchange(book.points, List<Ref<RankSchema>>(empty));
  // After a gap of more than one week, the stored points belong to an older week and not to the
  // last one.
  if (book.week + 1 != week) book.last.clear();
  // The copy keeps the made-up characters out of the stored list. Its entries are shared, however,
  // so the places that fillUp assigns reach the players' entries in book.last.
  auto places = book.last;
  fillUp(places, RankType::Arena);  // also ranks the players
  book.week = week;
  return book;
}

void Rankings::endWeek() {
  // The first call brings the book up to date. Setting it back by one week then makes the second
  // call see a new week directly after it, so last week's points are kept.
  --duels().week;
  duels();
}

Ref<RankSchema> Rankings::lastWeek(uint64_t teamId) {
  return duels().last.getIf([&](auto& entry) { return entry->teamId == teamId; });
}

List<Ref<ArenaHistorySchema>> Rankings::historyOf(uint64_t teamId) {
  List<Ref<ArenaHistorySchema>> own = empty;
  // Duels are stored from oldest to newest; inserting at the front returns the newest first.
  for (auto& duel : duels().history)
    if (duel->teamId == teamId) own.insert(0, duel);
  return own;
}

// Must be called after the ratings have changed, as it reads the new ones from both teams. The old
// rating of the team is passed in.
void Rankings::addHistory(const TeamInfo& team, const TeamInfo& opponent, bool won, int before) {
  constexpr int kept = 20;  // duels of each player
  auto& book = duels();
  auto duel = make<ArenaHistorySchema>(Uid::genUnique(), team.Id());
  duel->time = TimeUtil::GetCurrentUSec();
  duel->win = won;
  duel->scoreBefore = before;
  duel->scoreAfter = team.arena->rating;
  duel->opponentName = opponent.Name();
  duel->opponentRaceType = toText(opponent.raceType);
  duel->opponentLevel = opponent.level();
  duel->opponentGender = opponent.team->gender;
  duel->opponentNation = opponent.team->nation;
  duel->opponentScore = opponent.arena->rating;
  book.history.add(duel);
  auto isOwn = [&](auto& entry) { return entry->teamId == team.Id(); };
  // New duels go to the end, so the first match is the player's oldest. One removal is enough,
  // because each call adds one.
  if (book.history.count(isOwn) > kept) book.history.removeAt(book.history.indexIf(isOwn));
  book.points.removeIf(isOwn);
  book.points.add(entryOf(team.Id(), float(team.arena->rating)));
}

void Rankings::addDuel(TeamInfo& winner, TeamInfo& loser) {
  constexpr float maxStake = 32,
                  tenfold = 400;  // with a lead of `tenfold` points, a win is ten times as likely as a loss
  // These are the ratings before the duel. They are kept because both are overwritten below and
  // the history needs them.
  int won = winner.arena->rating, lost = loser.arena->rating;
  float expected = 1 / (1 + std::pow(10.f, float(lost - won) / tenfold));
  // Equal ratings give an expectation of 0.5 and a stake of 16. A winner who was 400 points ahead
  // gains 3, one who was 400 behind gains 29. At least one point is at stake, even against a far
  // weaker opponent.
  int stake = std::max(1, toInt(std::round(maxStake * (1 - expected))));
  winner.arena->rating += stake;
  ++winner.arena->win;
  ++winner.arena->wininrow;
  // A rating can't fall below 0, so the loser may lose less than the winner gains.
  loser.arena->rating = std::max(0, lost - stake);
  ++loser.arena->lose;
  loser.arena->wininrow = 0;
  addHistory(winner, loser, true, won);
  addHistory(loser, winner, false, lost);
}

// Ratings, counts and the winning streak stay as they are. Both duels are recorded as not won, and
// both players enter the current week's list.
void Rankings::addDraw(TeamInfo& one, TeamInfo& other) {
  addHistory(one, other, false, one.arena->rating);
  addHistory(other, one, false, other.arena->rating);
}

}  // namespace host
