#include "Kelvo/Classes.h"

namespace Kelvo {

void addEventClasses() {}

}  // namespace Kelvo
