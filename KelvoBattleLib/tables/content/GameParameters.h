/*
 * Collects the tunable values of the game in one key-value table, from inventory sizes and fatigue
 * to chat and dungeons, with defaults that hold until loaded data replaces them. Larger groups are
 * separate records, held by reference. FIELDS lists the members of the binary form in their order,
 * and sync adds a few more for the form that goes by members. The getters at the end wrap the
 * nested records and lists, and several return null when nothing fits.
 */
#pragma once
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/TableData.h"

namespace KelvoBattleLib {

struct CastleBattleParameters;
struct ChaosDungeonParameters;
struct CombineInfo;
struct ExpDungeonParameters;
struct FriendParameters;
struct GuildParameters;
struct GuildPvPParameters;
struct GuildRecommendParameters;
struct ItemBuffOpInfo;
struct PartyParameters;
struct RankParameters;
struct StorePriceInfo;

// --- size of the inventory and the warehouse, and prices for expanding them

struct ExpandInventoryParameters : Record {
  int baseInventorySize = 0;
  int maxInventory = 200;
  Text expandStoreId = "";
  FIELDS(baseInventorySize, maxInventory, expandStoreId)
};
struct ExpandWarehouseParameters : Record {
  int baseWarehouseSize = 0;
  int maxWarehouse = 200;
  Text expandStoreId = "";
  FIELDS(baseWarehouseSize, maxWarehouse, expandStoreId)
};

struct ExpandInventoryPrice : PointElem {
  int inventoryCount = 0;  // the price applies while the inventory is smaller than this
  FIELDS(base<PointElem>(this), inventoryCount)
};
struct ExpandWarehousePrice : PointElem {
  // Works like inventoryCount: with counts 50 and 60, a warehouse of 50 gets the price of 60.
  int warehouseCount = 0;
  FIELDS(base<PointElem>(this), warehouseCount)
};
struct ExpandInventoryPrices : Record {
  List<Ref<const ExpandInventoryPrice>> prices;
  FIELDS(prices)
};
struct ExpandWarehousePrices : Record {
  List<Ref<const ExpandWarehousePrice>> prices;
  FIELDS(prices)
};

// --- other parameters

// Parameters for selling items to other players.
struct ExchangeParameters : Record {
  int limitCount = 30;  // per character
  int countPerPage = 10;
  int saleStartsInMinute = 5;
  int saleDays = 3;
  float actualPriceReceiveRate = 0.9f;
  int registerFeeRate = 20;
  bool storeItemTradable = false;
  int maxMaterialNum = 999;
  int maxPrice = 100000;
  FIELDS(limitCount, countPerPage, saleStartsInMinute, saleDays, actualPriceReceiveRate, registerFeeRate,
         storeItemTradable, maxMaterialNum, maxPrice)
};

// Minimum grades of items, pets and vehicles for announcing them to all players.
struct SystemMsgConfig : Record {
  // Needed because the other constructor suppresses the implicit one, and defaultConfig is made
  // without arguments.
  SystemMsgConfig() = default;
  // All three parameters have the same type, so a wrong order compiles without an error.
  SystemMsgConfig(GradeType item, GradeType pet, GradeType vehicle)
      : ItemGrade(item), PetGrade(pet), VehicleGrade(vehicle) {}

  GradeType ItemGrade = GradeType::RS;
  GradeType PetGrade = GradeType::RS;
  GradeType VehicleGrade = GradeType::RS;
  FIELDS(ItemGrade, PetGrade, VehicleGrade)
};
struct SystemMsgConfigs : Record {
  int ItemStrengthen = 10;
  int InfTowerScore = 70;
  // Items need RS here, pets and vehicles U; defaultConfig uses RS for all three.
  Ref<SystemMsgConfig> combine = make<SystemMsgConfig>(GradeType::RS, GradeType::U, GradeType::U);
  Ref<SystemMsgConfig> defaultConfig = make<SystemMsgConfig>();
  FIELDS(ItemStrengthen, InfTowerScore, combine, defaultConfig)
};

// Rates of a character whose fatigue doesn't exceed the limit.
struct FatigueState : Record {
  FatigueState() = default;
  // Takes the limit first, although expRate is declared first: (0.25, 1.5, 1.0) means a limit of
  // 0.25, an expRate of 1.5 and a resrcProbRate of 1.0. All are floats, so the compiler won't
  // notice swapped arguments.
  FatigueState(float l, float exp, float resrc) : expRate(exp), limit(l), resrcProbRate(resrc) {}

