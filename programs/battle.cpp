// Simulates battles between two teams, without a server or a screen.

#include <unistd.h>
#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <mutex>
#include <nlohmann/json.hpp>
#include <thread>

#include "KelvoBattleLib/balance/BalanceBattle.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"

using namespace KelvoBattleLib;

// The values in brackets repeat the defaults in Options, so both must be changed together.
static constexpr const char* help = R"(battle: simulates a battle between two teams

  --teams BLACK WHITE  team files (data/BalanceTool/TeamBlack.txt and TeamWhite.txt)
  --seed N             the same seed gives the same battle (1)
  --rounds N           fights N battles on all cores, and prints how often each team wins
  --quiet              prints only the result
  --json               prints the result as JSON

A battle without a winner ends after 300 seconds. Exit code: 0 if a team has won, 1 if no battle had a winner, 2 after
an error.

A team file looks like this; a line with "//" begins the next entry:
  race,Crusader
  level,10
  count,3
  item,type=Crusader_Weapon_02,strengthen=5,grade=Num2
  skill,type=0,level=1     (default: all skills of the race)
)";

// Index 0 is black and 1 is white, the same order as in the team files and the winner's number.
static constexpr auto& colours = BalanceBattle::teamNames;

// With 0 rounds, one battle is fought and told in detail. Even --rounds 1 prints statistics
// instead.
struct Options {
  std::string files[2] = {"data/BalanceTool/TeamBlack.txt", "data/BalanceTool/TeamWhite.txt"};
  int seed = 1, rounds = 0;
  bool quiet = false, json = false, help = false;
};

static Options read(int count, char** args) {
  Options options;
  for (int i = 1; i < count; ++i) {
    std::string_view option = args[i];
    // Moves the index of the outer loop, so that a value isn't read as the next option. --teams
    // calls it twice.
    auto next = [&]() -> std::string {
      if (++i >= count) throw Error(format("{0} needs a value", option));
      return args[i];
    };
    auto number = [&] {
      int value;
      auto text = next();
      if (!tryParse(text, value)) throw Error(format("{0} isn't a number", text));
      return value;
    };
    if (option == "--teams") {
      for (auto& file : options.files) file = next();
    } else if (option == "--seed") {
      options.seed = number();
    } else if (option == "--rounds") {
      // 0 is refused because it stands for the single battle without statistics.
      if ((options.rounds = number()) < 1) throw Error("--rounds must be at least 1");
    } else if (option == "--quiet") {
      options.quiet = true;
    } else if (option == "--json") {
      options.json = true;
    } else if (option == "--help") {
      options.help = true;
    } else {
      throw Error(format("unknown option {0}; --help lists all options", option));
    }
  }
  return options;
}

// Records the first logged error, which makes a battle worthless. Only the missing grid of the open field is ignored.
struct Faults : Logger::Output {
  // Battles on several threads may log at once, hence the lock. Warnings are dropped, and later
  // errors are too, as they often follow from the first.
  void printLine(std::string_view line, Logger::Level level) override {
    if (level != Logger::Failure || line.find("/collisiondata/") != line.npos) return;
    std::lock_guard lock(guard);
    if (first.empty()) first = line;
  }
  std::mutex guard;
  std::string first;
};
// Shared by the logger, which fills it, and fail(), which reads it after the battles.
static const auto faults = std::make_shared<Faults>();

// Errors while loading go to the console. After that, faults takes over the log, so that an error
// during a battle makes the program fail instead of just being printed.
static void loadTables() {
  if (!std::filesystem::exists("data/table"))
    throw Error("data/table not found; run this from the project's top folder");
  Logger::init("", {std::make_shared<Logger::ConsoleOutput>(false)});
  FileSystemDataProvider::addAssetBundleFolder(tableBundle, std::filesystem::absolute("data/table").string());
  Data::init();
  if (!Data::current()) throw Error("no tables in data/table");
  Logger::init("", {faults});
}

// Gathers the faults of both teams before it gives up, so that authors see them all in one run.
// The local list hides the global faults here.
static BalanceBattle::Teams readTeams(const Options& options) {
  BalanceBattle::Teams teams;
  List<Text> faults = empty;
  for (int team : {0, 1}) {
    teams[team] = BalanceTextParser::ReadFile(options.files[team]);
    for (auto& fault : validateTeam(teams[team], options.files[team])) faults.add(fault);
  }
  for (auto& fault : faults) fprintf(stderr, "%s\n", fault.c_str());
  if (!faults.isEmpty()) throw Error("no battle, because of the errors above");
  return teams;
}

// Turns a faulty battle into an exception, which ends the program with exit code 2 before a result
// is printed. Errors of the battle itself come before logged ones.
static void fail(const BalanceBattle::Result& result) {
  if (!result.errors.isEmpty()) throw Error(result.errors[0].str());
  if (!faults->first.empty()) throw Error(faults->first);
}

