#pragma once
#include <functional>
#include <optional>

#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/people/ChatHistoryList.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/DateTime.h"

namespace KelvoBattleLib {

template <class T>
struct AchievementInfo;
struct AchievementSchema;
struct ArenaTeamSchema;
struct AvatarGuildSchema;
struct BlockUserInfo;
struct BlockUserSchema;
struct ChrData;
struct CollectingSchema;
struct CollectionData;
struct CollectionInfo;
struct CollectionMaterial;
struct CollectionSchema;
struct CraftAvailableSchema;
struct CraftInfo;
struct DailyMissionSchema;
struct DatingSchema;
struct EventDataSchema;
struct FieldGuideInfo;
struct FieldGuideInfoSchema;
struct FieldGuideThumbnail;
struct GuildJoinStateSchema;
struct IBelongItem;
struct InfTowerSchema;
struct Inventory;
struct ItemData;
struct ItemSchema;
struct ItemSkillBuffSchema;
struct MasterySchema;
struct MaterialSchema;
struct MonsterInfo;
struct OptionSchema;
struct PetSchema;
struct PurchaseSchema;
struct QuestTotalInfo;
struct ScrollQuestInfo;
struct ShortcutSchema;
struct ShowDownSingleTeamSchema;
struct SkillInfo;
struct SkillSchema;
struct TeamTable;
struct TempInventory;
struct TicketSchema;
struct UserPointsSchema;
struct VehicleSchema;
struct WarehouseInfo;
struct WorldBossPersonalSchema;

// Kill of one character by another.
struct PvpInfo : Object {
  Ref<AvatarGuildSchema> killer;
  Ref<AvatarGuildSchema> victim;
  uint32_t time = 0;
};

// The complete state of the signed-in character. The server sends it once; afterwards, replies and pushes change it in
// place. Not thread-safe.
struct TeamInfo : Record {
  // Called with each new balance, except when crystals are bought. The callback decides which changes are suspicious.
  using CheckValidValue = std::function<void(RewardType type, int64_t balance, int64_t change)>;
  using PointLog = List<Ref<PointElem>>;  // the changes made
  struct Stored;

  TeamInfo();                         // for deserialization
  explicit TeamInfo(Stored records);  // from the rows that a server stores

  Platform platform{};
  Ref<CashSchema> cash;
  Ref<UserPointsSchema> userPoints;
  Ref<TeamTable> team;
  Ref<OptionSchema> options;
  Ref<SkillInfo> skillInfo;
  Ref<AchievementInfo<AchievementSchema>> achievement;
  Ref<AchievementInfo<DailyMissionSchema>> dailymission;
  Ref<QuestTotalInfo> quest;
  Ref<ScrollQuestInfo> scrollQuest;
  Ref<ArenaTeamSchema> arena;
  Ref<ShowDownSingleTeamSchema> showDownSingle;
  Ref<Inventory> inventory;
  Ref<TempInventory> tempInventory;
  Ref<WarehouseInfo> warehouse;
  Ref<InfTowerSchema> infTower;
  List<Ref<WorldBossPersonalSchema>> worldBoss;
  List<Ref<VehicleSchema>> vehicleList = empty;
  List<Ref<PetSchema>> petList = empty;
  Ref<CollectionInfo> collection;
  List<Ref<ItemSkillBuffSchema>> itemSkillBuffs;
  List<Ref<PurchaseSchema>> purchases;
  Ref<BlockUserInfo> blockUserInfo;
  List<Ref<ShortcutSchema>> shortcuts;
  Ref<CraftInfo> craft;
  List<Ref<TicketSchema>> tickets;
  List<Ref<EventDataSchema>> teamEvents;
  Ref<FieldGuideInfo> fieldGuideInfo;
  DateTime skillPresetChangeTime;
  Ref<DatingSchema> dating;

  // Not on the wire.
  RaceType raceType;         // from `team`
  Ref<ItemSchema> moveItem;  // the item that a screen is moving
  bool isAdult = false;
  CheckValidValue checkValidValue;

