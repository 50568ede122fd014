/*
 * Keeps each field both in the list for its battle type and in a dictionary by id. Add() fills the
 * two together, while a stored table contains just the lists, so OnPostLoadData() has to fill the
 * dictionary from them before Get() works. It then sorts the lists, lets each field finish its
 * loading, and checks spawns and bosses against other tables. eachList() is the one place that
 * pairs battle types with lists; adding, removing, sorting and GetFieldType() all go through it.
 */
#include "KelvoBattleLib/tables/fields/FieldTable.h"

#include "KelvoBattleLib/battle/path/FieldPathFinder.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

RECORDS(FieldTable)

template <>
std::unique_ptr<ILoader> loaderOf<FieldTable>() {
  // The shield is fetched inside the function rather than here, so the settings in force when it
  // is called count.
  return std::make_unique<EncryptedFolderLoader<FieldTable>>("FieldDatas", [] { return FileShield(Data::shield()); });
}

// Visits all lists. If several fields have the same id, Get() returns the one from the last of these lists.
template <class Visit>
void FieldTable::eachList(Visit visit) {
  using enum BattleType;
  // A new type of field needs a line here besides its list and its entry in FIELDS. Without it,
  // Add() would put its rows into the dictionary alone, and they would be lost on storing.
  visit(Field, fields);
  visit(ExpDungeon, expDungeons);
  visit(ResourceDungeon, resourceDungeons);
  visit(DailyDungeon, dailyDungeons);
  visit(DatingDungeon, datingDungeons);
  visit(InfTowerDungeon, infTowers);
  visit(Arena, arenaFields);
  visit(ShowDown_Single, showDownSingleFields);
  visit(BossDungeon, bossDungeons);
  visit(GuildRaid, guildRaids);
  visit(GuildExpDungeon, guildExpDungeons);
  visit(NormalDungeon, normalDungeons);
  visit(QuestDungeon, QuestDungeonDatas);
  visit(QuestDungeon_Escort, QuestDungeonEscortDatas);
  visit(QuestDungeon_Defense, QuestDungeonDefenseDatas);
  visit(QuestDungeon_SingleBoss, QuestDungeonSingleBossDatas);
  visit(ChaosDungeon, ChaosDungeonDatas);
  visit(CastleBattle, CastleBattleDatas);
  visit(TutorialDungeon, tutorialDungeons);
  visit(GuildPvP, guildPvPs);
  visit(GuildBattleField, guildBattleFields);
  visit(WorldBoss, worldBossDatas);
  visit(GlobalField, globalFieldDatas);
}

void FieldTable::Add(Ref<FieldData> field) {
  if (field->id.isAbsent()) throw Error("the field has no id");
  eachList([&]<class T>(BattleType type, List<Ref<const T>>& list) {
    // At most one list has the type of the field. If its class doesn't fit, the error leaves
    // before the dictionary changes, so a rejected field can't be found by id.
    if (type != field->type) return;
    auto row = field.as<T>();
    if (!row) throw Error(format("the field {0} isn't of type {1}", field->id, typeName<T>()));
    // The index is the position at the time of adding, starting at 0. findInfTower() goes by the
    // position in the list, which sorting may change.
    if constexpr (std::is_same_v<T, InfTowerDungeonData>) row->idx = list.size();
    list.add(row);
  });
  all_.set(field->id, field);
}

void FieldTable::Remove(const Text& id) {
  eachList([&](BattleType, auto& list) { list.removeIf([&](auto& field) { return field->id == id; }); });
  all_.remove(id);
}

Ptr<const FieldData> FieldTable::Get(const Text& id) const { return all_.get(id).get(); }

const RecordType& FieldTable::GetFieldType(BattleType battleType) {
  const RecordType* found = &recordType<FieldData>();
  // The lists of an empty table are visited just for their element types. Battle types without a
  // list keep the plain FieldData.
  FieldTable().eachList([&]<class T>(BattleType type, List<Ref<const T>>&) {
    if (type == battleType) found = &recordType<T>();
  });
  return *found;
}

bool FieldTable::DoCompareOrder(const FieldData& x, const FieldData& y) {
  auto orderOf = [](const FieldData& field) {
    auto info = field.fieldInfoData();
    return info ? info->sortOrder : 0;
  };
  int orderX = orderOf(x), orderY = orderOf(y);
  // Ids decide only if both orders are 0. With orders c=3, a=0, b=0 and d=-1 the result is d, a,
  // b, c. Fields with the same order other than 0 are equal here, and the stable sort leaves them
  // as they were.
  return orderX != 0 || orderY != 0 ? orderX < orderY : x.id < y.id;
}

// --- lookups

template <class T, class Test>
static Ptr<const T> first(const List<Ref<const T>>& rows, Test test) {
  auto* row = rows.find([&](auto& row) { return test(*row); });
  return row ? row->get() : nullptr;
}

Ptr<const InfTowerDungeonData> FieldTable::findInfTower(int idx) const { return infTowers.get(idx).get(); }
Ptr<const ChaosDungeonData> FieldTable::getChaosDungeonByItemType(ItemType ticketType) const {
  return first(ChaosDungeonDatas, [&](auto& field) { return field.ticketType == ticketType; });
}
Ptr<const DailyDungeonData> FieldTable::findDailyDungeonByDay(DayOfWeek day) const {
  return first(dailyDungeons, [&](auto& field) { return field.day == day; });
}
Ptr<const BossDungeonData> FieldTable::GetBossDungeonOfDayOfWeek(DayOfWeek curDayOfWeek) const {
  return first(bossDungeons, [&](auto& field) { return field.dayOfWeek == curDayOfWeek; });
}
Ptr<const ArenaFieldData> FieldTable::findArena(const Text& fieldId) const {
  return first(arenaFields, [&](auto& field) { return field.id == fieldId; });
}

