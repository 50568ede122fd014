#pragma once
#include "Kelvo/screens/pets/PetTraits.h"

namespace Kelvo {

// Whether the character has got any since he last opened their window. Later ones have greater ids.
template <class T>
struct CompanionNotifier : Notifier {
  int check() override;
  static void setSeen(TeamInfo& team);
};
using PetNotifier = CompanionNotifier<PetTraits>;
using VehicleNotifier = CompanionNotifier<VehicleTraits>;

}  // namespace Kelvo
