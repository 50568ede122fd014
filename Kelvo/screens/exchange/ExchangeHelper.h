#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct ExchangeSchema;
}

namespace Kelvo {

class ItemDetailWindow;

// Names, prices and details of listings, for all screens of the exchange.
namespace ExchangeHelper {

bool isOwn(const ExchangeSchema& listing);
Text nameOf(const ExchangeSchema& listing);   // with the strengthening level, or the number of a stack
Text priceOf(const ExchangeSchema& listing);  // for several items, adds the price of one on a second line
// Opens the details without any buttons.
void showDetails(Live<ItemDetailWindow> details, const Ref<IBelongItem>& goods);

}  // namespace ExchangeHelper

}  // namespace Kelvo
