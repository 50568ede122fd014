/*
 * Builds the tree of menu pages, from fixed command lines, enum names and the game's data tables.
 * Pages are described by functions that run when a page is first opened, so large tables aren't
 * turned into rows before they are needed. A row typically sends a console command line or a
 * request to the server, some after asking for a number. What rows capture must therefore outlive
 * the function that made them, and values that change, such as locks or the hero's position, are
 * read when the row is used.
 */
#include <algorithm>

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/DataModule.h"
#include "Kelvo/core/MiscModule.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/console/Console.h"
#include "Kelvo/devtools/console/ConsoleCommands.h"
#include "Kelvo/devtools/console/ConsoleMenu.h"
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

using Rows = MenuGroup::Rows;

// --- kinds of rows

static MenuRow group(const Text& name, std::function<Rows()> makeRows) {
  // The action stays empty, because ConsoleMenu opens the group of a row that has one instead of
  // calling press.
  return {name, {}, make<MenuGroup>(name, std::move(makeRows)), {}};
}

static MenuRow command(const Text& name, const Text& line) {
  return {name, [line] { Console::ExecCommand(line); }, {}, {}};
}

static void askNumber(Callback<int64_t> then) { Console::ShowNumPad(std::move(then), 1); }

// The pattern keeps its {0} until the pad is confirmed: "quest setmain {0}" and 5 give "quest
// setmain 5". Both lambdas hold a copy, since the pad answers after press has returned.
static MenuRow commandWithNumber(const Text& name, const Text& pattern) {
  return {name,
          [pattern] { askNumber([pattern](int64_t number) { Console::ExecCommand(format(pattern, number)); }); },
          {},
          {}};
}

static void add(Rows& rows, Rows more) { std::ranges::move(more, std::back_inserter(rows)); }
// Compares the key itself, without the fallback to the name that filters have, so rows sorted here
// must fill in their key.
static void sortByKey(Rows& rows) {
  std::ranges::stable_sort(rows, {}, [](auto& row) { return row.key.view(); });
}

// --- fixed commands

static constexpr struct {
  // The group ties a line to its page and must match the name given to linesOf exactly, including
  // case. Amounts of time.add are in seconds, so 1H is 3600.
  std::string_view group, name, command;
  bool needsNumber = false;
} lines[] = {
    {"kill", "dontkillme", "kill dontkillme"},
    {"kill", "allenemy", "kill allenemy"},
    {"kill", "onepunch", "kill onepunch"},
    {"quests", "initmain", "quest init"},
    {"quests", "setmain", "quest setmain {0}", true},
    {"quests", "adddaily", "quest adddaily {0}", true},
    {"quests", "resetweekly", "quest resetweekly", true},
    {"steplog", "takedamage", "steplog takedamage"},
    {"steplog", "abnormalstate", "steplog abnormalstate"},
    {"server", "castlebattle.nextphase", "server castlebattle.nextphase"},
    {"server", "guildpvp.nextphase", "server guildpvp.nextphase"},
    {"server", "guildpvp.endbattle", "server guildpvp.endbattle"},
    {"server", "Arena.endSeason", "server arena.endseason"},
    {"server", "pausebrain", "server pausebrain"},
    {"server", "resumebrain", "server resumebrain"},
    {"server", "nocooltime", "server nocooltime"},
    {"server", "nompuse", "server nompuse"},
    {"server", "nofatigue", "server nofatigue"},
    {"server", "guildlevelup", "server guildlevelup"},
    {"server", "guildskylight 100", "server guildskylight 100"},
    {"spawn", "SpawnFieldBoss", "server spawnfieldboss"},
    {"time", "time.clear", "server time.clear"},
    {"time", "time.set", "server time.set {0}", true},
    {"time", "time.add1M", "server time.add 60"},
    {"time", "time.add5M", "server time.add 300"},
    {"time", "time.add1H", "server time.add 3600"},
    {"time", "time.add10H", "server time.add 36000"},
    {"time", "time.add1D", "server time.add 86400"},
    {"reset", "reset tickets", "server reset.tickets"},
    {"reset", "reset inftower", "server reset.inftower"},
    {"events", "reloadtestevents", "server reloadtestevents"},
    {"events", "createtestevent", "server createtestevent"},
    {"events", "cleartestevents", "server cleartestevents"},
    {"globalserver", "open globalfield", "server globalserver.open globalfield1"},
    {"fieldGuide", "reset", "server fieldguide.reset"},
    {"family", "divorce", "family divorce"},
    {"family", "leave family", "family leave.family"},
};

