#include "Kelvo/Classes.h"

namespace Kelvo {

void addDungeonClasses() {}

}  // namespace Kelvo
