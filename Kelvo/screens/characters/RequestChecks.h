#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct DetailTeamInfo;
}

// Checks whether the player may send a request to another player. Each function returns the key of a toast with the
// reason why not, or an empty text if the request is allowed.
namespace Kelvo::RequestChecks {

Text invitationRefusal(uint64_t teamId);  // to the party
Text proposalRefusal(const DetailTeamInfo& who);
Text adoptionRefusal(const DetailTeamInfo& who);

}  // namespace Kelvo::RequestChecks
