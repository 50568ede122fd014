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

// Every place of the world: one index of all, and a list for each kind, by the field info's sort order, or else by id.
// The open fields stay in the order in which they came.
class FieldTable : public ITableBase {
 public:
  using RowType = FieldData;
  using Key = Text;

  List<Ref<FieldData>> fields = empty;
  List<Ref<NormalDungeonData>> normalDungeons = empty;
  List<Ref<ArenaFieldData>> arenaFields = empty;
  List<Ref<ShowDownSingleData>> showDownSingleFields = empty;
  List<Ref<GuildPvPData>> guildPvPs = empty;
  List<Ref<BossDungeonData>> bossDungeons = empty;
  List<Ref<ExpDungeonData>> expDungeons = empty;
  List<Ref<InfTowerDungeonData>> infTowers = empty;
  List<Ref<DailyDungeonData>> dailyDungeons = empty;
  List<Ref<DatingDungeonData>> datingDungeons = empty;
  List<Ref<ResourceDungeonData>> resourceDungeons = empty;
  List<Ref<GuildRaidData>> guildRaids = empty;
  List<Ref<GuildExpDungeonData>> guildExpDungeons = empty;
  List<Ref<QuestDungeonData>> QuestDungeonDatas = empty;
  List<Ref<QuestDungeonEscortData>> QuestDungeonEscortDatas = empty;
  List<Ref<QuestDungeonDefenseData>> QuestDungeonDefenseDatas = empty;
  List<Ref<QuestDungeonSingleBossData>> QuestDungeonSingleBossDatas = empty;
  List<Ref<ChaosDungeonData>> ChaosDungeonDatas = empty;
  List<Ref<CastleBattleData>> CastleBattleDatas = empty;
  List<Ref<TutorialDungeonData>> tutorialDungeons = empty;
  List<Ref<GuildBattleFieldData>> guildBattleFields = empty;
  List<Ref<WorldBossData>> worldBossDatas = empty;
  List<Ref<GlobalFieldData>> globalFieldDatas = empty;
  FIELDS(fields, normalDungeons, arenaFields, showDownSingleFields, bossDungeons, expDungeons, infTowers, dailyDungeons,
         datingDungeons, resourceDungeons, guildRaids, guildExpDungeons, QuestDungeonDatas, QuestDungeonEscortDatas,
         QuestDungeonDefenseDatas, QuestDungeonSingleBossDatas, ChaosDungeonDatas, CastleBattleDatas, tutorialDungeons,
         guildPvPs, guildBattleFields, worldBossDatas, globalFieldDatas)

  // Throws for a row that isn't of the class of its battle type. Types without a list are only found by id, and aren't
  // stored.
  void Add(Ref<FieldData> field);
  void Remove(const Text& id);
  Ptr<FieldData> Get(const Text& id) const;
  const Dict<Text, Ref<FieldData>>& GetAll() const { return all_; }
  static const RecordType& GetFieldType(BattleType battleType);
  static bool DoCompareOrder(const FieldData& x, const FieldData& y);  // whether x comes first

  Ptr<const InfTowerDungeonData> findInfTower(int idx) const;
  Ptr<const ChaosDungeonData> getChaosDungeonByItemType(ItemType ticketType) const;
  Ptr<const DailyDungeonData> findDailyDungeonByDay(DayOfWeek day) const;
  Ptr<const BossDungeonData> GetBossDungeonOfDayOfWeek(DayOfWeek curDayOfWeek) const;
  Ptr<const ArenaFieldData> findArena(const Text& fieldId) const;
  bool IsValidRangeWorldBoss(int dataIndex) const { return worldBossDatas.has(dataIndex); }
  bool IsValidRangeGlobalField(int dataIndex) const { return globalFieldDatas.has(dataIndex); }
  int getWarpCost(const FieldData& start, const FieldData& end) const;  // in warps; 100 where no way leads
  // The field whose minimap shows this one.
  Ptr<const FieldData> FindMinimapFieldData(const FieldData& fieldData) const;

  struct SpawnPlace {
    Ptr<const FieldData> field;
    Ptr<const SpawnPointData> spawn;
  };
  SpawnPlace FindSpawnPointForAutoBattleField(int level) const;  // where a character of that level can fight

  void OnPostLoadData(bool fromRawFiles) override;

 private:
  template <class Visit>
  void eachList(Visit visit);

  Dict<Text, Ref<FieldData>> all_ = empty;
};

}  // namespace KelvoBattleLib
