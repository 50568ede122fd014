#pragma once
#include <functional>

#include "KelvoBattleLib/model/people/GuildRecords.h"

// Guilds bid for the right to take part in a castle's next siege.
namespace KelvoBattleLib {

struct CastleBattleParam;

struct CastleBattleBid : Record {
  uint64_t guildId = 0;
  int bid = 0;
  FIELDS(guildId, bid)
};

struct CastleBattleBidDetail : Record {
  Ref<GuildSimpleInfo> guildInfo;
  int bid = 0;
  int bidRank = 0;
  FIELDS(guildInfo, bid, named("rank", bidRank))
};

// The stored row of a castle.
struct CastleSchema : ISchema {
  TYPE_CODE(375)
  static constexpr DbIndex dbIndexes[] = {{"castleId", true}};

  Text castleId;
  uint64_t ownerGuildId = 0;
  uint64_t bidGuild0 = 0;
  int bidPrice0 = 0;
  uint64_t bidGuild1 = 0;
  int bidPrice1 = 0;
  uint64_t bidGuild2 = 0;
  int bidPrice2 = 0;
  uint64_t bidGuild3 = 0;
  int bidPrice3 = 0;
  FIELDS(castleId, ownerGuildId, bidGuild0, bidPrice0, bidGuild1, bidPrice1, bidGuild2, bidPrice2, bidGuild3, bidPrice3)

  static std::string BuildUniqueWhere(std::string_view castleId) { return where("castleId", castleId); }
  std::string QueryWhere() const override { return BuildUniqueWhere(castleId); }
};

// A castle on the server: its owner, which needs no bid, and the guilds that bid for the next siege.
struct CastleInfo : Object {
  ENUM(Phase, Bid, Prepase, Battle, Result);
  static constexpr int MaxBidCount = 3;                              // one more if the castle has no owner
  using Charge = std::function<void(uint64_t guildId, int change)>;  // changes a guild's skylight

  Text castleId;
  uint64_t ownerId = 0;
  List<Ref<CastleBattleBid>> bids = empty;  // highest first
  Ref<CastleBattleParam> battleParam;

  Ref<CastleBattleBid> Find(uint64_t guildId) const;
  // Places or changes a bid. Guilds that no longer have a place get their bid refunded.
  void AddBid(uint64_t guildId, int bid, const Charge& charge = {});
  static void SortBid(List<Ref<CastleBattleBid>>& bids);
  uint64_t GetBidGuildNid(int idx) const { return bids.has(idx) ? bids[idx]->guildId : 0; }
  int GetBidPrice(int idx) const { return bids.has(idx) ? bids[idx]->bid : 0; }
  int GetMinBidPrice() const;  // the lowest bid that gets a place

 private:
  int maxBids() const { return ownerId ? MaxBidCount : MaxBidCount + 1; }
};

}  // namespace KelvoBattleLib
