/*
 * Tests the table of fields from loading to lookup. One group of tests loads encrypted files,
 * stores and restores a table, and checks its lists, order and lookups; another goes through the
 * types of field and compares their properties, type codes and stored members; the last checks the
 * errors for bad spawns and bosses. Tables that the checks or the sorting depend on are put before
 * the FieldTable, because put() runs its checks after loading. The log is captured, so tests can
 * compare whole lines.
 */
#include "KelvoBattleLib/tables/fields/FieldTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

// The type is set apart from the class of the row, which lets tests build fields whose type and
// class don't match.
template <class Row = FieldData>
Ref<Row> makeField(BattleType type, std::string_view id) {
  auto field = make<Row>();
  field->type = type;
  field->id = id;
  return field;
}

struct FieldTableTest : WithTables {
  LogLines log;
};

TEST_F(FieldTableTest, LoadsEncryptedFilesAndFindsRoutesBetweenThem) {
  // `wrong` claims to be an arena but is read as a plain FieldData, so Add() must refuse it. Only
  // `forest` has a warp, so the route to `town` leads one way.
  const std::map<std::string, const char*> fields = {
      {"FieldDatas/forest.bytes", R"({"id": "forest", "type": "Field",
        "npcs": [{"Id": "toTown", "_npcType": "WarpPointIn", "_arg": "town"}],
        "spawns": [{"spawnInfoId": "forest.Wolf", "pos": {"x": 1, "y": 0, "z": 2}}, {"spawnInfoId": "forest.Bear"}]})"},
      {"FieldDatas/town.bytes", R"({"id": "town", "type": "Field"})"},
      {"FieldDatas/wrong.bytes", R"({"id": "wrong", "type": "Arena"})"},
  };
  auto settings = make<ShieldSettings>();
  settings->fileKey = Text("key");
  Data::setShield(settings);
  DataProviders files;
  files.list = [&](auto, auto, auto) {
    std::vector<std::string> paths;
    for (auto& [path, json] : fields) paths.push_back(path);
    return paths;
  };
  // Turns the JSON into the encrypted form on request, with the same settings that the loader gets
  // from Data::shield().
  files.binary = [&](auto, std::string_view path) {
    auto field = JsonSerialize::deserializeFromJson<FieldData>(fields.at(std::string(path)));
    auto file = SerializerHelper::encodeData(*field, FileShield(*settings));
    return std::vector<uint8_t>(file.begin(), file.end());
  };
  put<ChrTable>("Wolf\n");
  // Only the wolf gets a row, with level 5. The bear has none, so its spawn is the one to be
  // disabled.
  put<SpawnInfoTable>("forest,Wolf,,,5\n");
  auto table = DataSet::GetLoader("FieldTable")->loadFromRawFiles(files, false).as<FieldTable>();
  // The bad file costs only its own field; the other two are loaded.
  EXPECT_THAT(log.take(), testing::Contains("E the field wrong isn't of type ArenaFieldData"));
  put(table);
  EXPECT_THAT(log.take(), ElementsAre("E spawn is disabled(No SpawnInfo) forest.Bear forest"));

  auto forest = Data::row<FieldTable>("forest");
  EXPECT_EQ(forest->spawns[0]->spawnInfoData()->level, 5);
  EXPECT_FALSE(forest->spawns[0]->disabled);
  EXPECT_TRUE(forest->spawns[1]->disabled);
  // One warp leads from the forest to the town. There is none back, so the cost is the 100 for a
  // missing route.
  EXPECT_EQ(table->getWarpCost(*forest, *table->Get("town")), 1);
  EXPECT_EQ(table->getWarpCost(*table->Get("town"), *forest), 100);
  EXPECT_FALSE(table->Get("wrong"));
  // The settings are shared through Data, so they are reset for other tests.
  Data::setShield(nullptr);
}