// Keeps the order of the table. A name that no line uses gives an empty page.
static Rows linesOf(std::string_view group) {
  Rows rows;
  for (auto& line : lines)
    if (line.group == group) rows.push_back((line.needsNumber ? commandWithNumber : command)(line.name, line.command));
  return rows;
}
// The lambda holds only a view of the name and runs when the page is opened, so pass string
// literals, not temporary strings.
static MenuRow groupOfLines(std::string_view name) {
  return group(name, [name] { return linesOf(name); });
}

// --- points

static MenuRow points(const Text& name, RewardType type, Platform platform = Platform::None) {
  // Runs once the number is confirmed. The count is also captured for the reply, which is handled
  // later.
  auto ask = [=](int64_t count) {
    auto request = make<CheatPoint>();
    request->type = type;
    request->count = count;
    request->platform = platform;
    // A reply with exp of at least 1 also sets the level: after entering 30, a reply with exp 1234
    // leaves the team at level 30 with 1234 exp. The typed count is used as the level, as the
    // reply is read only for exp and reward. The reward is applied in either case.
    NetMsgExtension::Request(request, Callback<CheatPoint::Result&>([count](auto& reply) {
                               auto team = Session::getTeamInfo();
                               if (team && reply.exp >= 1) {
                                 team->team->exp = reply.exp;
                                 team->team->level = int(count);
                               }
                               Session::applyReward(reply.reward);
                             }));
  };
  return {name, [ask] { askNumber(ask); }, {}, {}};
}

static Rows jobLevels() {
  Rows rows;
  for (auto& job : enumNames<JobType>().entries()) {
    // The job's name becomes part of the pattern, and only {0} remains to be filled in by the pad.
    auto name = toText(JobType(job.value));
    rows.push_back(commandWithNumber(name, "server joblv " + name + " {0}"));
  }
  return rows;
}

// Level and exp are placed at the top by hand, and the loop skips them so that they don't appear
// twice.
static Rows allPoints() {
  Rows rows = {points("level", RewardType::Level), group("joblv", jobLevels), points("exp", RewardType::Exp)};
  for (auto& entry : enumNames<RewardType>().entries())
    if (auto type = RewardType(entry.value); type != RewardType::Exp && type != RewardType::Level)
      rows.push_back(points(entry.name, type));
  // Rows of the loop send Platform::None; these name the store whose crystals are meant.
  add(rows, {points("Crystal_AOS", RewardType::Crystal, Platform::Android),
             points("Crystal_IOS", RewardType::Crystal, Platform::iOS),
             points("Crystal_ONE", RewardType::Crystal, Platform::OneStore),
             points("Crystal_SS", RewardType::Crystal, Platform::GalaxyStore)});
  return rows;
}

// --- items and other rewards

static MenuRow items(const Text& name, std::function<bool(const ItemData&)> criteria) {
  // The table is searched when the page is opened, with the criteria kept by value until then.
  // Disabled items are left out before the criteria are asked.
  return group(name, [criteria] {
    std::vector<const ItemData*> found;
    for (auto [id, row] : Data::table<ItemTable>()->GetAll())
      if (!row->disabled && criteria(*row)) found.push_back(row.get());
    std::ranges::stable_sort(found, {}, [](auto* row) { return row->strId.view(); });
    Rows rows;
    // Rows show and are ordered by strId, but their key is the numeric id, so a filter of "20"
    // finds item 1203 and typing a part of the shown name doesn't count. The action keeps a
    // pointer into the table, whose rows must live as long as the menu.
    for (auto* row : found)
      rows.push_back({row->strId, [row] { Console::ShowCheatItemPad(*row); }, {}, toText(row->id)});
    return rows;
  });
}

