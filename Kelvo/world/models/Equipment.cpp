/*
 * Shows, hides and destroys a worn part's meshes, doing nothing to them while no mesh set exists.
 */
#include "Kelvo/world/models/Equipment.h"

namespace Kelvo {

void Equipment::show(bool on) {
  if (meshSet) meshSet->show(on);
}

void Equipment::destroy() {
  res = nullptr;
  if (meshSet) meshSet->Destroy();
}

}  // namespace Kelvo
