// A server to play against, on this machine:
//   host [--data FOLDER] [--status FOLDER] [--login PORT] [--game PORT] [--address ADDRESS] [--line SECONDS]
// It ends on Ctrl-C.

#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "host/Host.h"
#include "host/StatusFiles.h"
#include "host/World.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "TovakCoreLib/log/Logger.h"

using namespace host;

static constexpr const char* help = R"(host: a server to play against

  --data FOLDER      where accounts are kept (build/accounts)
  --status FOLDER    where clients find the server (build/status)
  --login PORT       for signing in (7001); 0 takes any free one
  --game PORT        for playing (7002)
  --address ADDRESS  to listen on (127.0.0.1). Guests sign in without a password: others could, too.
  --line SECONDS     lets everybody wait in line for so long (0)
)";

int main(int count, char** args) try {
  HostOptions options;
  std::string status = "build/status";
  for (int i = 1; i < count; i += 2) {
    std::string_view name = args[i];
    if (name == "--help") return fputs(help, stdout), 0;
    const char* value = i + 1 < count ? args[i + 1] : "";
    if (name == "--data")
      options.folder = value;
    else if (name == "--status")
      status = value;
    else if (name == "--login")
      options.loginPort = atoi(value);
    else if (name == "--game")
      options.gamePort = atoi(value);
    else if (name == "--address")
      options.address = value;
    else if (name == "--line")
      options.line = atoi(value);
    else
      return fprintf(stderr, "unknown option %s\n%s", args[i], help), 2;
  }

  std::string world = "build/world";
  loadWorld(world, "data/shields.json");
  {
    Host host(options);
    auto address = options.address + ':' + std::to_string(host.loginPort);
    StatusFiles{.folder = status,
                .archives = world + "/archives",
                .loginAddress = address,
                .buildCode = KelvoVersion::buildCode}
        .write();
    host.loop.stopOnSignals();
    Logger::log("ready at " + address);
    host.loop.run();
  }
  Logger::log("everything is saved");
  return 0;
} catch (...) {
  Logger::exception();
  return 1;
}
