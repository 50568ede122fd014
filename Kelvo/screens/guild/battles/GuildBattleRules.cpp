/*
 * Decides which guild battle actions are open to the player and why the others are refused. Each
 * function returns a list of conditions in order of importance, and applyConditions turns such a
 * list into checkers for a button. The functions compute from the values they are given and
 * request nothing, so they can be tested without a window.
 */
#include "Kelvo/screens/guild/battles/GuildBattleRules.h"

#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/GUIHelper.h"

namespace Kelvo::GuildBattleRules {

using Phase = CastleInfo::Phase;

static ToastKey ofBids(const char* key) { return Toast::Key("castlebattlebid", key); }

void applyConditions(Live<Button> button, const Conditions& conditions) {
  List<Ref<ButtonHandler::IChecker>> checkers = empty;
  for (auto& one : conditions) checkers.add(make<ButtonChecker>(one.holds, one.refusal));
  GUIHelper::SetInteractable(button, checkers);
}

// --- raids and dungeons

Conditions toOpen(const Opening& opening, const OpeningTexts& texts) {
  // The order decides which toast appears: a guild that lacks both stones and level is told about
  // the stones.
  return {{!opening.isDeveloping, Toast::Key("contents.locked.develop")},
          {!opening.isClosed, Toast::Key(texts.closed)},
          {opening.hasStones, Toast::Key(texts.stones)},
          {opening.guildLevel >= opening.reqLevel, Toast::KeyWithParam(texts.level, {opening.reqLevel})}};
}
Conditions toOpenWithoutRank(const Opening& opening, const OpeningTexts& texts) {
  // The last condition never holds, so a player without the rank can't open anything. He hears of
  // the cooldown first, if there is one.
  return {{!opening.isClosed, Toast::Key(texts.closed)}, {false, Toast::Key(texts.rank)}};
}

// --- castles

Ref<CastleBattleBidDetail> CastleView::ownBid() const {
  if (!castle || !guildId) return nullptr;
  return castle->bidList.getIf([&](auto& bid) { return bid->guildInfo && bid->guildInfo->id == guildId; });
}

bool CastleView::isOwner() const {
  return castle && castle->ownerGuild && guildId && castle->ownerGuild->id == guildId;
}

int CastleView::stonesToBid() const {
  auto bid = ownBid();
  // Raising a bid needs just the difference: with 0 stones left and a bid of 8 the guild can still
  // offer 8.
  return stones + (bid ? bid->bid : 0);
}

int CastleView::rank() const {
  auto bid = ownBid();
  if (!bid || isOwner()) return 0;
  // With an owner at index 0, a bid at index 2 has rank 2. Without an owner, a bid at index 1 has
  // rank 2 as well.
  return castle->bidList.indexOf(bid) + (castle->ownerGuild ? 0 : 1);  // the owner is the first entry
}

// The owner's entry isn't a bid: four entries with an owner make three bidders.
int CastleView::bidders() const { return castle ? castle->bidList.size() - (castle->ownerGuild ? 1 : 0) : 0; }

Conditions CastleView::toBid() const {
  if (!castle) return {{false, ofBids("wait")}};
  return {{!ownsAny, ofBids("owner_cant_bid")},
          {mayBid, ofBids("not_submaster")},
          {stonesToBid() >= castle->GetMinBidPrice(), ofBids("no_skylight")},
          {!bidsForAny || ownBid(), ofBids("bid_cant_be_duplicated")}};
}

Conditions CastleView::toEnter(bool isInField) const {
  if (!castle) return {{false, ofBids("wait")}};
  return {{phase == Phase::Battle, Toast::Key("castlebattle.cant_enter")},
          {ownBid() || isOwner(), ofBids("not_participated")},
          {isInField, Toast::Key("notinfield")}};
}

// --- guild war season

Conditions toFight(GuildPvPSeasonPhase phase, bool isInField) {
  return {{phase == GuildPvPSeasonPhase::InBattle, Toast::Key("guildpvp.notinbattlephase")},
          {isInField, Toast::Key("notinfield")}};
}

Conditions toClaim(bool hasReward, int season, int receivedSeason) {
  // Equal season numbers mean that this season's reward has been received already.
  return {{hasReward, Toast::Key("guildpvp.notplayed")},
          {season != receivedSeason, Toast::Key("guildpvp.alreadyclaimed")}};
}

}  // namespace Kelvo::GuildBattleRules
