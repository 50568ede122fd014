#include "Kelvo/Classes.h"

namespace Kelvo {

void addHeroClasses() {}

}  // namespace Kelvo
