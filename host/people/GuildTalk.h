#pragma once
#include <cstdint>

namespace host {

class Host;

// Deletes the stored chat of a disbanded guild, or of a deleted character that was in no guild.
void removeGuildTalk(Host& host, uint64_t id);

}  // namespace host
