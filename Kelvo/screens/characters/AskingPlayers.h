#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct DetailTeamInfo;
}

// Checks whether the player may send a request to another player. Each function returns the key of a toast with the
// reason why not, or an empty text if the request is allowed.
namespace Kelvo::AskingPlayers {

Text noInvitation(uint64_t teamId);  // invitation to the party
Text noProposal(const DetailTeamInfo& who);
Text noAdoption(const DetailTeamInfo& who);

}  // namespace Kelvo::AskingPlayers
