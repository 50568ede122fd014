#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "TovakCoreLib/base/Event.h"

// Requests to the server about a member. The store has changed its list before `onReply` runs.
namespace Kelvo::GuildMemberOrders {

void changeRank(uint64_t memberId, GuildSchema::MemberType rank, bool degrade, Callback<> onReply);
void ban(uint64_t memberId, Callback<> onReply);

// Questions to a leader before these requests. Who hands the guild over comes back to its page.
void askToChangeRank(const GuildMemberInfo& member, GuildSchema::MemberType rank, Callback<> onReply);
void askToBan(const GuildMemberInfo& member, Callback<> onReply, Callback<> onConfirmed = {});

}  // namespace Kelvo::GuildMemberOrders