static nlohmann::ordered_json toJson(const BalanceBattle::Result& result) {
  nlohmann::ordered_json fighters = nlohmann::ordered_json::array();
  for (auto& one : result.fighters)
    fighters.push_back({{"name", one.name.str()},
                        {"team", colours[one.team]},
                        {"hp", one.hp},
                        {"maxHp", one.maxHp},
                        {"dealt", one.dealt},
                        {"taken", one.taken},
                        {"healed", one.healed},
                        {"kills", one.kills}});
  // A negative winner means that nobody won, and becomes null. The name is wrapped as JSON because
  // both branches of the condition need a common type.
  return {{"winner", result.winner < 0 ? nullptr : nlohmann::ordered_json(colours[result.winner])},
          {"seconds", result.seconds},
          {"fighters", fighters}};
}

static void show(const BalanceBattle::Result& result) {
  printf("\n%-6s %-18s %8s %8s %8s %8s %6s\n", "team", "fighter", "hp", "dealt", "taken", "healed", "kills");
  for (auto& one : result.fighters)
    printf("%-6s %-18s %8.0f %8.0f %8.0f %8.0f %6d\n", colours[one.team], one.name.c_str(), one.hp, one.dealt,
           one.taken, one.healed, one.kills);
  if (result.winner < 0)
    printf("\nNo winner after %.1f seconds.\n", result.seconds);
  else
    printf("\nTeam %s wins after %.1f seconds, with %d of %d alive.\n", colours[result.winner], result.seconds,
           result.alive(result.winner), result.fighters.count([&](auto& one) { return one.team == result.winner; }));
}

// Returns the exit code: 0 with a winner, 1 without.
static int fightOnce(const BalanceBattle::Teams& teams, const Options& options) {
  BalanceBattle::OnEvent onEvent;
  // Without a callback the battle runs silently, which also keeps the output valid JSON.
  if (!options.quiet && !options.json)
    onEvent = [](float seconds, const std::string& line) { printf("%6.1f  %s\n", seconds, line.c_str()); };
  auto result = BalanceBattle::fight(teams, {.seed = options.seed}, onEvent);
  fail(result);
  if (options.json)
    printf("%s\n", toJson(result).dump(2).c_str());
  else
    show(result);
  return result.winner < 0;
}

// Threads draw round numbers from a shared counter, and each round has its own seed and its own
// slot in the results. The outcome therefore doesn't depend on the number of threads or their
// order. With seed 7 and 3 rounds, the seeds are 7, 8 and 9.
static int fightMany(const BalanceBattle::Teams& teams, const Options& options) {
  std::vector<BalanceBattle::Result> results(options.rounds);
  std::atomic<int> next = 0, done = 0;
  std::exception_ptr wrong;  // first exception of all threads
  std::once_flag isWrong;
  bool showsProgress = isatty(STDERR_FILENO);
  std::vector<std::thread> threads;
  // The number of cores may be reported as 0 if it's unknown, so at least one thread is started.
  for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i)
    threads.emplace_back([&] {
      try {
        for (int round; (round = next++) < options.rounds;) {
          results[round] = BalanceBattle::fight(teams, {.seed = options.seed + round});
          // Progress goes to stderr, so that redirected results stay free of it.
          if (int count = ++done; showsProgress) fprintf(stderr, "\r%d of %d", count, options.rounds);
        }
      } catch (...) {
        // An exception that leaves a thread would end the whole program, so the first one is kept
        // for the main thread. Raising the counter to the end lets the other threads stop after
        // their current battle.
        std::call_once(isWrong, [&] { wrong = std::current_exception(); });
        next = options.rounds;
      }
    });
  // Results, the kept exception and faults are read without locks from here on, which is possible
  // only because no thread is left.
  for (auto& thread : threads) thread.join();
  if (showsProgress) fprintf(stderr, "\r\033[K");
  if (wrong) std::rethrow_exception(wrong);

  // The third slot counts battles without a winner, as the winner's number is negative then.
  int wins[3] = {};
  double seconds = 0;
  for (auto& result : results) {
    fail(result);
    ++wins[result.winner < 0 ? 2 : result.winner];
    seconds += result.seconds;
  }
  if (options.json) {
    nlohmann::ordered_json json{{"rounds", options.rounds},
                                {"black", wins[0]},
                                {"white", wins[1]},
                                {"undecided", wins[2]},
                                {"seconds", seconds / options.rounds}};
    printf("%s\n", json.dump(2).c_str());
  } else {
    for (int team : {0, 1}) printf("%-10s wins %5.1f %%\n", colours[team], 100.0 * wins[team] / options.rounds);
    if (wins[2]) printf("%-10s      %5.1f %%\n", "undecided", 100.0 * wins[2] / options.rounds);
    printf("%d battles, %.1f seconds on average\n", options.rounds, seconds / options.rounds);
  }
  // One decided battle is enough for exit code 0. With 10 rounds, only 10 undecided ones give 1.
  return wins[2] == options.rounds;
}

int main(int count, char** args) try {
  auto options = read(count, args);
  // Answered before the tables are loaded, so that the help appears in any folder.
  if (options.help) return fputs(help, stdout), 0;
  loadTables();
  auto teams = readTeams(options);
  // Has to come before the first battle, since fightMany runs several at once and each needs its
  // own time.
  TeamBattle::usePerThreadClocks();
  return options.rounds ? fightMany(teams, options) : fightOnce(teams, options);
} catch (const std::exception& wrong) {
  fprintf(stderr, "%s\n", wrong.what());
  return 2;
}
