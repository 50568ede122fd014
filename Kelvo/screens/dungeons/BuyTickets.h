#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

// Buys more tickets for today, for a material.
namespace Kelvo::BuyTickets {

// Asks for confirmation first. Offers to open the shop if the player lacks the material, and shows a message if today's
// limit is reached.
void confirmAndBuy(ContentType type, Callback<> onBought);
void ShowRemaining(Live<Label> label, ContentType type);  // number of purchases left today

// Buys without confirmation, and doesn't remove the price from the bag. Points are deducted by the server.
void buyNow(ContentType type, Callback<> onBought);

}  // namespace Kelvo::BuyTickets
