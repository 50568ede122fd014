#include "Kelvo/Classes.h"

namespace Kelvo {

void addEnhancementClasses() {}

}  // namespace Kelvo