static Rows allItems() {
  Rows rows = {items("ALL", [](auto&) { return true; })};
  using enum ItemKindType;
  // Equip, Accessory and Costume have no page by kind; the pages by slot below divide up what can
  // be worn. An item may appear on several pages, as "ALL" repeats those of the others.
  for (auto& entry : enumNames<ItemKindType>().entries())
    if (auto kind = ItemKindType(entry.value); kind != Equip && kind != Accessory && kind != Costume)
      rows.push_back(items(entry.name, [kind](auto& item) { return item.kindType == kind; }));
  for (auto& entry : enumNames<ItemSlotType>().entries())
    if (auto slot = ItemSlotType(entry.value); slot != ItemSlotType::None)
      rows.push_back(items(entry.name, [slot](auto& item) { return item.slot == slot; }));
  return rows;
}

// Makes one command per table row by appending its id to begin, which must therefore end with a
// space: "pet add " and an id X give "pet add X". Rows keep the order of the table.
template <class Table>
static MenuRow allOf(const Text& name, const Text& begin) {
  return group(name, [begin] {
    Rows rows;
    for (auto [id, row] : Data::table<Table>()->GetAll()) rows.push_back(command(id, begin + id.str()));
    return rows;
  });
}

static Rows allRewards() {
  Rows rows;
  for (auto [id, row] : Data::table<RewardTable>()->GetAll()) {
    // Takes its own Text of the id, because the number is confirmed long after the loop has ended.
    auto ask = [id = Text(id)](int64_t count) {
      auto request = make<CheatReward>();
      request->rewardId = id;
      request->count = count;
      NetMsgExtension::Request(request);
    };
    rows.push_back({id, [ask] { askNumber(ask); }, {}, id});
  }
  sortByKey(rows);
  return rows;
}

static Rows cheats() {
  return {group("points", allPoints), group("items", allItems), allOf<PetTable>("pets", "pet add "),
          allOf<VehicleTable>("vehicles", "vehicle add "), group("Rewards", allRewards)};
}

// --- monsters

static Rows spawnsOf(const Text& fieldId) {
  // Rows show the race, which several spawns of a field may share. The id as key tells them apart
  // for sorting and filtering.
  Rows rows;
  for (auto& spawn : Data::table<SpawnInfoTable>()->getDatasOfField(fieldId)) {
    auto id = spawn->GetId();
    rows.push_back({toText(spawn->race),
                    [id] {
                      auto request = make<CheatSpawnMonster>();
                      request->spawnInfoId = id;
                      request->count = 1;
                      // Asked at each press, so the monster appears in front of where the hero
                      // stands then.
                      request->pos = ConsoleCommands::placeBeforeHero();
                      NetMsgExtension::Request(request);
                    },
                    {},
                    id});
  }
  sortByKey(rows);
  return rows;
}

static Rows spawnsOfTower(int groupId) {
  Rows rows;
  for (auto& spawn : Data::row<InfTowerSpawnInfoTable>(groupId)->infos) {
    // The typed number is the monster's level, not how many appear: the count stays 1. The
    // position is taken when the pad is confirmed.
    auto ask = [groupId, race = spawn->race](int64_t level) {
      auto request = make<CheatInfTowerSpawnMonster>();
      request->groupId = groupId;
      request->raceType = race;
      request->count = 1;
      request->level = int(level);
      request->pos = ConsoleCommands::placeBeforeHero();
      NetMsgExtension::Request(request);
    };
    auto name = toText(spawn->race);
    rows.push_back({name, [ask] { askNumber(ask); }, {}, name});
  }
  sortByKey(rows);
  return rows;
}

// The fixed spawn line comes first, then a group per field. A field's spawns are looked up when
// its group is opened.
static Rows spawns() {
  auto rows = linesOf("spawn");
  for (auto [id, field] : Data::table<FieldTable>()->GetAll())
    rows.push_back(group(id, [id = Text(id)] { return spawnsOf(id); }));
  return rows;
}

// The ids of this table are numbers, so they are turned into text for the name and kept as int for
// the lookup.
static Rows towerSpawns() {
  Rows rows;
  for (auto [id, row] : Data::table<InfTowerSpawnInfoTable>()->GetAll())
    rows.push_back(group(std::to_string(id), [id = int(id)] { return spawnsOfTower(id); }));
  return rows;
}

// Joins the fixed server lines with nested pages. The "spawn" page is made by spawns(), which
// includes the lines of that name itself.
static Rows server() {
  auto rows = linesOf("server");
  add(rows, {group("spawn", spawns), group("inftowerspawn", towerSpawns), groupOfLines("time"), groupOfLines("events"),
             groupOfLines("globalserver")});
  return rows;
}