int FieldTable::getWarpCost(const FieldData& start, const FieldData& end) const {
  // Within one field no route is searched, and the cost is 1 rather than 0.
  if (&start == &end) return 1;
  int warps = FieldPathFinder().FindPath(start, end).size();
  return warps > 0 ? warps : 100;
}

Ptr<const FieldData> FieldTable::FindMinimapFieldData(const FieldData& fieldData) const {
  if (!fieldData.minimap.isAbsent()) return &fieldData;
  // A field without its own minimap borrows from the first open field on the same map, or else
  // stands for itself.
  auto open = first(fields, [&](auto& field) { return field.map == fieldData.map; });
  return open ? open : &fieldData;
}

FieldTable::SpawnPlace FieldTable::FindSpawnPointForAutoBattleField(int level) const {
  SpawnPlace place;
  int lowest = std::numeric_limits<int>::max();
  for (auto& field : fields)
    for (auto& spawn : field->spawns) {
      auto info = spawn->spawnInfoData();
      // Accepts spawns up to 2 levels away and prefers the lowest; on a tie the first one stays.
      // For level 10 and spawns of 9, 13, 8 and 8, it takes 9, skips 13, changes to the first 8
      // and keeps it.
      if (!info || std::abs(level - info->level) > 2 || info->level >= lowest) continue;
      lowest = info->level;
      place = {field.get(), spawn.get()};
    }
  return place;
}

// --- checks after loading

namespace {

// Logs each spawn error only once, and only the first ones. A spawn table that doesn't match the fields causes
// thousands of them.
class SpawnErrors {
 public:
  ~SpawnErrors() {
    if (reported_.size() >= maxErrorCount) Logger::error(format("There are {0} spawn errors", reported_.size()));
  }
  void add(const std::string& message) {
    if (reported_.has(message)) return;
    reported_.add(message, true);
    // The 50th distinct message is replaced by this notice, so 49 are logged in full. Later ones
    // are just counted for the total in the destructor.
    if (reported_.size() == maxErrorCount) Logger::error("too many spawn errors... ");
    if (reported_.size() < maxErrorCount) Logger::error(message);
  }

 private:
  static constexpr int maxErrorCount = 50;
  Dict<Text, bool> reported_ = empty;
};

void checkSpawn(const FieldData& field, SpawnPointData& spawn, SpawnErrors& errors) {
  auto info = spawn.spawnInfoData();
  if (info && Data::GetChrData(info->race)) return;
  // The point stays in the list and is only marked, so positions in the list don't shift.
  spawn.disabled = true;
  errors.add(format("spawn is disabled(No {0}) {1} {2}", info ? "ChrData" : "SpawnInfo", spawn.spawnInfoId, field.id));
}

void checkBoss(const FieldData& field, SpawnErrors& errors) {
  auto boss = field.getBoss();
  if (!boss) return errors.add(format("data spawninfo is invalid {0}", field.id));
  auto chr = Data::GetChrData(boss->race());
  if (!chr) return errors.add(format("bossData is invalid(No ChrData) {0}", field.id));
  // This is a warning and doesn't go through SpawnErrors, so it is neither limited nor counted
  // there.
  if (chr->isPushable) Logger::warning(format("boss is pushable {0} {1}", field.id, chr->id));
}

void checkFieldBoss(const FieldData& field, FieldBossPointData& boss) {
  // An id of 0 is left alone. Any other id that isn't one of a boss is replaced by a generated
  // one.
  if (boss.monsterUid == 0 || Uid::isBoss(boss.monsterUid)) return;
  boss.monsterUid = Uid::genMon(EntityIdFlag::Boss | EntityIdFlag::AI);
  Logger::warning(format("fieldBoss.monsterUid changed {0} {1} {2}", field.id, boss.spawnInfoId, boss.monsterUid));
}

void checkSpawns(const FieldData& field, SpawnErrors& errors) {
  for (auto& spawn : field.spawns) checkSpawn(field, asMutable(spawn), errors);
  if (dynamic_cast<const WorldBossData*>(&field) || dynamic_cast<const GuildRaidData*>(&field))
    checkBoss(field, errors);
  for (auto& boss : field.fieldBosses) checkFieldBoss(field, asMutable(boss));
}

}  // namespace

void FieldTable::OnPostLoadData(bool) {
  // Later lists overwrite earlier ones with the same id. The dictionary isn't cleared, so fields
  // of types without a list, which came in through Add(), remain.
  eachList([&](BattleType, auto& list) {
    for (auto& field : list) all_.set(field->id, field);
  });
  eachList([&](BattleType type, auto& list) {
    if (type == BattleType::Field) return;
    std::ranges::stable_sort(list, [](auto& x, auto& y) { return DoCompareOrder(*x, *y); });
  });
  // If either table is missing, the spawns aren't checked at all, as checkSpawn() would disable
  // points for want of a table and not because of their ids.
  bool canCheck = Data::table<SpawnInfoTable>() && Data::table<ChrTable>();
  SpawnErrors errors;
  for (auto [id, field] : all_) {
    // An exception is logged with the id of its field, and the loop goes on with the next one.
    try {
      asMutable(field).onLoaded();
      if (canCheck) checkSpawns(*field, errors);
    } catch (...) {
      Logger::exception(format("[FieldTable] {0}", id));
    }
  }
}

}  // namespace KelvoBattleLib
