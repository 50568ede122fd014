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

// Change of a point balance; every server message starts with a list of them.
struct PointElem : Record {
  RewardType type = RewardType::Exp;
  int64_t point = 0;
  PointElem() = default;
  PointElem(RewardType t, int64_t p) : type(t), point(p) {}
  FIELDS(type, point)
};

// Changes of points, one entry for each type.
struct PointReward : Record {
  List<Ref<PointElem>> vals = empty;
  FIELDS(vals)

  void Add(RewardType type, int64_t nval);
  int64_t Get(RewardType type) const;  // 0 without an entry
  int64_t Gold() const { return Get(RewardType::Gold); }
  Ref<PointReward> Clone() const;  // another list of the same entries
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
  void insertEventSchemas(const Ref<EventDataSchema>& insertEventSchema);  // the first one of an event stays
};

// More slots in the bag or the storage.
struct SystemSupport : Record {
  ENUM(SupportType, None, ExpandInventory, ExpandWarehouse);
  ENUM(SrcType, ItemBuy, Reward);

  SupportType curType{};
  int supportValueInt = 0;
  Text supportValueStr;
  SrcType srcTargetType{};
  FIELDS(curType, supportValueInt, supportValueStr, srcTargetType)

  // Design data says "expandinventory" or "expandwarehouse", in any letter case.
  static SupportType getSupportType(std::string_view srcValue);
};

// Whether a character has room for a reward.
ENUM(ApplyRewardResult, Success, InventoryFull, PetFull, VehicleFull, MaxInventorySize, AlreadyHasContents,
     MaxWarehouseSize, NotExist);

// All that one reward grants. A list that the sender left out is absent: take it as an empty one.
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
  bool checkProbMaterials = false;  // in JSON only
  FIELDS(exp, points, cashPurchased, items, materials, questScroll, vehicles, pets, contentOpen, craftRecipes,
         systemSupports)
  MEMBERS(exp, points, cashPurchased, items, materials, questScroll, vehicles, pets, contentOpen, craftRecipes,
          systemSupports, named("_checkProbMaterials", checkProbMaterials))
  friend std::string toText(const RewardInfo&) { return "Reward"; }

  // Takes over the records of another reward, which nobody may change from then on.
  void Merge(const Ref<RewardInfo>& reward);
  // A mail holds it as JSON, with enumerations by number, without owners and without what is empty.
  void prepareToSendMail();
  void prepareToReceiveMail();  // gives new ids to what has none
};

}  // namespace KelvoBattleLib
