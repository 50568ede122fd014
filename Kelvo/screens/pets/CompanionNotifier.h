#pragma once
#include "Kelvo/screens/pets/PetTraits.h"

namespace Kelvo {

// Badge for pets or vehicles that the character has received since their window was last opened. Newer ones have
// greater ids.
template <class T>
struct CompanionNotifier : Notifier {
  int check() override;
  static void setSeen(TeamInfo& team);
};
using PetNotifier = CompanionNotifier<PetTraits>;
using VehicleNotifier = CompanionNotifier<VehicleTraits>;

}  // namespace Kelvo
