// Example of a server in a project of its own: fights in all open fields at once, each on its own thread, and prints
// what it would send to each player. Run it from the top folder. host/ shows how to handle requests and respawn
// monsters.

#include <chrono>
#include <cstdio>
#include <thread>
#include <vector>

#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/server/FieldBroadcaster.h"
#include "KelvoBattleLib/battle/server/FighterBrain.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/tables/DataLoadHelper.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/log/Logger.h"

using namespace KelvoBattleLib;

static void load() {
  FileSystemDataProvider::setBaseDir("build/world");  // created by tools/world
  Data::setShield(loadShieldSettings("data/shields.json"));
  DataLoadHelper("", "internal").loadStored();
  Uid::init(1);  // index of this server, so that its ids differ from those of others
}

class Battle {
 public:
  explicit Battle(const FieldData& field) : simulation_(paramOf(field), &field, {.authority = Authority::Server}) {
    for (auto& point : field.spawns)
      if (auto kind = point->spawnInfoData())
        add(MonsterGenerator::generateSpawn(0, point->monsterUid, *kind, 0), MonsterTeamFlagType::Blue,
            Vec3::ToVector3(*point->pos));
    auto hero = MonsterGenerator::generatePC(1, {.raceType = RaceType("Crusader"), .level = 10, .withSkill = true});
    add(hero, MonsterTeamFlagType::Red, field.getCenterPos().pos);
    simulation_.start();
  }
  ~Battle() { simulation_.destroy(); }

  void advance() { simulation_.update(1); }  // by the time since the last call
  int messages = 0;
  size_t bytes = 0;

 private:
  static Ref<BattleParam> paramOf(const FieldData& field) {
    auto param = make<FieldBattleParam>();
    param->fieldId = field.id;
    return param;
  }
  void add(const Ref<MonsterInfo>& info, int side, const Vector3& pos) {
    auto unit = simulation_.world().createMonster(info, side, pos, 0, nullptr);
    giveBrain(*unit);
    simulation_.world().addEntity(unit, {.spawned = true});
  }
  void giveBrain(Monster& unit) {
    auto onDeath = [](Monster& dead, Monster*) { dead.setSpawnKeepDuration(5); };  // removes it after 5 seconds
    unit.setBrain(std::make_unique<FighterBrain>(unit, onDeath, [this](auto cmd) { simulation_.addCmd(cmd); }));
  }
  void send(NetMsgResult& message) {
    auto frame = SerializerHelper::encode(message);  // add the ServerPacketShield of the player's connection
    ++messages;
    bytes += frame.size();
  }

  BattleSimulation simulation_;
  Referee referee_{simulation_.world(), [this](Monster& summoned) { giveBrain(summoned); }};
  FieldBroadcaster broadcaster_{simulation_.world(), [this](auto& message, uint64_t) { send(*message); }};
};

static void fight(const FieldData& field) {
  using namespace std::chrono_literals;
  Battle battle(field);
  for (int i = 0; i < 100; ++i) {
    battle.advance();
    std::this_thread::sleep_for(50ms);
  }
  printf("%s: %d messages, %zu bytes\n", field.id.c_str(), battle.messages, battle.bytes);
}

int main() try {
  load();
  std::vector<std::jthread> threads;
  for (auto& field : Data::table<FieldTable>()->fields)
    if (field->type == BattleType::Field) threads.emplace_back([&field = *field] { fight(field); });
} catch (...) {
  Logger::exception();
  return 1;
}
