#pragma once
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

struct StoreData;
struct TeamInfo;

// Conditions for buying in the store: price, race, level and purchase limit. Shared by clients and servers.
namespace StoreRules {

// Returns Ok, or what the character lacks. Prices in real money always pass, since the platform's store charges them.
BuyItem::ResultType checkPrice(const TeamInfo& team, const StorePriceInfo& price, int amount);
bool isAvailableFor(const StoreData& entry, RaceType race, int level);
int countLeft(const StoreData& entry, int bought);    // purchases left; the maximum int if there is no limit
uint32_t nextResetTime(StoreRestrictResetType type);  // when purchase limits are reset next; 0 for never
int monthOf(int gameDay);                             // year * 12 + month on the server's calendar

}  // namespace StoreRules

}  // namespace KelvoBattleLib
