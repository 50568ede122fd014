#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct WorldBossData;
}

// Names and opening hours of world bosses.
namespace Kelvo::WorldBosses {

List<Ref<const WorldBossData>> all();       // except for those that the server has disabled
bool isLocked(const Text& fieldId);         // by the server, or because it is still in development
bool isOpen(const WorldBossData& field);    // always true without opening hours
Text openTime(const WorldBossData& field);  // the current or next period in local time: 20:00 ~ 21:00

Text raceOf(const WorldBossData& field);  // race of the boss; empty if there is none
Text nameOf(const WorldBossData& field);
Text titleOf(const Text& fieldId, const Text& race);  // name and level of the boss
void showPicture(const WorldBossData& field, Live<Image> image);

}  // namespace Kelvo::WorldBosses
