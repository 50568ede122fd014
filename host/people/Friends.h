#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace host {

class Host;

// Returns the friends of a character, and pending requests.
List<Ref<FriendInfo>> friendsOf(Host& host, uint64_t teamId);

// Notifies friends that the character has entered the game, changed the field, or left.
void notifyFriends(Host& host, uint64_t teamId);

void endFriendships(Host& host, uint64_t teamId);  // called before the character is deleted

}  // namespace host
