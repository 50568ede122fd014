/*
 * Checks the conditions for raids, dungeons and castles by the first refusal they give. Tables
 * list a situation together with the expected text keys, where an empty key means that the action
 * is allowed. The helpers build castles in the layout the rules rely on, with the owner as the
 * first entry.
 */
#include "Kelvo/screens/guild/battles/GuildBattleRules.h"

#include <gtest/gtest.h>

namespace Kelvo::GuildBattleRules {
namespace {

// Returns the text key of the first failed condition, or an empty string if all are met.
std::string answer(const Conditions& conditions) {
  for (auto& one : conditions)
    if (!one.holds) return one.refusal.key.str();
  return "";
}

TEST(GuildBattleRules, RaidsAndDungeonsShowTheFirstFailure) {
  // The column ranked is for players who may open a raid, and others is for those who may not.
  // Where several conditions fail, the key shows which one is checked first. Equal levels, 3 and
  // 3, are enough.
  struct {
    Opening opening;
    const char *ranked, *others;
  } cases[] = {
      {{.hasStones = true, .guildLevel = 3, .reqLevel = 3}, "", "createguildraid.notmaster"},
      {{.hasStones = true, .guildLevel = 2, .reqLevel = 3}, "guildraid.reqlevel", "createguildraid.notmaster"},
      {{.guildLevel = 2, .reqLevel = 3}, "createguildraid.insufficientstones", "createguildraid.notmaster"},
      {{.isClosed = true}, "raid.incooltime", "raid.incooltime"},
      {{.isDeveloping = true, .isClosed = true}, "contents.locked.develop", "raid.incooltime"},
  };
  for (auto& one : cases) {
    EXPECT_EQ(answer(toOpen(one.opening, raidTexts)), one.ranked);
    EXPECT_EQ(answer(toOpenWithoutRank(one.opening, raidTexts)), one.others);
  }
}

struct Bid {
  uint64_t guild;
  int stones;
};
// An owner of 0 means that the castle has none. Bids keep the order in which they are given and
// aren't sorted, so callers must list the highest first for the ranks to be right.
Ref<CastleStateNotify::Info> castleOf(uint64_t owner, std::initializer_list<Bid> bids) {
  auto guild = [](uint64_t id) {
    auto made = make<GuildSimpleInfo>();
    made->id = id;
    return made;
  };
  auto castle = make<CastleStateNotify::Info>();
  castle->bidList = empty;
  auto add = [&](uint64_t id, int stones) {
    auto bid = castle->bidList.add(make<CastleBattleBidDetail>());
    bid->guildInfo = guild(id);
    bid->bid = stones;
  };
  if (owner) {
    castle->ownerGuild = guild(owner);
    // The owner takes the first place in the list with a bid of 0, which the rules for rank and
    // bidders have to leave out.
    add(owner, 0);
  }
  for (auto& bid : bids) add(bid.guild, bid.stones);
  return castle;
}

TEST(GuildBattleRules, CastleHasThreePlacesAndAFourthWithoutAnOwner) {
  using enum CastleInfo::Phase;
  // Within this test Bid means the phase, because the enumerators hide the struct of the same
  // name.
  constexpr uint64_t own = 1;
  // With three bids and no owner a place is free, so 1 stone is enough. With bids of 9, 8, 7 and 6
  // no place is left, and 6 stones only equal the lowest bid, which is refused. Beside an owner
  // three bids fill the castle, and 8 stones beat the lowest bid of 7. In the case of the old bid,
  // the guild has 0 stones but its own 8 count.
  struct {
    const char* when;
    Ref<CastleStateNotify::Info> castle;
    CastleInfo::Phase phase;
    int stones;
    bool ownsAny, bidsForAny, mayBid;
    const char *bid, *enter;
    int rank;
  } cases[] = {
      {"nothing is known", nullptr, Bid, 50, false, false, true, "wait", "wait", 0},
      {"a place is free", castleOf(0, {{2, 9}, {3, 8}, {4, 7}}), Bid, 1, false, false, true, "",
       "castlebattle.cant_enter", 0},
      {"all are taken", castleOf(0, {{2, 9}, {3, 8}, {4, 7}, {5, 6}}), Bid, 6, false, false, true, "no_skylight",
       "castlebattle.cant_enter", 0},
      {"all are taken beside an owner", castleOf(9, {{2, 9}, {3, 8}, {4, 7}}), Bid, 8, false, false, true, "",
       "castlebattle.cant_enter", 0},
      {"the old bid counts", castleOf(9, {{2, 9}, {own, 8}, {4, 7}}), Bid, 0, false, true, true, "",
       "castlebattle.cant_enter", 2},
      {"it bids elsewhere", castleOf(9, {}), Bid, 50, false, true, true, "bid_cant_be_duplicated",
       "castlebattle.cant_enter", 0},
      {"a member wants to bid", castleOf(9, {}), Bid, 50, false, false, false, "not_submaster",
       "castlebattle.cant_enter", 0},
      {"it has a castle", castleOf(own, {{2, 9}}), Battle, 50, true, true, true, "owner_cant_bid", "", 0},
      {"it besieges", castleOf(0, {{2, 9}, {own, 8}}), Battle, 0, false, true, true, "", "", 2},
      {"it looks on", castleOf(9, {{2, 9}}), Battle, 0, false, false, true, "no_skylight", "not_participated", 0},
  };
  for (auto& one : cases) {
    CastleView view{one.castle, one.phase, own, one.stones, one.ownsAny, one.bidsForAny, one.mayBid};
    EXPECT_EQ(answer(view.toBid()), one.bid) << one.when;
    // Asks as a player in the field, so the refusals in the table come from the phase or from not
    // taking part.
    EXPECT_EQ(answer(view.toEnter(true)), one.enter) << one.when;
    EXPECT_EQ(view.rank(), one.rank) << one.when;
  }
  // Index 8 is the guild that besieges, whose entry is allowed above. Being outside the field is
  // then the one thing that fails. A case inserted before it would shift this index.
  CastleView besieging{cases[8].castle, Battle, own};
  EXPECT_EQ(answer(besieging.toEnter(false)), "notinfield");
}

}  // namespace
}  // namespace Kelvo::GuildBattleRules