// For each type of field: its properties and its additional members. The letters stand for (v)ehicles, (a)uto battle,
// (e)xit, (w)orld map, (p)ets, (m)inimap and (g)lobal. Then follow the players per instance and the content type.
TEST(FieldKinds, HaveTheirOwnMembersAndProperties) {
  // The expected answers are one string: the letters of all properties that hold, in the order v,
  // a, e, w, p, m, g, then the number of players and the content type. `Test` has no class of its
  // own and must match `Field`, including the code.
  const struct {
    BattleType type;
    int code;
    const char* answers;
    const char* stored;
  } kinds[] = {
      {BattleType::Field, 687, "vaewpm 60 QuestChapter01", ""},
      {BattleType::Test, 687, "vaewpm 60 QuestChapter01", ""},
      {BattleType::NormalDungeon, 702, "vaewpm 60 Battle_NormalDungeon", "recommendedLevel:int"},
      {BattleType::Arena, 692, "ewpm 60 Battle_Arena", ""},
      {BattleType::BossDungeon, 693, "vewpm 60 Battle_BossDungeon",
       "contentType:enum ContentType, dayOfWeek:enum DayOfWeek, limitLevels:list<int>, "
       "achievementType:enum AchievementTaskType"},
      {BattleType::ExpDungeon, 689, "vewpm 60 Battle_ExpDungeon", ""},
      {BattleType::InfTowerDungeon, 691, "ewpm 60 Battle_InfTower",
       "idx:int, battlePowerRecommended:int, limitTime:int, recommendedLevel:int"},
      {BattleType::DailyDungeon, 688, "ewpm 60 Battle_DailyDungeon", "day:enum DayOfWeek"},
      {BattleType::ResourceDungeon, 690, "vewpm 60 Battle_ResourceDungeon", "difficulty:int, job:enum JobType"},
      {BattleType::WorldBoss, 1309, "ewpm 30 Battle_WorldBoss",
       "readyTimeMinutes:int, openTime24Hours:int, playTimeMinutes:int, minPlayableLevel:int"},
      {BattleType::ChaosDungeon, 703, "ewpm 60 Battle_ChaosDungeon",
       "ticketType:enum ItemType, limitLevel:int, spawnCount:int, durationInSec:int"},
      {BattleType::TutorialDungeon, 1121, "vwpm 60 None", ""},
      {BattleType::ShowDown_Single, 1277, "ewpm 60 Battle_ShowDownSingle", ""},
      {BattleType::GuildBattleField, 1296, "vewpm 60 Battle_GuildBattleField", ""},
      {BattleType::DatingDungeon, 1472, "ewpm 60 Battle_DatingDungeon", ""},
      {BattleType::GuildRaid, 696, "ewpm 60 Battle_GuildRaid", ""},
      {BattleType::GuildPvP, 694, "pm 60 Battle_GuildPvP", ""},
      {BattleType::CastleBattle, 697, "ew 60 Battle_Castle", "IsAvailable:bool"},
      {BattleType::GuildExpDungeon, 1353, "vaewpm 60 Battle_GuildExpDungeon", ""},
      {BattleType::GlobalField, 1522, "ewpmg 30 Battle_GlobalField", ""},
      {BattleType::QuestDungeon, 698, "ewpm 60 None", "vipIds:list<ulong>"},
      {BattleType::QuestDungeon_Escort, 700, "ewpm 60 None", "vipIds:list<ulong>"},
      {BattleType::QuestDungeon_Defense, 701, "ewpm 60 None", "totalTime:float, vipIds:list<ulong>"},
      {BattleType::QuestDungeon_SingleBoss, 699, "ewpm 60 None",
       "bossId:ulong, bossClearHpRate:float, vipIds:list<ulong>"},
  };
  auto common = Layout::of(*make<FieldData>());
  for (auto& kind : kinds) {
    SCOPED_TRACE(format("{0}", kind.type));
    // The class comes from GetFieldType(), so this also checks that each battle type is paired
    // with the right one.
    auto field = FieldTable::GetFieldType(kind.type).make().as<FieldData>();
    field->type = kind.type;
    EXPECT_EQ(codeOf(*field), kind.code);
    std::string answers;
    const std::pair<char, bool> all[] = {{'v', field->isVehicleRidable()}, {'a', field->shouldShowAutoBattleWindow()},
                                         {'e', field->canExit()},          {'w', field->canOpenWorldMap()},
                                         {'p', field->petAvailable()},     {'m', field->defaultMinimapEnabled()},
                                         {'g', field->IsGlobal()}};
    for (auto [letter, yes] : all)
      if (yes) answers += letter;
    EXPECT_EQ(answers + format(" {0} {1}", field->maxUserPerInstance(), field->GetContentType()), kind.answers);
    // The members of a kind must follow the common ones, in the order given. The comma is added
    // only if there are such members.
    EXPECT_EQ(Layout::of(*field), common + (*kind.stored ? ", " : "") + kind.stored);
    EXPECT_EQ(field->CheckContentLock(ContentLockType::Store), field->IsGlobal());
    // A number set in the field takes precedence over the default of its kind.
    field->maxUser = 1;
    EXPECT_EQ(field->maxUserPerInstance(), 1);
  }
}