  float expRate = 0;
  float limit = 0;  // as a fraction of fatigueMax
  // Falls from 1.0 to 0.1 over the four default states, as expRate falls from 1.5 to 1.0.
  float resrcProbRate = 0;
  FIELDS(expRate, limit, resrcProbRate)
};

// --- GameParameters

struct GameParameters : KeyValueTable {
  GameParameters();

  int dailyQuestCountPerDay = 10;
  // One for each reset; the last one also applies to all further resets.
  List<Ref<const PointElem>> dailyQuestResetPrices = empty;
  int weeklyQuestTotal = 70;
  List<Text> weeklyQuestPresents = empty;
  GradeType questRewardGrade = GradeType::B;
  int maxJobLevel = 30;
  int maxTeamCount = 4;
  Text monsterExpTableId = "monsterV2";  // experience curve for character levels

  // The getters below use these four records without a null check, so they must stay set.
  Ref<ExpandInventoryParameters> expandInventoryParameters = make<ExpandInventoryParameters>();
  Ref<ExpandInventoryPrices> expandInventoryPrices = make<ExpandInventoryPrices>();
  Ref<ExpandWarehouseParameters> expandWarehouseParameters = make<ExpandWarehouseParameters>();
  Ref<ExpandWarehousePrices> expandWarehousePrices = make<ExpandWarehousePrices>();
  int MaxTempInventory = 50;
  int MaxCraftInventory = 150;
  int MaxVehicleCount = 30;
  int MaxPetCount = 30;
  int MaxSellItemCount = 20;  // per request
  int initialCostumeDays = 30;

  Ref<GuildParameters> guildParameters;
  Ref<GuildRecommendParameters> guildRecommendParameters;
  int guildUnionLimitCount = 3;
  // The underscore avoids the C++ keyword; FIELDS restores the name as "friend".
  Ref<FriendParameters> friend_;
  // Missing from FIELDS, so the binary form doesn't carry it and a new object keeps its defaults.
  Ref<PartyParameters> party;
  Ref<RankParameters> Rank;

  Ref<ExpDungeonParameters> expDungeon;
  Ref<ChaosDungeonParameters> chaosDungeon;
  Ref<CastleBattleParameters> castleBattle;
  Ref<GuildPvPParameters> guildPvP;
  int dungeonMaxMember = 4;
  Text NormalDungeonCompleteRewardId = "";
  int infTowerForbidenDuration = 600;  // seconds for which the tower is closed at the end of a week

  List<Ref<const CombineInfo>> petCombineInfos = empty;  // one for each grade
  // Searched by grade, so the position of an entry has no meaning.
  List<Ref<const CombineInfo>> vehicleCombineInfos = empty;
  ItemType CombineBoostItem = ItemType::Pray_MoreTime_1;
  ItemType InheritBoostItem = ItemType::Pray_MoreTime_1;
  Text grades_comment = "c,b,a,s,rs from top to bottom";
  // Starts with one entry, an ExpBonus of 0.25 points set by the constructor.
  List<Ref<const ItemBuffOpInfo>> GotchatItemAbilityList;
  int eternalBlessingItemSkillId = 100152;

  Ref<ExchangeParameters> exchange = make<ExchangeParameters>();
  // Defaults to one Ticket_ResetSkillpoints, and licenseChangeCost to 1000 topaz; both are set in
  // the constructor.
  Ref<StorePriceInfo> resetSkillPrice;
  Ref<StorePriceInfo> licenseChangeCost;
  int OneStoreEventLevel = 10;
  Text OneStoreEventUrl = "https://example.com/event";

  // Recovery of a character out of combat.
  float peaceStateStartTime = 10;
  float peaceStateRecoverInterval = 5;
  float peaceBonusHp = 1;
  float peaceBonusMp = 1;
  float reviveHpRate = 0.5f;
  float reviveMpRate = 0.5f;

  // Fatigue, and its change per second.
  float fatigueMax = 5400;
  // From 0 to fatigueMax takes 5400 seconds of battle at this rate, or 90 minutes.
  float fatigueIncInBattlePerSec = 1;
  // At 15 per second, a full 5400 is gone after 360 seconds, or 6 minutes.
  float fatigueDecInPeacePerSec = 15;
  float fatigueIncInHarvestPerSec = 1;
  float fatigueDecInNoWorkPerSec = 15;
  // At 3 per second, 5400 takes 1800 seconds. The binary form doesn't carry this value.
  float fatigueDecInLoggedOut = 3;
  // Must ascend by limit, because GetFatigueState takes the first state whose limit isn't
  // exceeded, and must not be empty, because it falls back to the last one.
  List<Ref<const FatigueState>> fatigueState;

