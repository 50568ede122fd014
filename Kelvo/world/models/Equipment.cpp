#include "Kelvo/world/models/Equipment.h"

namespace Kelvo {

void Equipment::Hide() {}
void Equipment::destroy() {}

}  // namespace Kelvo