  // worldBoss is on the wire twice; the second list counts. Reading throws if team, inventory, cash or userPoints is
  // missing.
  FIELDS(platform, cash, userPoints, team, options, skillInfo, achievement, dailymission, quest, scrollQuest, arena,
         showDownSingle, inventory, tempInventory, warehouse, infTower, worldBoss, vehicleList, petList,
         named("collectings", collection), itemSkillBuffs, worldBoss, purchases, blockUserInfo, shortcuts, craft,
         tickets, teamEvents, fieldGuideInfo, skillPresetChangeTime, dating)

  uint64_t Id() const;
  Text Name() const;
  int level() const;
  int8_t getGender() const;
  float expRate() const;  // progress within the current level, from 0 to 1
  Ptr<const ChrData> chrData() const;
  bool tutorialSceneCleared() const;
  int skillPresetIndex() const;
  int fieldguideStartLevel() const;  // defaults to the current level if the server hasn't set it

  // --- points

  int64_t getPoint(RewardType type) const;  // 0 for types without a balance
  // Doesn't support crystals. `change` is only passed to checkValidValue.
  void setPoint(RewardType type, int64_t val, int64_t change);
  // These don't check the balance, which can overflow or become negative. Crystals are added as free ones.
  void addPoint(const Ref<PointElem>& change, PointLog& log);
  void addPoint(const Ref<PointElem>& change);
  void addFreeCrystal(int64_t free);
  void addCashCrystal(const CashPurchaseInfo& purchased);
  // These throw without changing anything if the balance is too small. Only crystals return how they were paid.
  std::optional<CashUseInfo> reducePoint(RewardType type, int64_t point, PointLog& log);
  CashUseInfo reduceCrystal(int64_t crystal, PointLog& log);

  bool hasPoint(const PointElem& price) const;
  bool hasPoint(RewardType type, int64_t point) const;  // false for a negative price
  bool hasPoint(RewardType type, int64_t point, BuyItem::ResultType& err) const;
  int getWrappingPaperPoint() const;

  // --- free slots

  int getTotalInventoryCount() const;
  int getTotalCraftInventoryCount() const;
  int getTotalWarehouseCount() const;
  int getEmptyInventoryCount() const;
  bool hasEmptyInventory(int cnt) const;
  bool hasEmptyCraftInventory(int cnt) const;
  bool hasEmptyWarehouse(int cnt) const;
  bool hasEmptyInventory(const ItemData& item, int cnt) const;  // whether `cnt` of this item fit
  bool hasEmptyWarehouse(const ItemData& item, int cnt) const;
  static bool shouldBeAddedToTemp(const IBelongItem& entry);

  // --- rewards

  ApplyRewardResult checkApplyReward(const Ref<RewardInfo>& reward, bool useTempInven) const;
  // Returns the reward, whose exp is replaced unless the server has computed it. Events to open, recipes and inventory
  // expansions are left to the caller.
  Ref<RewardInfo> applyReward(const Ref<RewardInfo>& reward);
  Ref<RewardInfo> applyReward(const Ref<RewardInfo>& reward, PointLog& log, bool ignoreTempInven);
  void applyItemRewards(const List<Ref<ItemSchema>>& addedItems, const List<Ref<MaterialSchema>>& addedMaterials,
                        bool ignoreTempInven);
  void addVehicle(const Ref<VehicleSchema>& vehicle) { vehicleList.add(vehicle); }
  void addPet(const Ref<PetSchema>& pet) { petList.add(pet); }

  // --- items

  Ref<ItemSchema> findItem(uint64_t itemId, bool includeTempInven = false) const;
  Ref<ItemSchema> findWarehouseItem(uint64_t itemId) const;
  bool setItem(const Ref<ItemSchema>& item);
  bool removeItemInTemp(uint64_t itemId);
  void moveItems(const List<uint64_t>& items);  // from the temporary inventory to the inventory
  void expiredTempInventory(const List<uint64_t>& expired);
  void moveItemToStorage(uint64_t itemId);
  void moveItemToInventory(uint64_t itemId);
  bool hasBelong(const IBelongItem& belong) const;  // for a stack: whether there is any of its type

  // --- pets and vehicles

