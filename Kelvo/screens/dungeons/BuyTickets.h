#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

// More tickets for today, for a material.
namespace Kelvo::BuyTickets {

// Asks first. Who lacks the material is offered the way to the store, and who has bought his share for today is told.
void Ask(ContentType type, Callback<> onBought);
void ShowRemaining(Live<Label> label, ContentType type);  // how often one still may today

// Without a question, and without a price that leaves the bag: the server charges by itself.
void Request(ContentType type, Callback<> onBought);

}  // namespace Kelvo::BuyTickets
