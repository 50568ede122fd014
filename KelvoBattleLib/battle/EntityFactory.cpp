#include "KelvoBattleLib/battle/EventShop.h"
#include "KelvoBattleLib/battle/ModeObjects.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

// NPCs are created with their field, and drop boxes by a message of their own, so neither has a case.
Ref<Entity> EntityFactory::Create(EntityType type, BattleWorld& world) {
  switch (type) {
    case EntityType::Monster:
      return make<Monster>(world);
    case EntityType::Chaos:
      return make<Chaos>(world);
    case EntityType::BossMark:
      return make<BossMark>(world);
    case EntityType::StartArea:
      return make<TeamStartArea>(world);
    case EntityType::TempObject:
      return make<TempObject>(world);
    case EntityType::Flag:
      return make<Flag>(world);
    case EntityType::FlagGoalArea:
      return make<FlagGoalArea>(world);
    case EntityType::EventShop:
      return make<EventShop>(world);
    case EntityType::Storm:
      return make<Storm>(world);
    case EntityType::SkyLightTower:
      return make<SkyLightTower>(world);
    default:
      Logger::error(format("Invalid entityType {0}", type));
      return nullptr;
  }
}

}  // namespace KelvoBattleLib
