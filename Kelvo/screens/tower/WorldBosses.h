#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct WorldBossData;
}

// World bosses: their names, and when they come.
namespace Kelvo::WorldBosses {

List<Ref<const WorldBossData>> all();       // but those that the server has taken away
bool isLocked(const Text& fieldId);         // or not finished yet
bool isOpen(const WorldBossData& field);    // now; one without hours always is
Text openTime(const WorldBossData& field);  // of the period that is nearest, here: 20:00 ~ 21:00

Text raceOf(const WorldBossData& field);  // of the boss; empty for none
Text nameOf(const WorldBossData& field);
Text titleOf(const Text& fieldId, const Text& race);  // with its level
void showPicture(const WorldBossData& field, Live<Image> image);

}  // namespace Kelvo::WorldBosses
