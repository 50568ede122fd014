#pragma once
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/DateTime.h"

namespace KelvoBattleLib {

template <class T>
struct AchievementInfo;
struct AchievementSchema;
struct ArenaTeamSchema;
struct BlockUserInfo;
struct CollectionInfo;
struct CraftInfo;
struct DailyMissionSchema;
struct DatingSchema;
struct EventDataSchema;
struct FieldGuideInfo;
struct InfTowerSchema;
struct Inventory;
struct ItemSchema;
struct ItemSkillBuffSchema;
struct OptionSchema;
struct PetSchema;
struct PurchaseSchema;
struct QuestTotalInfo;
struct ScrollQuestInfo;
struct ShortcutSchema;
struct ShowDownSingleTeamSchema;
struct SkillInfo;
struct TeamTable;
struct TempInventory;
struct TicketSchema;
struct UserPointsSchema;
struct VehicleSchema;
struct WarehouseInfo;
struct WorldBossPersonalSchema;

// The whole state of the signed-in character. The server sends it once; from then on replies and pushes change it in
// place.
struct TeamInfo : Record {
  TeamInfo();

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
  RaceType raceType;         // of the row
  Ref<ItemSchema> moveItem;  // the one that a screen is moving
  bool isAdult = false;

  // The world bosses travel twice; the second list counts.
  FIELDS(platform, cash, userPoints, team, options, skillInfo, achievement, dailymission, quest, scrollQuest, arena,
         showDownSingle, inventory, tempInventory, warehouse, infTower, worldBoss, vehicleList, petList,
         named("collectings", collection), itemSkillBuffs, worldBoss, purchases, blockUserInfo, shortcuts, craft,
         tickets, teamEvents, fieldGuideInfo, skillPresetChangeTime, dating)

  int64_t getPoint(RewardType type) const;  // the balance; 0 for what has none
  int getSkillPoint() const;                // free to spend
};

}  // namespace KelvoBattleLib
