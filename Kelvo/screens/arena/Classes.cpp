#include "Kelvo/Classes.h"

namespace Kelvo {

void addArenaClasses() {}

}  // namespace Kelvo
