/*
 * Sets the defaults that need types from other headers, serializes the parameters and answers
 * queries about prices, danger, fatigue and combining. After loading, OnPostLoadData compares the
 * castle rewards with the reward table, which must be available by then for the check to take
 * place. The query methods compute their results from the lists of the parameters and change
 * nothing.
 */
#include "KelvoBattleLib/tables/content/GameParameters.h"

#include <algorithm>

#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CombineTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(ExpandInventoryParameters, ExpandWarehouseParameters, ExpandInventoryPrice, ExpandWarehousePrice,
        ExpandInventoryPrices, ExpandWarehousePrices, ExchangeParameters, SystemMsgConfig, SystemMsgConfigs,
        FatigueState)
TABLES(GameParameters)

GameParameters::GameParameters()
    : guildParameters(make<GuildParameters>()),
      guildRecommendParameters(make<GuildRecommendParameters>()),
      friend_(make<FriendParameters>()),
      party(make<PartyParameters>()),
      Rank(make<RankParameters>()),
      expDungeon(make<ExpDungeonParameters>()),
      chaosDungeon(make<ChaosDungeonParameters>()),
      castleBattle(make<CastleBattleParameters>()),
      guildPvP(make<GuildPvPParameters>()),
      resetSkillPrice(make<StorePriceInfo>(RewardType::Material, 1, List{ItemType::Ticket_ResetSkillpoints})),
      licenseChangeCost(make<StorePriceInfo>(RewardType::Topaz, 1000)),
      fatigueState{make<FatigueState>(0.25f, 1.5f, 1.0f), make<FatigueState>(0.5f, 1.2f, 0.7f),
                   make<FatigueState>(0.75f, 1.1f, 0.3f), make<FatigueState>(1.0f, 1.0f, 0.1f)} {
  auto bonus = make<ItemBuffOpInfo>();
  bonus->abilityType = MonsterAbilityType::ExpBonus;
  bonus->amount = Amount::Point(0.25f);
  bonus->grades = empty;
  GotchatItemAbilityList = {bonus};
}

void GameParameters::sync(ISynchronizer& s) {
  s.checkVersion(21);
  fieldList(s);
  // Reading the binary form therefore leaves these five members at their earlier values: a
  // fatigueDecInLoggedOut of 9 isn't written, and a new object that reads the bytes keeps 3.
  if (s.lists() != ISynchronizer::Lists::Members) return;  // the binary form doesn't contain these
  s.all("dailyQuestResetPrices, party, fatigueDecInLoggedOut, contributionGlobalField, grades_comment",
        dailyQuestResetPrices, party, fatigueDecInLoggedOut, contributionGlobalField, grades_comment);
}

void GameParameters::OnPostLoadData(bool) {
  auto rewards = Data::table<RewardTable>();
  if (!rewards || !castleBattle) return;
  // Unknown ids are reported but stay in the list; empty ids are passed over without a message.
  for (auto& id : castleBattle->participantRewards)
    if (!id.isEmpty() && !rewards->ContainsKey(id))
      Logger::error("[castleBattle.participantRewards] " + id + " is not exists");
}

int GameParameters::calcDangerLevel(int recommendedBattlePower, int myBattlePower) {
  // A difference of up to 10 either way is level 2: for a recommended 100, 90 to 110 give 2, 111
  // gives 1 and 89 gives 3.
  if (myBattlePower > recommendedBattlePower + 10) return 1;
  return myBattlePower < recommendedBattlePower - 10 ? 3 : 2;
}

Ref<const PointElem> GameParameters::getDailyQuestResetPrice(int resetCount) const {
  // Without prices the result is 0 crystals, not null. With two prices, a resetCount of 5 is
  // clamped to the second.
  return dailyQuestResetPrices.isEmpty() ? make<PointElem>(RewardType::Crystal, 0)
                                         : dailyQuestResetPrices.getClamped(resetCount);
}

// Returns the price with the smallest count above the current one, or null if there is none.
template <class Price>
static Ref<const Price> nextPrice(const List<Ref<const Price>>& prices, int Price::* count, int current) {
  Ref<const Price> next;
  // The list needn't be sorted. For counts 50, 60, 55, 70 and a current 50, the first is not above
  // it, 60 is taken next and 55 then replaces it.
  for (auto& price : prices)
    if ((*price).*count > current && (!next || (*price).*count < (*next).*count)) next = price;
  return next;
}

Ref<const ExpandInventoryPrice> GameParameters::getExpandInventoryPrice(int curMaxInventory) const {
  return nextPrice(expandInventoryPrices->prices, &ExpandInventoryPrice::inventoryCount, curMaxInventory);
}
Ref<const ExpandWarehousePrice> GameParameters::getExpandWarehousePrice(int curMaxWarehouse) const {
  return nextPrice(expandWarehousePrices->prices, &ExpandWarehousePrice::warehouseCount, curMaxWarehouse);
}

std::pair<int, Ref<const FatigueState>> GameParameters::GetFatigueState(float teamFatigue) const {
  float ratio = teamFatigue / fatigueMax;
  // Picks the first state that covers the ratio, so the limits must ascend. With a maximum of
  // 5400, 1350 is exactly 0.25 and gives state 0, while 1351 gives state 1.
  int at = fatigueState.indexIf([&](auto& state) { return state->limit >= ratio; });
  // A ratio above the last limit, such as 6000 / 5400, uses the last state.
  if (at < 0) at = fatigueState.size() - 1;
  return {at, fatigueState[at]};
}

static Ref<const CombineInfo> ofGrade(const List<Ref<const CombineInfo>>& infos, GradeType grade) {
  // Null if no entry has the grade.
  return infos.getIf([&](auto& info) { return info->grade == grade; });
}
Ref<const CombineInfo> GameParameters::GetPetCombineInfo(GradeType gradeType) const {
  return ofGrade(petCombineInfos, gradeType);
}
Ref<const CombineInfo> GameParameters::GetVehicleCombineInfo(GradeType gradeType) const {
  return ofGrade(vehicleCombineInfos, gradeType);
}

}  // namespace KelvoBattleLib
