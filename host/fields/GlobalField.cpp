/*
 * Adds the damage of hits to the nation of the player's avatar until the UTC limit passes. After
 * that, advance() keeps protecting the units that end() has revived.
 */
#include "host/fields/GlobalField.h"

#include "host/fields/Field.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

void GlobalField::onHit(uint64_t teamId, float damage) {
  if (!isOver_) damage_.add(uint64_t(field_.avatar(teamId)->GetNation()), damage);
}

void GlobalField::advance() {
  damage_.advance();
  auto limit = field_.param().as<GlobalFieldBattleParam>()->limitTimeUtc;
  if (!isOver_ && TimeUtil::Now().utc() >= limit) end();
  if (isOver_) field_.protectUnits();
}

void GlobalField::end() {
  // Sets the flag before the loop, so a repeated call revives nobody and sends no second result.
  if (std::exchange(isOver_, true)) return;
  for (auto id : field_.players()) {
    if (auto* hero = field_.hero(id)) field_.revive(id, hero->getPos());
    field_.saveAndSend(id, make<GlobalField_Result>());
  }
}

}  // namespace host