  Ref<PetSchema> findPet(uint64_t id) const;
  Ref<VehicleSchema> findVehicle(uint64_t id) const;
  void setPet(const PetSchema& pet);  // copies the values to the pet with the same id
  void setVehicle(const VehicleSchema& vehicle);
  static void lockPet(PetSchema& pet, bool isLocked);
  static void lockVehicle(VehicleSchema& vehicle, bool isLocked);
  bool hasPet() const { return !petList.isEmpty(); }
  bool hasVehicle() const { return !vehicleList.isEmpty(); }
  Ref<PetSchema> getSelectedPet() const;
  Ref<VehicleSchema> getSelectedVehicle() const;
  Ref<PetSchema> getFirstPet() const { return petList.get(0); }
  Ref<VehicleSchema> getFirstVehicle() const { return vehicleList.get(0); }
  Ref<PetSchema> getSelectedPetOrDefault() const;  // defaults to the first pet
  Ref<VehicleSchema> getSelectedVehicleOrDefault() const;
  void removePet(uint64_t id);
  Ref<VehicleSchema> removeVehicle(uint64_t id);  // doesn't clear selectedVehicleId, like the servers
  bool isBetterThanCurPet(const PetSchema& pet) const;
  bool isBetterThanCurVehicle(const VehicleSchema& vehicle) const;

  // --- purchases and tickets

  Ref<PurchaseSchema> findPurchase(const Text& storeId) const;
  int GetPurchaseCount(const Text& storeId, StoreRestrictResetType restrictResetType) const;
  Ref<PurchaseSchema> AddPurchase(const Text& storeId, StoreRestrictResetType restrictResetType, int count);

  Ref<TicketSchema> FindTicket(ContentType contentType) const;
  Ref<TicketSchema> AddTicket(ContentType contentType, int currentDay);
  int GetTicketRemain(ContentType contentType, int currentDay) const;
  int GetTicketRechargedCount(ContentType contentType, int currentDay) const;
  // These create the ticket if it doesn't exist.
  Ref<TicketSchema> AddTicketPaid(ContentType contentType, int currentDay, int val);
  Ref<TicketSchema> UseSimpleTicket(ContentType contentType, int currentDay, int val);
  bool IsOutOfTimedTicket(ContentType contentType, uint32_t startUsec, uint32_t endUsec);
  std::pair<Ref<TicketSchema>, int> UseTimedTicket(ContentType contentType, uint32_t startUsec, uint32_t endUsec);
  void SetTicket(const Ref<TicketSchema>& ticket);

  // --- events and recent player kills

  Ref<EventDataSchema> findEventDataSchema(uint64_t eventId) const;
  // Copies the server's data to the existing record, or adds a new one. Returns the record in use.
  Ref<EventDataSchema> updateEventDataSchema(const Ref<EventDataSchema>& eventSchema);

  void addPvpInfo(const Ref<PvpInfo>& pvpInfo) { pvpInfos_.Add(pvpInfo); }
  Ref<PvpInfo> getPvpInfo(int idx) const { return pvpInfos_.GetAt02(idx); }  // 0 is the oldest one
  void restPvpInfo() { pvpInfos_.Clear(); }
  int getPvpInfoCount() const { return pvpInfos_.Count(); }

  // --- collections and recipes

  bool isCollectionCompleted(int collectionId) const;
  void addCollectionsCompleted(int collectionId);
  List<int> getCollectionImprinteds(int collectionId) const;  // indexed by material
  void setCollectionImprinteds(int collectionId, List<int> counts);
  // The full count once the collection is completed.
  int getCollectionImprinted(const CollectionData& collectionData, int matIdx) const;
  int getCollectionImprinted(const CollectionData& collectionData, const CollectionMaterial& material) const;
  List<int> setCollectionImprint(int collectionId, int matIdx, int count);  // adds `count`, and returns all counts

  void AddCraftAvailable(int craftId);
  bool IsCraftAvailable(int craftId) const;
  bool checkContentUnlock(ContentType) const { return false; }

  // --- field guide

  using OnFieldGuideCompleting =
      std::function<void(int id, FieldGuideType type, int weeks, const List<int>& completings)>;
  using OnFieldGuideCompleted = OnFieldGuideCompleting;

