#include "Kelvo/Classes.h"

namespace Kelvo {

void addGuildClasses() {}

}  // namespace Kelvo
