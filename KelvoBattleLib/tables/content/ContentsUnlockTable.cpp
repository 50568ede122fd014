/*
 * Decides whether a content is open to a character, and reads levels and tickets from the unlock
 * rows. `checkState` goes through the conditions of a row in order and compares with the raw
 * `getInt`, while the getters for callers pass through `shownNumber`. Contents without a row get a
 * fixed answer, which differs by question: open for `checkState`, 999 for the level of a skill
 * slot, and 0 or false for tickets.
 */
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"

#include <limits>

#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(UnlockParam, ContentsUnlockData)
TABLES(ContentsUnlockTable)

static constexpr int never = 999;

// Needed because `getParamInt` returns 0 both for a missing condition and for a level of 0.
static bool hasLevel(const ContentsUnlockData& row) {
  return row.param.any([](auto& condition) { return condition->type == UnlockParamType::Level; });
}

int UnlockParam::getInt() const {
  int number = 0;
  // An empty text isn't a number either, so a Quest condition without a value stays locked.
  return tryParse(val, number) ? number : std::numeric_limits<int>::max();
}

// Returns a number that can be displayed: 999 instead of the highest int.
static int shownNumber(const UnlockParam& condition) {
  int number = condition.getInt();
  return number == std::numeric_limits<int>::max() ? never : number;
}

int ContentsUnlockData::getParamInt(int idx) const { return param.has(idx) ? shownNumber(*param[idx]) : 0; }
int ContentsUnlockData::getParamInt(UnlockParamType paramType) const {
  auto* found = param.find([&](auto& condition) { return condition->type == paramType; });
  return found ? shownNumber(**found) : 0;
}

int ContentsUnlockTable::GetDefaultTicket(ContentType content) const {
  auto row = Get(content);
  return row ? row->defaultTickets : 0;
}

int ContentsUnlockTable::GetRechargeableTime(ContentType content) const {
  auto row = Get(content);
  return row ? row->rechargeableTime : 0;
}

bool ContentsUnlockTable::IsEntranceTicketType(ContentType content) const {
  auto row = Get(content);
  return row && row->ticketType == TicketType::Entrance;
}

bool ContentsUnlockTable::checkState(const TeamInfo& teamInfo, const Ref<GuildJoinStateSchema>& guildJoinState,
                                     Ptr<const ContentsUnlockData> data, UnlockParamType& lockedType) {
  // Set before the early return, so the caller doesn't keep an old value.
  lockedType = UnlockParamType::None;
  if (!data) return true;
  // Ranks from Member upwards count. Someone who is still waiting to join, or has no join state,
  // doesn't.
  bool isMember = guildJoinState && guildJoinState->memberType.value >= GuildSchema::MemberType::Member;
  auto mainQuestId = [&] { return teamInfo.quest ? teamInfo.quest->mainQuestId() : 0; };
  for (auto& condition : data->param) {
    // Unused conditions may stand anywhere, and don't overwrite the type of an earlier one.
    if (condition->type == UnlockParamType::None) continue;
    lockedType = condition->type;
    switch (condition->type) {
      case UnlockParamType::Level:
        if (teamInfo.team->level < condition->getInt()) return false;
        break;
      case UnlockParamType::Maintenance:
      case UnlockParamType::UnderDevelop:
        return false;
      // Both need a guild, and a failure is reported as HasGuild for either.
      case UnlockParamType::HasRaid:
      case UnlockParamType::HasGuild:
        if (isMember) break;
        lockedType = UnlockParamType::HasGuild;
        return false;
      case UnlockParamType::QuestChapter: {
        // A quest without a row counts as chapter 0.
        auto quest = Data::row<QuestTable>(mainQuestId());
        if ((quest ? quest->chapter : 0) < condition->getInt()) return false;
        break;
      }
      case UnlockParamType::Quest:
        // Compares ids as a measure of progress: quest 1020 meets 1020, but not 1021.
        if (mainQuestId() < condition->getInt()) return false;
        break;
      case UnlockParamType::AdultOnly:
        if (!teamInfo.isAdult) return false;
        break;
      // Any other type opens the content at once, and later conditions aren't checked. A new type
      // therefore needs a case above.
      default:
        return true;
    }
  }
  return true;
}

int ContentsUnlockTable::getSkillSlotUnlockLevel(ShortcutSlotIdx slot) const {
  // Comes first, since the default attack would otherwise depend on the check for skill slots.
  if (slot == ShortcutSlotIdx::SkillSlotDefAttack) return 0;
  if (!ShortcutSlotIdxUtil::IsSkillSlot(int(slot))) return never;
  // Relies on the slots being consecutive: index 1 gives 401, which is SkillSlot_02.
  return getSkillSlotUnlockLevel(
      ContentType(int(ContentType::SkillSlot_01) + ShortcutSlotIdxUtil::GetSkillSlotIdx(int(slot))));
}

int ContentsUnlockTable::getSkillSlotUnlockLevel(ContentType skill) const {
  auto row = Get(skill);
  if (!row || row->param.isEmpty()) return never;
  // With conditions but none for a level, the slot counts as unlocked from level 1.
  return hasLevel(*row) ? row->getParamInt(UnlockParamType::Level) : 1;
}

std::pair<bool, UnlockParamType> ContentsUnlockTable::getSkillPresetUnlock(const Ref<TeamInfo>& teaminfo) const {
  auto row = Get(ContentType::SkillSlotPanel2);
  // Without the check for a level condition, the required level would be 0 and anybody would pass.
  if (!teaminfo || !row || !hasLevel(*row)) return {false, UnlockParamType::UnderDevelop};
  return {teaminfo->team->level >= row->getParamInt(UnlockParamType::Level), UnlockParamType::Level};
}

bool ContentsUnlockTable::isUnlockable(ContentType contentType) const {
  auto row = Get(contentType);
  // An absent list is ruled out first, because it has no None condition to find.
  return row && !row->param.isAbsent() &&
         !row->param.any([](auto& condition) { return condition->type == UnlockParamType::None; });
}

}  // namespace KelvoBattleLib
