#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/net/MessageSteps.h"

// Message handlers that update the DataStore and notify its listeners.
namespace Kelvo::DataStoreSteps {

using Steps = std::span<const MessageStep<DataStore>>;
Steps ofGuilds();
Steps ofUnions();
Steps ofSeasons();  // castles, seasons and other players
Steps ofFamilies();

// --- shared helpers

Ref<GuildJoinStateSchema> joinState();  // the player's guild membership, or null
// Redraws the name plates of a guild's members, or of all guilds if guildId is 0. Their colours show guilds and unions.
void redrawPlates(uint64_t guildId = 0);

}  // namespace Kelvo::DataStoreSteps
