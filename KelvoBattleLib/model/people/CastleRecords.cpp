/*
 * Keeps a castle's bids sorted with the highest first, and settles the guilds' payments as bids
 * are placed, changed or pushed out.
 */
#include "KelvoBattleLib/model/people/CastleRecords.h"

#include "KelvoBattleLib/battle/BattleParam.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(CastleSchema, CastleBattleBid, CastleBattleBidDetail)

Ref<CastleBattleBid> CastleInfo::Find(uint64_t guildId) const {
  return bids.getIf([&](auto& bid) { return bid->guildId == guildId; });
}

void CastleInfo::AddBid(uint64_t guildId, int bid, const Charge& charge) {
  if (guildId == 0) return;
  auto own = Find(guildId);
  if (!own) {
    own = bids.add(make<CastleBattleBid>());
    own->guildId = guildId;
  }
  // Charges only the difference: raising 20 to 50 costs 30, lowering it again gives 30 back.
  int change = bid - std::exchange(own->bid, bid);
  if (charge && change != 0) charge(guildId, -change);

  SortBid(bids);
  while (bids.size() > maxBids()) {
    auto outbid = bids[maxBids()];
    bids.removeAt(maxBids());
    if (charge) charge(outbid->guildId, outbid->bid);
  }
}

// Uses the same sort as the server, so that equal bids end up in the same order.
void CastleInfo::SortBid(List<Ref<CastleBattleBid>>& bids) {
  // Swapping can reorder equal bids: 20a, 20b, 30 becomes 30, 20b, 20a.
  for (int i = 0; i < bids.size(); ++i) {
    int highest = i;
    for (int j = i + 1; j < bids.size(); ++j)
      if (bids[j]->bid > bids[highest]->bid) highest = j;
    std::swap(bids[i], bids[highest]);
  }
}

int CastleInfo::GetMinBidPrice() const {
  // A newcomer that only equals the lowest bid would be sorted behind it and dropped.
  return bids.size() < maxBids() ? 1 : bids.minBy(&CastleBattleBid::bid)->bid + 1;
}

}  // namespace KelvoBattleLib
