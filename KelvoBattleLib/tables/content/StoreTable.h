#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

ENUM(StoreCategory, Point, Item, Reward, Vehicle, Pet, Guild, ContentOpen, CraftRecipe, ChangeTeamName, SystemSupport);

// Whether a purchase limit counts the purchases of the account or of the character.
ENUM(StoreRestrictType, None, Account, Character);

namespace StoreMenuCategoryUtil {
constexpr bool IsCollectorShop(StoreMenuCategory category) {
  return category >= StoreMenuCategory::CollectorShopBegin && category <= StoreMenuCategory::CollectorShopEnd;
}
}  // namespace StoreMenuCategoryUtil

// An offer of a store.
struct StoreData : CSVTableData {
  Text id;
  TexturePath img;
  ResourcePath effect;
  List<StoreMenuCategory> menu;
  StoreCategory category{};
  Text rewardId1;  // id of a reward; depending on the category, of an event or a system support
  int count1 = 0;
  Text rewardId2;
  int count2 = 0;
  RewardType pointType = RewardType::None;
  int pointCount = 0;
  ItemType itemType{};
  StorePriceInfo priceInfo, priceInfo2;  // alternatives; the buyer chooses one
  float mileageBack = 0;
  bool resultEff = false;
  int guildLevel = 0;  // 0 for all guilds, -1 for the castle store
  DateTime periodStart, periodEnd;
  StoreRestrictType restrictType{};
  int restrictLimit = 0;
  StoreRestrictResetType restrictResetType{};
  int order = 0;                 // line number in the raw table
  List<Text> buildStageFilters;  // build stages that sell it; empty for all
  List<RaceType> racetypeFilters;
  int levelFilterMin = 0, levelFilterMax = 0;  // both 0 if there is no limit
  int maxAmountPerBuy = 0;
  RewardType rebuyPriceType = RewardType::None;
  int rebuyPrice = 0;
  FIELDS(id, img, effect, menu, category, rewardId1, count1, rewardId2, count2, pointType, pointCount, itemType,
         priceInfo, priceInfo2, mileageBack, resultEff, guildLevel, periodStart, periodEnd, restrictType, restrictLimit,
         restrictResetType, order, buildStageFilters, racetypeFilters, levelFilterMin, levelFilterMax, maxAmountPerBuy,
         rebuyPriceType, rebuyPrice)
  COLUMNS(id, img, effect, menu, category, rewardId1, count1, rewardId2, count2, pointType, pointCount, itemType,
          priceInfo, priceInfo2, mileageBack, resultEff, guildLevel, periodStart, periodEnd, restrictType,
          restrictLimit, restrictResetType, buildStageFilters, racetypeFilters, levelFilterMin, levelFilterMax,
          maxAmountPerBuy, rebuyPriceType, rebuyPrice)

  bool HasPeriod() const { return periodStart != DateTime() || periodEnd != DateTime(); }
  bool IsActivated(const DateTime& now) const;  // both ends are inclusive
  bool checkByBuildStage(const Text& buildStage) const;
  const StorePriceInfo& GetPrice(int priceIdx) const { return priceIdx == 0 ? priceInfo : priceInfo2; }
  bool IsRebuyable() const { return true; }
  bool showPackageResultEff() const;
};

// The offers of all stores. The find functions return only those that are on sale now by the device's clock, in table
// order.
class StoreTable : public DataTable<StoreData> {
 public:
  using Goods = List<Ptr<const StoreData>>;

  void OnPostLoadData(bool fromRawFiles) override;
  bool CheckTableError() override;

  Goods findBy(FunctionRef<bool(const StoreData&)> match) const;
  Goods findByMenuCategory(StoreMenuCategory menu, const Text& buildStage) const;
  Goods findGuildStore(int level) const;
  Goods findGuildCastleStore() const { return findGuildStore(-1); }

 private:
  Dict<StoreMenuCategory, Goods> listByMenu_ = empty;
};

}  // namespace KelvoBattleLib
