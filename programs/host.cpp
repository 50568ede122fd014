// Local server for playing on this machine. `host --help` lists its options, and Ctrl-C ends it.

#include <sys/resource.h>

#include <cstdio>
#include <iostream>
#include <string_view>

#include "host/Host.h"
#include "host/ServerClock.h"
#include "host/ServerLog.h"
#include "host/StatusFiles.h"
#include "host/Uploads.h"
#include "host/World.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"

using namespace host;

static constexpr int uploadPort = 15001;  // fixed in the clients

static constexpr const char* help = R"(host: local game server

  --data FOLDER      stores the accounts (build/accounts)
  --status FOLDER    stores the server's address for clients (build/status)
  --login PORT       for signing in (7001); 0 uses any free port
  --game PORT        for playing (7002)
  --address ADDRESS  to listen on (127.0.0.1). Guests need no password, so others could sign in as them.
  --line SECONDS     seconds that players wait in the login queue (0)
  --bags 1           fills the bags of new characters (0)
  --taught 1         skips the tutorials of new characters (0)
  --news 0           turns off server events and notices (1)
  --managers 1       gives all players the rights of managers (0)
)";

// Starts at -1, so text that isn't a number and a number out of range end in the same error.
// Switches pass 1 as the highest value, so "--bags 2" is refused instead of taken as on.
static int numberOf(std::string_view option, std::string_view value, int maxValue) {
  int number = -1;
  if (!tryParse(value, number) || number < 0 || number > maxValue)
    throw Error(format("{0} must be a number from 0 to {1}, not \"{2}\"", option, maxValue, value));
  return number;
}

// Every option handled here takes a value, even the switches, as main reads the arguments in
// pairs.
static void set(HostOptions& options, std::string& status, std::string_view name, const std::string& value) {
  constexpr int lastPort = 65535, maxQueueLength = 86400;
  // An option at the end of the line without a value arrives here as empty text.
  auto text = [&] {
    if (value.empty()) throw Error(format("{0} needs a value", name));
    return value;
  };
  if (name == "--data")
    options.folder = text();
  else if (name == "--status")
    status = text();
  else if (name == "--login")
    options.loginPort = numberOf(name, value, lastPort);
  else if (name == "--game")
    options.gamePort = numberOf(name, value, lastPort);
  else if (name == "--address")
    options.address = text();
  else if (name == "--line")
    options.loginQueueLength = numberOf(name, value, maxQueueLength);
  else if (name == "--bags")
    options.fullBags = numberOf(name, value, 1) == 1;
  else if (name == "--taught")
    options.passedTutorials = numberOf(name, value, 1) == 1;
  else if (name == "--news")
    options.news = numberOf(name, value, 1) == 1;
  else if (name == "--managers")
    options.managers = numberOf(name, value, 1) == 1;
  else
    throw Error(format("unknown option {0}", name));
}

// Each client needs an open file. The system's default is often 1024, but programs may raise it.
static void allowManyClients() {
  rlimit files{};
  // A failure isn't fatal: the server then runs with the limit it was given.
  if (getrlimit(RLIMIT_NOFILE, &files)) return;
  // The soft limit may be raised up to the hard one without special rights.
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
}

int main(int count, char** args) try {
  HostOptions options{.news = true};
  std::string status = "build/status";
  // Mistakes in the options are caught here, before the log exists, and give the help and exit
  // code 2. Later failures reach the outer handler, which logs them and returns 1.
  try {
    // Steps over names and values together: in "--login 0 --news 0", i is 1 and then 3.
    for (int i = 1; i < count; i += 2) {
      if (std::string_view(args[i]) == "--help") return fputs(help, stdout), 0;
      set(options, status, args[i], i + 1 < count ? args[i + 1] : "");
    }
  } catch (const std::exception& wrong) {
    return fprintf(stderr, "%s\n%s", wrong.what(), help), 2;
  }

  Logger::init("", {std::make_shared<ServerLog>(std::cerr)});
  // Wraps the current tick provider in the server's clock, and keeps the kind and base of time as
  // they were.
  TimeUtil::Init(make<ServerClock>(TimeUtil::GetTickProvider()), TimeUtil::dateTimeKind(), TimeUtil::timebasis());
  Logger::log(format("Version {0}", KelvoVersion::buildVer));
  allowManyClients();
  std::string world = "build/world";
  loadWorld(world, "data/shields.json");
  {
    // The inner block destroys the host before the last message says that the server has ended.
    Host host(options);
    // Takes the port from the host, not from the options: with "--login 0", the real port is known
    // only once the host exists. The status files need this address too.
    auto address = options.address + ':' + std::to_string(host.loginPort);
    StatusFiles{.folder = status,
                .archives = world + "/archives",
                .loginAddress = address,
                .buildCode = KelvoVersion::buildCode}
        .write();
    // Uploads are optional. Their port can't be chosen, so another program may hold it; the server
    // then goes on without them.
    try {
      acceptUploads(host.loop, options.address, uploadPort, "build");
    } catch (const std::exception& failure) {
      Logger::warning(std::string("Players can't upload photos and reports: ") + failure.what());
    }
    host.loop.stopOnSignals();
    Logger::log("Ready at " + address);
    // Blocks until a signal stops the loop.
    host.loop.run();
  }
  Logger::log("The server has ended");
  return 0;
} catch (...) {
  // Without a call stack, since the cause is outside the program: the disk, a port or the data.
  Logger::error("The server can't run: " + messageOf(std::current_exception()));
  return 1;
}
