#pragma once
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/TableData.h"
#include "TovakCoreLib/base/DateTime.h"

namespace TovakCoreLib {
struct RecordType;
}

namespace KelvoBattleLib {

struct ArenaFieldData;
struct BossDungeonData;
struct CastleBattleData;
struct ChaosDungeonData;
struct DailyDungeonData;
struct DatingDungeonData;
struct ExpDungeonData;
struct GlobalFieldData;
struct GuildBattleFieldData;
struct GuildExpDungeonData;
struct GuildPvPData;
struct GuildRaidData;
struct InfTowerDungeonData;
struct NormalDungeonData;
struct QuestDungeonData;
struct QuestDungeonDefenseData;
struct QuestDungeonEscortData;
struct QuestDungeonSingleBossData;
struct ResourceDungeonData;
struct ShowDownSingleData;
struct TutorialDungeonData;
struct WorldBossData;

// All fields and dungeons by id, and a list for each type. The lists are sorted by the sortOrder of FieldInfoTable, or
// by id where it is 0. `fields` keeps the order in which its rows were added.
class FieldTable : public ITableBase {
 public:
  using RowType = FieldData;
  using Key = Text;

  List<Ref<const FieldData>> fields = empty;
  List<Ref<const NormalDungeonData>> normalDungeons = empty;
  List<Ref<const ArenaFieldData>> arenaFields = empty;
  List<Ref<const ShowDownSingleData>> showDownSingleFields = empty;
  List<Ref<const GuildPvPData>> guildPvPs = empty;
  List<Ref<const BossDungeonData>> bossDungeons = empty;
  List<Ref<const ExpDungeonData>> expDungeons = empty;
  List<Ref<const InfTowerDungeonData>> infTowers = empty;
  List<Ref<const DailyDungeonData>> dailyDungeons = empty;
  List<Ref<const DatingDungeonData>> datingDungeons = empty;
  List<Ref<const ResourceDungeonData>> resourceDungeons = empty;
  List<Ref<const GuildRaidData>> guildRaids = empty;
  List<Ref<const GuildExpDungeonData>> guildExpDungeons = empty;
  List<Ref<const QuestDungeonData>> QuestDungeonDatas = empty;
  List<Ref<const QuestDungeonEscortData>> QuestDungeonEscortDatas = empty;
  List<Ref<const QuestDungeonDefenseData>> QuestDungeonDefenseDatas = empty;
  List<Ref<const QuestDungeonSingleBossData>> QuestDungeonSingleBossDatas = empty;
  List<Ref<const ChaosDungeonData>> ChaosDungeonDatas = empty;
  List<Ref<const CastleBattleData>> CastleBattleDatas = empty;
  List<Ref<const TutorialDungeonData>> tutorialDungeons = empty;
  List<Ref<const GuildBattleFieldData>> guildBattleFields = empty;
  List<Ref<const WorldBossData>> worldBossDatas = empty;
  List<Ref<const GlobalFieldData>> globalFieldDatas = empty;
  FIELDS(fields, normalDungeons, arenaFields, showDownSingleFields, bossDungeons, expDungeons, infTowers, dailyDungeons,
         datingDungeons, resourceDungeons, guildRaids, guildExpDungeons, QuestDungeonDatas, QuestDungeonEscortDatas,
         QuestDungeonDefenseDatas, QuestDungeonSingleBossDatas, ChaosDungeonDatas, CastleBattleDatas, tutorialDungeons,
         guildPvPs, guildBattleFields, worldBossDatas, globalFieldDatas)

  // Throws if the class of the row doesn't match its battle type. Fields of a type without a list can only be found by
  // id, and aren't stored.
  void Add(Ref<FieldData> field);
  void Remove(const Text& id);
  Ptr<const FieldData> Get(const Text& id) const;
  const Dict<Text, Ref<const FieldData>>& GetAll() const { return all_; }
  static const RecordType& GetFieldType(BattleType battleType);
  static bool DoCompareOrder(const FieldData& x, const FieldData& y);  // whether x is sorted before y

  Ptr<const InfTowerDungeonData> findInfTower(int idx) const;
  Ptr<const ChaosDungeonData> getChaosDungeonByItemType(ItemType ticketType) const;
  Ptr<const DailyDungeonData> findDailyDungeonByDay(DayOfWeek day) const;
  Ptr<const BossDungeonData> GetBossDungeonOfDayOfWeek(DayOfWeek curDayOfWeek) const;
  Ptr<const ArenaFieldData> findArena(const Text& fieldId) const;
  bool IsValidRangeWorldBoss(int dataIndex) const { return worldBossDatas.has(dataIndex); }
  bool IsValidRangeGlobalField(int dataIndex) const { return globalFieldDatas.has(dataIndex); }
  int getWarpCost(const FieldData& start, const FieldData& end) const;  // number of warps; 100 if there is no route
  // Returns the field whose minimap is used for this one.
  Ptr<const FieldData> FindMinimapFieldData(const FieldData& fieldData) const;

  struct SpawnPlace {
    Ptr<const FieldData> field;
    Ptr<const SpawnPointData> spawn;
  };
  // Returns a place where a character of this level can fight. Its members are null if there is none.
  SpawnPlace FindSpawnPointForAutoBattleField(int level) const;

  void OnPostLoadData(bool fromRawFiles) override;

 private:
  template <class Visit>
  void eachList(Visit visit);

  Dict<Text, Ref<const FieldData>> all_ = empty;
};

}  // namespace KelvoBattleLib
