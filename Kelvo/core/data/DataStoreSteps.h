#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/net/MessageSteps.h"

// Steps by which messages change the store, and whom each one tells.
namespace Kelvo::DataStoreSteps {

using Steps = std::span<const MessageStep<DataStore>>;
Steps ofGuilds();
Steps ofUnions();
Steps ofSeasons();  // castles, seasons and other players
Steps ofFamilies();

// --- what several topics need

Ref<GuildJoinStateSchema> joinState();  // the player's, or none
// Names over heads show guilds and unions in their colours. Redraws those of one guild, or with 0 of all.
void redrawPlates(uint64_t guildId = 0);

}  // namespace Kelvo::DataStoreSteps
