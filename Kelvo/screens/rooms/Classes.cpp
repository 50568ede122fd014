#include "Kelvo/Classes.h"

namespace Kelvo {

void addRoomClasses() {}

}  // namespace Kelvo
