#pragma once
#include "host/Base.h"

namespace KelvoBattleLib {
struct RewardInfo;
}

namespace host {

class Host;

// Goods that find no room.
void sendByMail(Host& host, uint64_t teamId, const Text& title, const Ref<RewardInfo>& goods);

}  // namespace host
