#pragma once
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"

// Groups of store offers, the order of store menus, and prices for replacing a random prize.
namespace KelvoBattleLib {

// A store offer that is part of an ordered group.
struct StoreData_GroupUnit : Record {
  Text storeid;
  int order = 0;
  FIELDS(storeid, order)

  // Set when the table is loaded.
  int groupId = 0;
  Text parentStoreId, childStoreId;
  bool isParent() const { return parentStoreId.isEmpty(); }  // whether it is the first one of its group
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
  // Returns null if the offer isn't part of a group.
  Ptr<const StoreData_GroupUnit> findGroupUnit(const Text& storeId) const { return groupUnitDic_.get(storeId); }

 private:
  Dict<Text, Ptr<const StoreData_GroupUnit>> groupUnitDic_ = empty;
};

// The position of a store menu.
struct StoreMenuData : CSVTableData {
  StoreMenuCategory id{};
  int order = 0;
  FIELDS(id, order)
};
struct StoreMenuTable : DataTable<StoreMenuData> {};

// The price for replacing a pet, a vehicle or an item that was just won, for each further attempt.
struct RebuyData : CSVTableData {
  Text type;  // name of a RewardItemType
  int rebuyCount = 0;
  RewardType rebuyPriceType = RewardType::None;
  int rebuyPrice = 0;
  Text GetId() const { return type + std::to_string(rebuyCount); }
  bool isValid() const { return true; }
  FIELDS(type, rebuyCount, rebuyPriceType, rebuyPrice)
};
struct RebuyTable : DataTable<RebuyData> {
  static constexpr int maxSteps = 10;

  Ptr<const RebuyData> Find(RewardItemType type, int rebuyCount) const;
  int GetMaxRebuyCount(RewardItemType type) const;  // stops at the first missing count
};

}  // namespace KelvoBattleLib
