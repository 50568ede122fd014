#include "host/Characters.h"

#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamGenerator.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

static constexpr int longestName = 16;
static constexpr int costumeDays = 30;

bool isGoodName(const Text& name) {
  int letters = 0;
  for (unsigned char byte : name.view()) {
    if (byte <= ' ' || byte == 127) return false;
    letters += (byte & 0xc0) != 0x80;  // the first byte of each
  }
  return letters > 0 && letters <= longestName;
}

bool isHero(const RaceType& race) {
  auto row = Data::row<ChrTable>(race);
  return row && row->hero();
}

Ref<MonsterInfo> heroOf(TeamInfo& team) { return team.CreateHero(nullptr); }

Ref<TeamInfo> newCharacter(const Account& account, const Text& name, const RaceType& race,
                           const List<ItemType>& costumes) {
  auto made = TeamGenerator::generateInitialTeam(Uid::genUnique(), name, race, 1);
  TeamGenerator::generateInitialCostumes(made.team->Id, made.items, costumes, costumeDays);
  made.team->userNid = account.userNid;
  made.team->created = TimeUtil::GetCurrentUSec();

  TeamInfo::Stored records;
  records.cash = account.cash;
  records.userPoints = account.userPoints;
  records.team = made.team;
  records.items = made.items;
  records.materials = made.materials;
  records.shortcuts = made.shortcuts;
  auto character = make<TeamInfo>(records);
  character->skillInfo = made.skillInfo;
  return character;
}

bool takeReward(TeamInfo& team, Ref<RewardInfo>& reward) {
  bool hasRoom = team.checkApplyReward(reward, true) == ApplyRewardResult::Success;
  if (!hasRoom) {
    reward->items = empty;
    reward->materials = empty;
  }
  reward = team.applyReward(reward);
  return hasRoom;
}

}  // namespace host
