#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct CashPurchaseInfo;
struct EventDataSchema;
struct ItemSchema;
struct MaterialSchema;
struct PetSchema;
struct QuestScrollSchema;
struct VehicleSchema;

// Change of a point balance. Every server message starts with a list of these.
struct PointElem : Record {
  RewardType type = RewardType::Exp;
  int64_t point = 0;
  PointElem() = default;
  PointElem(RewardType t, int64_t p) : type(t), point(p) {}
  FIELDS(type, point)
};

// Changes of point balances, with one entry for each type.
struct PointReward : Record {
  List<Ref<PointElem>> vals = empty;
  FIELDS(vals)

  void Add(RewardType type, int64_t nval);
  int64_t Get(RewardType type) const;  // 0 if there is no entry
  int64_t Gold() const { return Get(RewardType::Gold); }
  Ref<PointReward> Clone() const;  // new list that shares the entries
};

struct GainExpInfo : Record {
  int64_t newExp = 0;
  int newLevel = 0;
  int64_t gainExp = 0;
  bool isLevelUp = false;
  FIELDS(newExp, newLevel, gainExp, isLevelUp)
};

// The server events that a reward opens.
struct ContentOpen : Record {
  List<Ref<EventDataSchema>> eventSchemas = empty;
  FIELDS(eventSchemas)

  bool hasContents() const { return !eventSchemas.isEmpty(); }
  void Merge(const Ref<ContentOpen>& newContents);
  void insertEventSchemas(const Ref<EventDataSchema>& insertEventSchema);  // ignored if the event is already listed
};

// Adds slots to the inventory or the warehouse.
struct SystemSupport : Record {
  ENUM(SupportType, None, ExpandInventory, ExpandWarehouse);
  ENUM(SrcType, ItemBuy, Reward);

  SupportType curType{};
  int supportValueInt = 0;
  Text supportValueStr;
  SrcType srcTargetType{};
  FIELDS(curType, supportValueInt, supportValueStr, srcTargetType)

  // Parses "expandinventory" and "expandwarehouse" from design data, ignoring case. Returns None for anything else.
  static SupportType getSupportType(std::string_view srcValue);
};

// Result of checking whether a character has room for a reward.
ENUM(ApplyRewardResult, Success, InventoryFull, PetFull, VehicleFull, MaxInventorySize, AlreadyHasContents,
     MaxWarehouseSize, NotExist);

// A granted reward. Lists that the sender left out are absent; treat them as empty.
struct RewardInfo : Record {
  Ref<GainExpInfo> exp = make<GainExpInfo>();
  Ref<PointReward> points = make<PointReward>();
  Ref<CashPurchaseInfo> cashPurchased;
  List<Ref<ItemSchema>> items = empty;
  List<Ref<MaterialSchema>> materials = empty;
  List<Ref<QuestScrollSchema>> questScroll = empty;
  List<Ref<VehicleSchema>> vehicles = empty;
  List<Ref<PetSchema>> pets = empty;
  Ref<ContentOpen> contentOpen = make<ContentOpen>();
  List<ItemType> craftRecipes;
  List<Ref<SystemSupport>> systemSupports = empty;
  bool checkProbMaterials = false;  // only in the JSON form
  FIELDS(exp, points, cashPurchased, items, materials, questScroll, vehicles, pets, contentOpen, craftRecipes,
         systemSupports)
  MEMBERS(exp, points, cashPurchased, items, materials, questScroll, vehicles, pets, contentOpen, craftRecipes,
          systemSupports, named("_checkProbMaterials", checkProbMaterials))
  friend std::string toText(const RewardInfo&) { return "Reward"; }

  // Adds another reward, and shares its records: don't change them afterwards.
  void Merge(const Ref<RewardInfo>& reward);
  // Removes ids, owners and empty parts. Mails store the result as JSON, with enumerations as numbers.
  void prepareToSendMail();
  void prepareToReceiveMail();  // creates missing ids
};

}  // namespace KelvoBattleLib
