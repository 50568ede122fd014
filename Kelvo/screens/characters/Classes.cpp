#include "Kelvo/Classes.h"

namespace Kelvo {

void addCharacterClasses() {}

}  // namespace Kelvo
