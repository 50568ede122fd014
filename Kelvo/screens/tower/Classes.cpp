#include "Kelvo/Classes.h"

namespace Kelvo {

void addTowerClasses() {}

}  // namespace Kelvo
