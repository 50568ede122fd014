#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

struct ItemSchema;
struct MaterialSchema;

// Goods that a character may offer to others. Clients and servers decide it alike.
namespace ExchangeRules {

bool canOffer(const ItemSchema& item);
bool canOffer(const MaterialSchema& stack);  // here no exception makes up for NoTrade

}  // namespace ExchangeRules

}  // namespace KelvoBattleLib