TEST(FieldKinds, CollectTheirPointsOnce) {
  CastleBattleData castle;
  // Ids have to differ for the lookups by uid below. They become p1, p2 and p3, as the size is
  // taken after adding.
  for (auto type : {NpcType::CastleBattleTowerPoint, NpcType::CastleBattleGate, NpcType::CastleBattleTowerPoint}) {
    auto& point = asMutable(castle.npcs.add(make<NpcPointData>()));
    point.id = format("p{0}", castle.npcs.size());
    point.npcType = type;
  }
  EXPECT_EQ(castle.gates().size(), 1);
  // The index counts towers alone, so the third point is tower 1, and the gate gets -1.
  EXPECT_EQ(castle.GetTowerIdx(castle.npcs[2]->uid()), 1);
  EXPECT_EQ(castle.GetTowerIdx(castle.npcs[1]->uid()), -1);
  castle.npcs.removeAt(0);  // points may be removed later, such as those of event shops
  // The towers were collected before the removal, so both still count and their indexes stay
  // valid.
  EXPECT_EQ(castle.towers().size(), 2);

  EXPECT_FALSE(ShowDownSingleData().GetStormPosition());
  WorldBossData boss;
  EXPECT_FALSE(boss.StartArea());
  asMutable(boss.npcs.add(make<NpcPointData>())).npcType = NpcType::WorldBossStartArea;
  // The earlier search found nothing, and that result wasn't kept: a point added later is found.
  EXPECT_EQ(boss.StartArea(), boss.npcs[0].get());

  QuestDungeonData quest;
  EXPECT_FALSE(quest.isVip(7));
  quest.vipIds = {7};
  EXPECT_TRUE(quest.isVip(7));
}

TEST_F(FieldTableTest, StoresEachTypeInItsList) {
  auto table = make<FieldTable>();
  // Goes through all values of the enum, so a new battle type changes the counts below and has to
  // be considered here.
  for (auto& type : enumNames<BattleType>().entries()) {
    auto field = FieldTable::GetFieldType(BattleType(type.value)).make().as<FieldData>();
    field->type = BattleType(type.value);
    field->id = type.name;
    table->Add(field);
  }
  EXPECT_EQ(table->GetAll().size(), 25);
  // Both fields have a class that doesn't fit their type, once the base class and once that of
  // another type. Neither may leave its id behind, which the check on `x` confirms.
  EXPECT_THROW(table->Add(makeField(BattleType::Arena, "x")), Error);
  EXPECT_THROW(table->Add(makeField<ArenaFieldData>(BattleType::ChaosDungeon, "x")), Error);
  EXPECT_FALSE(table->Get("x"));
  table->Remove("GlobalField");
  EXPECT_FALSE(table->IsValidRangeGlobalField(0));

  auto bytes = toBytes(*table);
  auto stored = make<FieldTable>();
  // Only the lists are read back. put() then fills the dictionary from them, without which
  // GetAll() would be empty.
  fromBytes(bytes, *stored);
  put(stored);
  EXPECT_EQ(toBytes(*stored), bytes);
  // Of 25 fields one was removed, and the two without a list weren't stored.
  EXPECT_EQ(stored->GetAll().size(), 22);  // None and Test have no list
  EXPECT_FALSE(stored->Get("Test"));
  // The list and the dictionary must share one object rather than hold two copies.
  EXPECT_EQ(stored->findArena("Arena").get(), stored->Get("Arena").get());
  EXPECT_TRUE(stored->IsValidRangeWorldBoss(0));
}

TEST_F(FieldTableTest, SortsListsByFieldInfo) {
  // `b` has no row here and so counts as order 0, like `a`. The two are then sorted by id, between
  // -1 and 3.
  put<FieldInfoTable>("c,,3\na,,0\nd,,-1\n");
  auto table = make<FieldTable>();
  for (auto id : {"c", "b", "a", "d"}) {
    table->Add(makeField<InfTowerDungeonData>(BattleType::InfTowerDungeon, id));
    table->Add(makeField(BattleType::Field, std::string("field") + id));
  }
  // Shares its id with a tower. It is added last, so until put() Get() would return it; afterwards
  // the towers win, as their list is visited later.
  auto again = makeField<DailyDungeonData>(BattleType::DailyDungeon, "a");
  again->day = DayOfWeek::Friday;
  table->Add(again);
  EXPECT_EQ(table->infTowers.last()->idx, 3);
  put(table);
  auto ids = [](auto& fields) { return join(fields.convertAll(&FieldData::id), ""); };
  EXPECT_EQ(ids(table->infTowers), "dabc");
  // Sorting by id would give a, b, c, d, so this shows that the open fields keep the order in
  // which they were added.
  EXPECT_EQ(ids(table->fields), "fieldcfieldbfieldafieldd");
  EXPECT_EQ(table->findInfTower(3)->id, "c");
  EXPECT_FALSE(table->findInfTower(4));
  EXPECT_EQ(table->Get("a")->type, BattleType::InfTowerDungeon);  // the last list with this id counts
  EXPECT_EQ(table->findDailyDungeonByDay(DayOfWeek::Friday).get(), again.get());
  EXPECT_FALSE(table->findDailyDungeonByDay(DayOfWeek::Monday));
}

