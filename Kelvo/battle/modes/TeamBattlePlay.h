#pragma once
#include <algorithm>

#include "engine/ui/Joystick.h"
#include "host/fields/Field.h"
#include "host/fields/TeamBattle.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/world/maps/MinimapMark.h"
#include "KelvoBattleLib/battle/path/NavPath.h"

namespace Kelvo {

// A play test of a battle between guilds.
struct TeamBattlePlay : PlayTest {
  // Steers around obstacles with the joystick, until the hero is this close to the place.
  void walkTo(const Vector3& place, float distance) {
    auto& pad = MainUI::heroControlWidget()->joystick->pad->node();
    auto start = screenPlace(pad);
    auto way = NavPath::buildPath(hero()->world(), hero()->getPos(), place);
    int next = 0;
    auto isThere = [&] {
      constexpr float reach = 90;
      if (Vector3::Distance(hero()->getPos(), place) < distance) return true;
      if (next + 1 < way->paths.size() && Vector3::Distance(hero()->getPos(), way->paths[next]) < 0.5f) ++next;
      auto push = (way->paths[next] - hero()->getPos()).GetNormalized() * reach;  // the camera looks along z
      input().fingerMove(0, start + Vector2(push.x, push.z));
      return false;
    };
    input().fingerDown(0, start);
    EXPECT_TRUE(wait(isThere)) << lastLines();
    input().fingerUp(0, start);
  }
  static bool hasEnemyOnMinimap() {
    return std::ranges::any_of(findAll<MinimapMark>(), [](auto& mark) {
      return mark->type == MinimapMark::MarkType::Enemy && mark->node().activeInScene();
    });
  }
  // From now on, kills the player's enemies whenever they are alive.
  void killEnemies() {
    server->loop.every(0.2, [this, id = Session::teamId()] {
      auto* field = server->fieldOf(id);
      if (!field || !dynamic_cast<host::TeamBattle*>(field->dungeon())) return;
      auto* own = field->hero(id);
      for (auto other : field->players())
        if (auto* unit = field->hero(other); own && unit && unit->isEnemy(own)) field->kill(*unit, *own);
    });
  }
};

}  // namespace Kelvo
