#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

// Offers more tickets for today, and tells when they are there.
namespace BuyTickets {
inline void Ask(ContentType /*type*/, Callback<> /*onBought*/) {}
}  // namespace BuyTickets

}  // namespace Kelvo