  bool isFieldGuideCompleted(int id) const;
  // Returns whether enough entries are completed for the special reward of the week. `total` is the required number.
  bool tryGetFieldGuideCompletedCount(FieldGuideType type, int week, int& total, int& completed) const;
  bool isFieldGuideCompleted(int week, FieldGuideType type) const;
  int getFieldGuideCompletingCount(int id, int index) const;
  bool isFieldGuideCompleted(int id, int index, const FieldGuideThumbnail& thumb, int& completing) const;
  int getFieldGuideCompletedCount(FieldGuideType type) const;
  int getFieldGuideCompletedCount(int id, const List<Ref<const FieldGuideThumbnail>>& thumbs) const;
  // Counts a hunted monster or an obtained item for all matching entries. An entry ignores an addCount that would
  // exceed its target. Returns false if no entry matches.
  bool applyFieldGuideCompletingCount(FieldGuideType type, const Text& tid, int addCount,
                                      const OnFieldGuideCompleting& onCompleting,
                                      const OnFieldGuideCompleted& onCompleted);
  void applyFieldGuideElementRewarded(int id);
  bool isFieldGuideElementRewarded(int id) const;
  int getFieldGuideElementRewardedCount(FieldGuideType type) const;
  void applyFieldGuideSpecialRewarded(int id);
  bool isFieldGuideSpecialRewarded(int id) const;
  void addFieldGuideCompleted(FieldGuideType, int id) { applyFieldGuideElementRewarded(id); }
  bool checkFieldGuideWeeks() const;
  int getFieldGuideWeeks() const;

  // --- skills, masteries and battle power

  uint8_t getSkillInfo(int skillType) const { return getSkillLevel(skillType); }
  uint8_t getSkillLevel(int skillType) const;
  void setSkillLevel(int skillType, uint8_t level);
  void resetSkillPoints();
  void resetMastery();
  int getSkillPoint() const;  // unspent skill points
  int getMasteryPoint() const;
  ChaoticDefinition::ChaoGrade getChaoGrade() const;
  void setInfTowerScore(int highScore);

  Ref<AvatarGuildSchema> getAvatar(const Ref<GuildJoinStateSchema>& guildJoinState = nullptr) const;
  // Creates the hero as it enters a battle now. Equipping other items later doesn't affect it, but changes to the items
  // themselves do. Sorts the shortcuts.
  Ref<MonsterInfo> CreateHero(const Ref<GuildJoinStateSchema>& guildJoinState);
  int getBattlePower();  // without the effects of a guild

 private:
  Ref<TicketSchema> ticketOf(ContentType contentType, int currentDay);  // creates the ticket if it doesn't exist
  ChatHistoryList<Ref<PvpInfo>> pvpInfos_;
};

// The rows that servers store for a character.
struct TeamInfo::Stored {
  Ref<CashSchema> cash;
  Ref<UserPointsSchema> userPoints;
  Ref<TeamTable> team;
  Ref<OptionSchema> options;
  List<Ref<SkillSchema>> skills;
  List<Ref<MasterySchema>> masteries;
  List<Ref<ItemSchema>> items;
  List<Ref<MaterialSchema>> materials;
  List<Ref<ShortcutSchema>> shortcuts;
  List<Ref<AchievementSchema>> achievements;
  List<Ref<DailyMissionSchema>> dailyMissions;
  Ref<InfTowerSchema> infTower;
  Ref<ArenaTeamSchema> arena;
  Ref<ShowDownSingleTeamSchema> showDownSingle;
  List<Ref<VehicleSchema>> vehicleList;
  List<Ref<PetSchema>> petList;
  List<Ref<CollectionSchema>> collections;
  List<Ref<CollectingSchema>> collectings;
  Ref<QuestTotalInfo> quest;
  Ref<ScrollQuestInfo> scrollQuest;
  List<Ref<ItemSkillBuffSchema>> itemSkillBuffs;
  List<Ref<WorldBossPersonalSchema>> worldBossPersonals;
  List<Ref<PurchaseSchema>> purchases;
  List<Ref<CraftAvailableSchema>> craftAvailables;
  List<Ref<BlockUserSchema>> blockUsers;
  List<Ref<TicketSchema>> tickets;
  List<Ref<EventDataSchema>> teamEvents;
  List<Ref<FieldGuideInfoSchema>> fieldGuideInfos;
  CheckValidValue checkValidValue;
};

}  // namespace KelvoBattleLib
