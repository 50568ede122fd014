#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

void Monster::onAddedToWorld() { throw Error("not built"); }
void Monster::onRemovedFromWorld() { throw Error("not built"); }
void Monster::onBattleStart() { throw Error("not built"); }
void Monster::onBattleEnd() { throw Error("not built"); }
void Monster::onAreaPrepared() { throw Error("not built"); }
void Monster::onAreaStart() { throw Error("not built"); }
void Monster::update(float, int64_t) { throw Error("not built"); }
bool Monster::shouldDespawn() const { throw Error("not built"); }
void Monster::updateDots(float) { throw Error("not built"); }
bool Monster::updateActions(float) { throw Error("not built"); }

}  // namespace KelvoBattleLib
