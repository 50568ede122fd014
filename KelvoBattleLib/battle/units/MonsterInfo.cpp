/*
 * Fills the snapshot of a character from its team and guild records and answers questions about a
 * finished snapshot. The constructor copies plain values and then takes the race group from the
 * design row, which data() looks up and caches. The other methods search or extend the lists of
 * skills, buffs and items.
 */
#include "KelvoBattleLib/battle/units/MonsterInfo.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(MonsterInfo)

MonsterInfo::MonsterInfo(const TeamTable& team, const Ref<GuildJoinStateSchema>& guild)
    : Id(team.Id),
      teamId(team.Id),
      teamName(team.teamName),
      guildName(empty),
      raceType(team.raceType),
      level(team.level),
      chaoGrade(ChaoticDefinition::GetCalcChaoStep(team.killedPlayerCount)) {
  raceGroup = data()->raceGroupType;
  // An applicant in state Waiting or a null guild ends here, with guildId 0 and an empty
  // guildName.
  if (!GuildJoinStateSchema::hasJoinedGuild(guild, GuildSchema::MemberType::Member)) return;
  guildId = guild->guildId;
  guildMark = guild->mark;
  if (!guild->guildName.isAbsent()) guildName = guild->guildName;
}

// raceType has to be set before the first call, as the row found then is kept.
Ptr<const ChrData> MonsterInfo::data() const {
  return data_.Get([&] { return Data::GetChrData(raceType); });
}

int MonsterInfo::getSkillLevel(int skillType) const {
  auto* skill = skillInfos.find([&](auto& info) { return info->skillType == skillType; });
  return skill ? (*skill)->skillLevel : 0;
}

void MonsterInfo::addStaticBufs(const Ref<const SkillBuffUnit>& buff) {
  if (buff) staticBufs.add(buff);
}

void MonsterInfo::addStaticBufs(const List<Ref<const SkillBuffUnit>>& buffs) {
  if (!buffs.isEmpty()) staticBufs.addAll(buffs);
}

Ref<ItemSchema> MonsterInfo::getEquipItem(ItemSlotType slot) const {
  return items.getIf([&](auto& item) { return item->equipedSlot.value == slot; });
}

void MonsterInfo::addPreviewEquip(ItemType itemType) {
  auto preview = ItemSchema::createTmp(itemType);
  // The item row is read before anything is removed, so an unknown item type throws and leaves the
  // list as it was.
  preview->equipedSlot = preview->data()->slot;
  items.removeIf([&](auto& item) { return item->equipedSlot.value == preview->equipedSlot.value; });
  items.add(preview);
}

}  // namespace KelvoBattleLib
