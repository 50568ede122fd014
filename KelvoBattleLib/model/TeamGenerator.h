#pragma once
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

struct ItemSchema;
struct MaterialSchema;
struct QuestInfo;
struct ShortcutSchema;
struct SkillInfo;
struct TeamTable;

// Creates the records of a new character. The caller has to store them.
struct TeamGenerator {
  struct Team {
    Ref<TeamTable> team;
    Ref<SkillInfo> skillInfo;
    List<Ref<ItemSchema>> items = empty;
    List<Ref<MaterialSchema>> materials = empty;
    List<Ref<QuestInfo>> quests = empty;
    List<Ref<ShortcutSchema>> shortcuts = empty;
  };
  static Team generateInitialTeam(uint64_t teamId, const Text& teamName, RaceType chr, int level);
  // Adds the costumes that the player has chosen. They expire after the given number of days, and can't be sold or
  // traded.
  static void generateInitialCostumes(uint64_t teamId, List<Ref<ItemSchema>>& items,
                                      const List<ItemType>& initialCostumes, int initialCostumeDays);
};

}  // namespace KelvoBattleLib
