#include "Kelvo/Classes.h"

namespace Kelvo {

void addStoreClasses() {}

}  // namespace Kelvo
