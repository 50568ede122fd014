/*
 * Builds the texts that describe a pet, leaving out what is unknown instead of failing.
 */
#include "Kelvo/screens/pets/PetDescTool.h"

#include "Kelvo/ui/game/SkillDescTool.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace Kelvo::PetDescTool {

Text buildCustomName(const Text& customName, const Text& teamName) {
  if (!customName.isEmpty()) return customName;
  return teamName.isEmpty() ? Text("") : LocalStringMgr::getFormat("petnames", "default", {teamName});
}

Text buildFullName(const PetSchema& pet, const Text& teamName) {
  auto own = buildCustomName(pet.customName, teamName);
  // A pet called Rex gives "Rex", a line break and its type in size 18. If there is neither a
  // custom name nor an owner, the break is dropped as well and the type stands alone.
  return format("{0}{1}<size=18>{2}</size>", own, own.isEmpty() ? "" : "\n", buildName(pet.type));
}

Text buildDesc(const Ref<MonsterInfo>& monster) {
  // Without a monster, its row or the skill table, the text stays empty.
  auto row = monster ? monster->data() : nullptr;
  auto skills = Data::table<SkillTable>();
  std::string text;
  if (row && skills)
    for (auto& skill : skills->GetSkills(row->GetSkillId())) text += SkillDescTool::buildDesc(*monster, *skill) + "\n";
  return text;
}

}  // namespace Kelvo::PetDescTool
