#include "Kelvo/Classes.h"

namespace Kelvo {

void addPetClasses() {}

}  // namespace Kelvo
