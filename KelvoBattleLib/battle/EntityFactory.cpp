#include "KelvoBattleLib/battle/units/Monster.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

// NPCs come with their field and drop boxes by a message of their own, so neither has a case.
Ref<Entity> EntityFactory::Create(EntityType type, BattleWorld& world) {
  switch (type) {
    case EntityType::Monster:
      return make<Monster>(world);
    default:
      Logger::error(format("Invalid entityType {0}", type));
      return nullptr;
  }
}

}  // namespace KelvoBattleLib
