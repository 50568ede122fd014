#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct DetailTeamInfo;
}

// What keeps the player from asking another one for something, as the key of a toast; none when nothing does.
namespace Kelvo::AskingPlayers {

Text noInvitation(uint64_t teamId);  // into the party
Text noProposal(const DetailTeamInfo& who);
Text noAdoption(const DetailTeamInfo& who);

}  // namespace Kelvo::AskingPlayers
