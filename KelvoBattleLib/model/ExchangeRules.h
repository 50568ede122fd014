#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

struct ItemSchema;
struct MaterialSchema;

// Which items a character may offer on the exchange. Shared by clients and servers.
namespace ExchangeRules {

bool canOffer(const ItemSchema& item);
bool canOffer(const MaterialSchema& stack);  // NoTrade always applies, even to types in ExchangeForcedTradableTable

}  // namespace ExchangeRules

}  // namespace KelvoBattleLib