// --- content locks

using LockType = ContentsLockManager::LockType;

// Returns the next kind of lock. BattleType, a lock that depends on the current field, has no next one; the server
// reports that as an error.
static Text after(LockType lock) {
  // Relies on the values of LockType following each other without gaps. Disable wraps around to
  // None, so repeated presses step through the kinds.
  return toText(lock == LockType::Disable ? LockType::None : LockType(int(lock) + 1));
}

static MenuRow contentLock(ContentLockType type) {
  return {toText(type),
          [type] {
            // Read at each press and not when the row is made, since the page is kept and the next
            // kind depends on the current lock.
            auto lock = ContentsLockManager::Instance->GetLock(type);
            Console::ExecCommand(format("server contentlock {0} {1}", type, after(lock)));
          },
          {},
          {}};
}

// Accepts lists of different types, as long as their elements point to something with an id. The
// lists are added from left to right, one row per element, and the ids are copied, so the rows
// don't depend on the lists.
template <class... Lists>
static Rows mapLocks(const Lists&... lists) {
  Rows rows;
  auto addLock = [&](const Text& id) {
    rows.push_back({id,
                    [id] {
                      auto lock = ContentsLockManager::Instance->GetLock_Field(id);
                      Console::ExecCommand(format("server maplock {0} {1}", id, after(lock)));
                    },
                    {},
                    {}});
  };
  auto addAll = [&](auto& list) {
    for (auto& field : list) addLock(field->id);
  };
  (addAll(lists), ...);
  return rows;
}

static Rows locks() {
  Rows rows;
  // Battle and Map open pages with a row per field, which send "server maplock"; the other types
  // are single rows that send "server contentlock". Battle offers the first two of Map's five
  // lists.
  for (auto& entry : enumNames<ContentLockType>().entries()) {
    auto type = ContentLockType(entry.value);
    if (type == ContentLockType::Battle)
      rows.push_back(group(entry.name, [] {
        auto fields = Data::table<FieldTable>();
        return mapLocks(fields->fields, fields->worldBossDatas);
      }));
    else if (type == ContentLockType::Map)
      rows.push_back(group(entry.name, [] {
        auto fields = Data::table<FieldTable>();
        return mapLocks(fields->fields, fields->worldBossDatas, fields->CastleBattleDatas, fields->globalFieldDatas,
                        fields->guildRaids);
      }));
    else
      rows.push_back(contentLock(type));
  }
  return rows;
}

// --- local actions

static MenuRow action(const Text& name, void (*act)()) { return {name, act, {}, {}}; }

static Rows tests() {
  Rows rows;
  for (auto* type : TestScenarioBase::classes) {
    auto name = TestScenarioBase::nameOf(*type);
    rows.push_back(command(name, "test " + name.str()));
  }
  // The console's journey test skips rows whose names begin with "loaddata", so keep that prefix.
  add(rows, {action("loaddata_thai", [] { DataModule::LoadOverrideDir("thai"); }),
             action("loaddata_kor", [] { DataModule::LoadOverrideDir("kor"); })});
  return rows;
}

static Rows systems() {
  return {action("lowmemory", ModuleManager::TestLowMemory),
          action("togglefps", [] { MiscModule::Instance->ToggleFPS(); }),
          action("packetlog.enable", [] { Network::PacketLog = true; }),
          action("packetlog.disalbe", [] { Network::PacketLog = false; })};
}

// Returns a new tree with no rows made yet; they appear at the first SetFilter, when the menu
// shows the page. ConsoleMenu calls this while its path is empty and then keeps the result, so
// opened pages don't notice later changes of the tables.
Ref<MenuGroup> makeConsoleMenu() {
  return make<MenuGroup>("Main", [] {
    return Rows{groupOfLines("kill"),       group("cheats", cheats),   groupOfLines("quests"),
                group("test", tests),       groupOfLines("steplog"),   group("server", server),
                groupOfLines("reset"),      group("systems", systems), group("contentlock", locks),
                groupOfLines("fieldGuide"), groupOfLines("family")};
  });
}

}  // namespace Kelvo
