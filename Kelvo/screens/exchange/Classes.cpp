#include "Kelvo/Classes.h"

namespace Kelvo {

void addExchangeClasses() {}

}  // namespace Kelvo
