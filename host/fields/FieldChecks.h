/*
 * Runs characters through fields on a real host, with the test in place of the clients and the
 * clock. A test creates characters, lets them enter a field and moves time on. Each message that a
 * field sends to a character then lies in one shared list per character, from which the test picks
 * those of a type.
 */
#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <map>

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/Host.h"
#include "host/World.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace host {

// A server without connections, whose clock the test advances. Its players only exist in fields.
struct QuietServer : testing::Test {
  static void SetUpTestSuite() { loadWorld("build/world", "data/shields.json"); }
  static void TearDownTestSuite() { Data::use(nullptr); }
  ~QuietServer() override { std::filesystem::remove_all(options.folder); }

  static HostOptions blankOptions() {
    HostOptions options;
    options.loginPort = options.gamePort = 0;
    // The process id keeps test processes that run at the same time out of each other's folder.
    options.folder = testing::TempDir() + "quiet" + std::to_string(getpid());
    std::filesystem::remove_all(options.folder);
    return options;
  }
  // Creates a character who is a member of the guild, if there is one.
  Ref<TeamInfo> create(const char* name, const char* guild = "", int level = 10) {
    auto account = host->accounts.open(++lastAccount);
    auto team = account->characters.add(newCharacter(*account, name, RaceType("Crusader"), {}));
    team->team->level = level;
    // If no guild of this name is found, the character joins none, without an error. So a test has
    // to found the guild first.
    if (auto joined = host->guilds.find(Text(guild)))
      host->guilds.add(*joined, team->Id(), GuildSchema::MemberType::Member);
    return team;
  }
  void enter(Field& field, const Ref<TeamInfo>& team) {
    // The callback stores into this fixture, so the field must not send anything after the fixture
    // is gone.
    field.enter(
        team, [this, id = team->Id()](auto& message, auto&) { received[id].push_back(message); }, [] {}, 0,
        host->guilds.membershipOf(team->Id()));
  }
  void pass(float seconds) {
    // Rounds up to whole steps: 0.12 seconds take three. Zero or less does nothing.
    for (float step = 0.05f; seconds > 0; seconds -= step) {
      clock.pass(step);
      host->advance();
    }
  }
  // Advances only this field, since the server removes fields without connected players.
  void pass(Field& field, float seconds) {
    for (float step = 0.05f; seconds > 0; seconds -= step) {
      clock.pass(step);
      field.advance();
    }
  }
  template <class M>
  std::vector<Ref<M>> of(const Ref<TeamInfo>& team) {
    std::vector<Ref<M>> found;
    for (auto& message : received[team->Id()])
      if (auto match = message.template as<M>()) found.push_back(match);
    return found;
  }

  FixedClock clock;
  // Must stay above `host`, which is built from it: members are initialised in the order of their
  // declaration.
  HostOptions options = blankOptions();
  std::unique_ptr<Host> host = std::make_unique<Host>(options);
  uint64_t lastAccount = 0;
  std::map<uint64_t, std::vector<Ref<NetMsgResult>>> received;  // by character
};

}  // namespace host
