#pragma once
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

struct StoreData;
struct TeamInfo;

// Conditions for buying: price, race, level and limit. Clients and servers decide them alike.
namespace StoreRules {

// Ok, or what the character lacks. Prices in money are the platform's business.
BuyItem::ResultType checkPrice(const TeamInfo& team, const StorePriceInfo& price, int amount);
bool isFor(const StoreData& entry, RaceType race, int level);
int countLeft(const StoreData& entry, int bought);  // of its limit; the largest number without one
uint32_t nextReset(StoreRestrictResetType type);    // when limits begin anew; 0 for never
int monthOf(int gameDay);                           // year * 12 + month on the server's calendar

}  // namespace StoreRules

}  // namespace KelvoBattleLib