  // Players whose fraction of the damage is lower get no reward.
  float contributionCutoffNormal = 0.2f;
  // Of 100000 damage, 0.03 asks for 3000, while the normal cutoff of 0.2 asks for 20000.
  float contributionCutoffBoss = 0.03f;
  float contributionCutoffWorldBoss = 0.01f;
  // With 0, no fraction is too low.
  float contributionCutoffGuildRaid = 0;
  float contributionGlobalField = 0;

  List<Text> townIds = {"camp", "camp2"};
  int DefaultChannelCount = 3;
  ItemType ChatGlobalWorldItem = ItemType::ChatWorldSpeaker;
  ItemType ChatWorldItem = ItemType::ChatWorldSpeaker;
  float ChatWorldCooltime = 10;
  Ref<SystemMsgConfigs> systemMsgConfigs = make<SystemMsgConfigs>();

  // fatigueIncInBattlePerSec is listed twice, since the binary form contains it twice.
  FIELDS(expDungeon, dailyQuestCountPerDay, weeklyQuestTotal, weeklyQuestPresents, maxJobLevel, guildParameters,
         guildRecommendParameters, expandInventoryParameters, expandInventoryPrices, expandWarehouseParameters,
         expandWarehousePrices, named("friend", friend_), dungeonMaxMember, petCombineInfos, vehicleCombineInfos,
         castleBattle, MaxTempInventory, MaxCraftInventory, initialCostumeDays, guildPvP, MaxVehicleCount, MaxPetCount,
         exchange, resetSkillPrice, licenseChangeCost, OneStoreEventLevel, OneStoreEventUrl, Rank, peaceStateStartTime,
         peaceStateRecoverInterval, peaceBonusHp, peaceBonusMp, fatigueMax, fatigueIncInBattlePerSec,
         fatigueDecInPeacePerSec, fatigueIncInBattlePerSec, fatigueIncInHarvestPerSec, fatigueDecInNoWorkPerSec,
         fatigueState, contributionCutoffNormal, contributionCutoffBoss, contributionCutoffWorldBoss,
         contributionCutoffGuildRaid, MaxSellItemCount, CombineBoostItem, InheritBoostItem, townIds, ChatWorldItem,
         ChatGlobalWorldItem, ChatWorldCooltime, NormalDungeonCompleteRewardId, DefaultChannelCount, maxTeamCount,
         questRewardGrade, monsterExpTableId, guildUnionLimitCount, eternalBlessingItemSkillId,
         infTowerForbidenDuration, GotchatItemAbilityList, chaosDungeon, reviveHpRate, reviveMpRate, systemMsgConfigs)

  void OnPostLoadData(bool fromRawFiles) override;

  static int calcDangerLevel(int recommendedBattlePower, int myBattlePower);  // from 1 (harmless) to 3 (dangerous)

  // With two prices, resetCounts 0 and 1 pass and 2 doesn't, although getDailyQuestResetPrice
  // still returns the second price for 2. An empty list allows no reset.
  bool isAvailableResetDailyQuest(int resetCount) const { return resetCount < dailyQuestResetPrices.size(); }
  Ref<const PointElem> getDailyQuestResetPrice(int resetCount) const;

  int getInventoryBaseSize() const { return expandInventoryParameters->baseInventorySize; }
  int getExpandInventoryMaxCount() const { return expandInventoryParameters->maxInventory; }
  Text getExpandInventoryStoreItem() const { return expandInventoryParameters->expandStoreId; }
  int getWarehouseBaseSize() const { return expandWarehouseParameters->baseWarehouseSize; }
  int getExpandWarehouseMaxCount() const { return expandWarehouseParameters->maxWarehouse; }
  Text getExpandWarehouseStoreItem() const { return expandWarehouseParameters->expandStoreId; }
  // Return the price of the next expansion, or null if there is none.
  Ref<const ExpandInventoryPrice> getExpandInventoryPrice(int curMaxInventory) const;
  Ref<const ExpandWarehousePrice> getExpandWarehousePrice(int curMaxWarehouse) const;

  std::pair<int, Ref<const FatigueState>> GetFatigueState(float teamFatigue) const;  // returns the state with its index

  // Null if the list has no entry of this grade, as with the empty default list.
  Ref<const CombineInfo> GetPetCombineInfo(GradeType gradeType) const;
  Ref<const CombineInfo> GetVehicleCombineInfo(GradeType gradeType) const;
};

}  // namespace KelvoBattleLib
