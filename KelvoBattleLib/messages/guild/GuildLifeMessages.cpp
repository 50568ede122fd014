/*
 * Lists the messages of guild life for the macros, fills the contribution notice, and decodes chat
 * lines: the time of sending comes from the ID, an emotion from a mark in the text.
 */
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/time/TimeZone.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

RECORDS(GuildMemberContributionNotify::Elem, GuildChatItem)
MESSAGES(guildLifeMessages, GuildDonate, GuildDonate::Result, GuildGetDonateHistories, GuildGetDonateHistories::Result,
         GuildAttendance, GuildAttendance::Result, GuildMemberContributionNotify, GuildSkylightNotify, GetGuildHistory,
         GetGuildHistory::Result, GuildNewsNotify, GuildChat, GuildChat::Result, GuildChatHistory,
         GuildChatHistory::Result)

void GuildMemberContributionNotify::Add(uint64_t memberId, int thisWeek, int contributionOfWeek, int totalContribution,
                                        int totalSkylight) {
  // Each call appends an entry without looking for the member, so adding the same memberId twice
  // leaves two.
  auto& member = *list.add(make<Elem>());
  member.memberId = memberId;
  member.thisWeek = thisWeek;
  member.contributionOfWeek = contributionOfWeek;
  member.totalContribution = totalContribution;
  member.totalSkylight = totalSkylight;
}

// Counts only at the very start of a message and in lower case.
static constexpr std::string_view emotionMark = "/e:";

uint32_t GuildChatItem::sendTime() const { return TimeUtil::ToUSec(toOffset(Uid::getTime(chatNid))); }
bool GuildChatItem::isEmotion() const { return msg.view().starts_with(emotionMark); }
// "/e:smile" gives "smile". A bare "/e:" gives an empty name, which is still an emotion, unlike
// the absent Text for ordinary messages.
Text GuildChatItem::emotion() const { return isEmotion() ? Text(msg.view().substr(emotionMark.size())) : Text(); }

}  // namespace KelvoBattleLib
