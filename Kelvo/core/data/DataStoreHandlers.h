#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/net/MessageHandlers.h"

// Message handlers that update the DataStore and notify its listeners.
namespace Kelvo::DataStoreHandlers {

using MessageHandlers = std::span<const MessageHandler<DataStore>>;
MessageHandlers guildHandlers();
MessageHandlers unionHandlers();
MessageHandlers seasonHandlers();  // castles, seasons and other players
MessageHandlers familyHandlers();
MessageHandlers friendHandlers();

// --- shared helpers

// Redraws the name plates of a guild's members, or of all guilds if guildId is 0. Their colours show guilds and unions.
void redrawNamePlates(uint64_t guildId = 0);

}  // namespace Kelvo::DataStoreHandlers
