#include <cmath>
#include <map>

#include "host/fields/Field.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/PlayTest.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"

namespace Kelvo {
namespace {

struct Value {
  float value = 0, tolerance = 0;
};
using Values = std::map<std::string, Value>;  // by unit and name

Values valuesIn(const BattleWorld& world) {
  // The client's hero is ahead by the latency, which can be long on a busy machine. While it fights on the spot,
  // nothing corrects its position.
  constexpr float metres = 4, percent = 2;
  Values values;
  for (auto& unit : world.all<Monster>()) {
    // The client removes summoned units by its own clock, which may be seconds before the server does.
    bool isLeaving = world.isServer() && unit->getSpawnKeepDuration() > 0 && unit->getSpawnKeepDuration() < 5;
    if (unit->IsDead() || isLeaving) continue;
    auto set = [&](std::string_view name, float value, float tolerance = 0) {
      values[format("{0} {1} {2}", unit->getInfo().raceType, unit->getUid(), name)] = {value, tolerance};
    };
    set("x", unit->getPos().x, metres);
    set("z", unit->getPos().z, metres);
    set("HP", unit->getCurHpRatio() * 100, percent);
    set("MP", unit->getCurMpRatio() * 100, percent);
    set("states", float(unit->states.getAllState().size()));
    for (int type = 0; type < int(MonsterAbilityType::MaxCount); ++type)
      set(nameOf(MonsterAbilityType(type)), unit->abilities().getAbility(MonsterAbilityType(type)));
  }
  return values;
}

}  // namespace

// Messages take a moment, so only differences that last for two seconds count.
TEST_F(PlayTest, ClientAndServerComputeTheSameBattle) {
  enter("Crusader");
  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("forest", false, {}, {}));
  ASSERT_TRUE(wait([] { return isIn("forest"); })) << lastLines(80);
  press("autoBattle");
  press("AutoBattleWindow/Btn_Start");
  rushes = true;
  constexpr double pause = 0.5, duration = 60;
  constexpr int lasting = 4;
  std::map<std::string, int> different;
  bool hasFought = false;
  double next = frameTime.sinceStart + pause, end = next + duration;
  auto compare = [&] {
    if (frameTime.sinceStart < next) return false;
    next += pause;
    auto here = valuesIn(*WorldProxy::instance->world());
    auto [there, serverTicks] = server->loop.call([&, id = Session::teamId()] {
      auto& battle = server->fieldOf(id)->simulation();
      return std::pair(valuesIn(battle.world()), battle.elapsedTicks());
    });
    // On an overloaded machine, the client falls seconds behind the server, and catches up later.
    auto apart = BattleController::instance->simulation()->elapsedTicks() - serverTicks;
    bool isSameTime = std::abs(apart) < ticksPerSecond / 2;
    std::map<std::string, int> still;
    for (auto& [name, value] : there) {
      hasFought |= isSameTime && name.ends_with(" HP") && value.value < 100;
      auto own = here.find(name);
      bool isSame = own != here.end() && std::abs(own->second.value - value.value) <= value.tolerance;
      if (isSameTime && !isSame) still[name] = different[name] + 1;
    }
    different = still;
    for (auto& [name, times] : different)
      EXPECT_NE(times, lasting) << name << ": " << there[name].value << " on the server, " << here[name].value
                                << " on the client";
    return hasFought && frameTime.sinceStart > end;
  };
  EXPECT_TRUE(wait(compare, 300)) << "no fight was compared\n" << lastLines();
}

}  // namespace Kelvo
