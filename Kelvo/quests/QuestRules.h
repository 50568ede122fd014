#pragma once
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/tables/quests/QuestCategory.h"

namespace KelvoBattleLib {
struct QuestData;
}

// Quests that screens list, and what is allowed there.
namespace Kelvo::QuestRules {

// Quests in the column beside the fight: everything in open fields, in dungeons what belongs there. A quest dungeon
// with nothing of its own has the quests of the active one's category, or else of the one that was listed last.
List<Ref<QuestInfo>> listedIn(const FieldData& field, const List<Ref<QuestInfo>>& quests, const Ref<QuestInfo>& active,
                              QuestCategory& listedLast);

bool isCleared(const QuestData& quest, const TeamInfo& team);

// The buttons of a quest in the journal.
struct Buttons {
  bool accept = false, drop = false, cleared = false;
  ToastKey refusal;  // why he can't accept it now
};
Buttons buttonsFor(const QuestData& quest, const TeamInfo& team);

// Why the hero can't take what a quest may give; none when he can. The server draws its own.
ToastKey whyNoRoom(const QuestData& quest, const TeamInfo& team);

}  // namespace Kelvo::QuestRules
