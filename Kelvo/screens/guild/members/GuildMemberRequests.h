#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "TovakCoreLib/base/Event.h"

// Requests about a member. DataStore is updated before `onReply` runs.
namespace Kelvo::GuildMemberRequests {

void changeRank(uint64_t memberId, GuildSchema::MemberType rank, bool degrade, Callback<> onReply);
void ban(uint64_t memberId, Callback<> onReply);

// These ask for confirmation before they send the request. Handing over the guild then shows its main page.
void askToChangeRank(const GuildMemberInfo& member, GuildSchema::MemberType rank, Callback<> onReply);
void askToBan(const GuildMemberInfo& member, Callback<> onReply, Callback<> onConfirmed = {});

}  // namespace Kelvo::GuildMemberRequests
