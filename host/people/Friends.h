#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace host {

class Host;

// Friends of a character, with where each one is.
List<Ref<FriendInfo>> friendsOf(Host& host, uint64_t teamId);

// His friends hear that he has come, is somewhere else, or has gone.
void tellFriends(Host& host, uint64_t teamId);

void endFriendships(Host& host, uint64_t teamId);  // of a character that is deleted

}  // namespace host
