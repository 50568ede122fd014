/*
 * Raises a badge when the greatest id a team owns exceeds the one stored by the last setSeen,
 * separately for each team and kind. With 12 stored and 9 and 15 owned, check returns 1 until
 * setSeen stores 15.
 */
#include "Kelvo/screens/pets/CompanionNotifier.h"

#include <algorithm>

#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/Session.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

template <class T>
static uint64_t newestOf(TeamInfo& team) {
  uint64_t newest = 0;
  for (auto& owned : T::ownedBy(team)) newest = std::max(newest, owned->Id);
  return newest;
}

template <class T>
int CompanionNotifier<T>::check() {
  auto team = Session::getTeamInfo();
  if (!team) return 0;
  uint64_t seen = 0;
  // A missing or unreadable value counts as 0.
  if (!tryParse(ClientSaveData::HeroDependency::Get(team->Id(), T::latestKey).view(), seen)) seen = 0;
  return newestOf<T>(*team) > seen ? 1 : 0;
}

template <class T>
void CompanionNotifier<T>::setSeen(TeamInfo& team) {
  ClientSaveData::HeroDependency::Set(team.Id(), T::latestKey, std::to_string(newestOf<T>(team)));
  // Stored first, so that a check caused by this call already reads the new id.
  NotifierManager::Notify(T::notifyType);
}

template struct CompanionNotifier<PetTraits>;
template struct CompanionNotifier<VehicleTraits>;

}  // namespace Kelvo
