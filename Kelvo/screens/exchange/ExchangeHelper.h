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
Text nameOf(const ExchangeSchema& listing);   // with its level, or how many there are
Text priceOf(const ExchangeSchema& listing);  // of several things also that of one, on a second line
void showDetails(Live<ItemDetailWindow> details, const Ref<IBelongItem>& goods);  // nothing can be done with them there

}  // namespace ExchangeHelper

}  // namespace Kelvo