TEST_F(FieldTableTest, FindsMinimapsAndPlacesToFight) {
  // For level 10, the range is 8 to 12: the bear with 13 is out, the wolf beats the rat with 8 to
  // 9, and the bee comes too late with the same level. For level 5 the range ends at 7, so nothing
  // is found.
  put<SpawnInfoTable>("f,Rat,,,9\nf,Wolf,,,8\nf,Bear,,,13\nf,Bee,,,8\n");
  auto table = make<FieldTable>();
  auto open = makeField(BattleType::Field, "f");
  auto dungeon = makeField<ArenaFieldData>(BattleType::Arena, "a");
  open->map = dungeon->map = "hills";
  // `f.None` has no spawn info and must be skipped. It comes first, so it would be seen if it
  // weren't.
  for (auto id : {"f.None", "f.Rat", "f.Bear", "f.Wolf", "f.Bee"})
    asMutable(open->spawns.add(make<SpawnPointData>())).spawnInfoId = id;
  table->Add(open), table->Add(dungeon);
  put(table);
  EXPECT_EQ(table->FindSpawnPointForAutoBattleField(10).spawn->spawnInfoId, "f.Wolf");
  EXPECT_FALSE(table->FindSpawnPointForAutoBattleField(5).field);
  // The dungeon has no minimap yet and shares its map with the open field. Once it has one of its
  // own, that one is used.
  EXPECT_EQ(table->FindMinimapFieldData(*dungeon).get(), open.get());
  dungeon->minimap = TexturePath("ui/arena.png");
  EXPECT_EQ(table->FindMinimapFieldData(*dungeon).get(), dungeon.get());
}

TEST_F(FieldTableTest, ReportsInvalidSpawnsAndBosses) {
  // The last cell makes the wolf pushable, which leads to the warning about the boss. `Ghost` has
  // spawn info but no row here, so its spawn is disabled for lack of ChrData.
  put<ChrTable>("Wolf,,,,,,,,,,TRUE\n");
  put<SpawnInfoTable>("raid,Wolf\nraid,Ghost\n");
  auto addTo = [](auto& points, std::string id, uint64_t uid = 0) -> auto& {
    // The type of the point is taken from the list, so the same helper fills spawns and field
    // bosses.
    auto& point = asMutable(points.add(make<typename std::decay_t<decltype(*points.first())>>()));
    point.spawnInfoId = id, point.monsterUid = uid;
    return point;
  };
  auto table = make<FieldTable>();
  auto raid = makeField<GuildRaidData>(BattleType::GuildRaid, "raid");
  addTo(raid->spawns, "raid.Wolf").boss = true;
  addTo(raid->spawns, "raid.Ghost");
  // 5 isn't the id of a boss, so the check has to replace it.
  addTo(raid->fieldBosses, "raid.Wolf", 5);
  table->Add(raid);
  table->Add(makeField<WorldBossData>(BattleType::WorldBoss, "world"));
  put(table);
  // The id is generated during the check, so it is read afterwards to build the expected line.
  auto uid = raid->fieldBosses[0]->monsterUid;
  EXPECT_TRUE(Uid::isBoss(uid));
  EXPECT_EQ(raid->bossType(), RaceType("Wolf"));
  EXPECT_THAT(log.take(), ElementsAre("E spawn is disabled(No ChrData) raid.Ghost raid", "W boss is pushable raid Wolf",
                                      format("W fieldBoss.monsterUid changed raid raid.Wolf {0}", uid),
                                      "E data spawninfo is invalid world"));

  // Each even number is used twice for `raid.`, which gives 30 distinct messages, and the `x` ids
  // give 60. With those for `raid.Ghost` and the missing world boss this makes 92.
  for (int i = 0; i < 60; ++i)
    addTo(raid->spawns, "raid." + std::to_string(i / 2 * 2)), addTo(raid->spawns, "x" + std::to_string(i));
  put(table);
  auto lines = log.take();
  // Warnings are logged past the limit, so they are removed before counting.
  std::erase_if(lines, [](auto& line) { return line[0] == 'W'; });
  ASSERT_EQ(lines.size(), 51u);  // 49 of the 92 errors, and two lines about their number
  EXPECT_EQ(lines[49], "E too many spawn errors... ");
  EXPECT_EQ(lines[50], "E There are 92 spawn errors");
}

}  // namespace
}  // namespace KelvoBattleLib
