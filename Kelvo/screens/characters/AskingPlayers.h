#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct DetailTeamInfo;
}

// Reasons why the player can't ask another one for something, as the key of a toast; none when nothing is in the way.
namespace Kelvo::AskingPlayers {

Text noInvitation(uint64_t teamId);  // into the party
Text noProposal(const DetailTeamInfo& who);
Text noAdoption(const DetailTeamInfo& who);

}  // namespace Kelvo::AskingPlayers
