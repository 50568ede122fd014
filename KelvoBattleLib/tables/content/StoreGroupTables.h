#pragma once
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"

// Groups and pictures of what stores sell, and prices for trying to get a better result.
namespace KelvoBattleLib {

// An entry of a store that is shown before and after others.
struct StoreData_GroupUnit : Record {
  Text storeid;
  int order = 0;
  FIELDS(storeid, order)

  // Found when the table is loaded.
  int groupId = 0;
  Text parentStoreId, childStoreId;
  bool isParent() const { return parentStoreId.isEmpty(); }  // the first one
};

struct StoreData_Group : CSVTableDataMultiLine {
  int groupId = 0;
  List<Ref<const StoreData_GroupUnit>> units = empty;
  int GetId() const { return groupId; }
  FIELDS(groupId, units)
  COLUMNS(groupId, lines(units))
};
class StoreTable_Group : public DataTable<StoreData_Group> {
 public:
  void OnPostLoadData(bool fromRawFiles) override;
  // None for an entry that stands alone.
  Ptr<const StoreData_GroupUnit> findGroupUnit(const Text& storeId) const { return groupUnitDic_.get(storeId); }

 private:
  Dict<Text, Ptr<const StoreData_GroupUnit>> groupUnitDic_ = empty;
};

// The order of the menus.
struct StoreMenuData : CSVTableData {
  StoreMenuCategory id{};
  int order = 0;
  FIELDS(id, order)
};
struct StoreMenuTable : DataTable<StoreMenuData> {};

// The price of replacing a pet, a vehicle or an item that was just won, for the first time, the second …
struct RebuyData : CSVTableData {
  Text type;  // the name of a RewardItemType
  int rebuyCount = 0;
  RewardType rebuyPriceType = RewardType::None;
  int rebuyPrice = 0;
  Text GetId() const { return type + std::to_string(rebuyCount); }
  bool isValid() const { return true; }
  FIELDS(type, rebuyCount, rebuyPriceType, rebuyPrice)
};
struct RebuyTable : DataTable<RebuyData> {
  static constexpr int mostSteps = 10;

  Ptr<const RebuyData> Find(RewardItemType type, int rebuyCount) const;
  int GetMaxRebuyCount(RewardItemType type) const;  // up to the first gap
};

}  // namespace KelvoBattleLib
