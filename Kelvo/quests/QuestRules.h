#pragma once
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/tables/quests/QuestCategory.h"

namespace KelvoBattleLib {
struct QuestData;
}

// Rules for listing, accepting and rewarding quests.
namespace Kelvo::QuestRules {

// Returns the quests for the list next to the battle: all of them in open fields, and in dungeons only those that
// belong there. If a quest dungeon has none, returns the quests in the category of the active one, or else in
// `listedLast`.
List<Ref<QuestInfo>> questsForField(const FieldData& field, const List<Ref<QuestInfo>>& quests,
                                    const Ref<QuestInfo>& active, QuestCategory& listedLast);

bool isCleared(const QuestData& quest, const TeamInfo& team);

// The visible buttons of a quest in the journal.
struct Buttons {
  bool accept = false, drop = false, cleared = false;
  ToastKey refusal;  // the reason if the quest can't be accepted now
};
Buttons buttonsFor(const QuestData& quest, const TeamInfo& team);

// Returns the reason if there might be no room for the quest's rewards, or an empty key. The server rolls random
// rewards itself.
ToastKey checkRewardSpace(const QuestData& quest, const TeamInfo& team);

}  // namespace Kelvo::QuestRules
