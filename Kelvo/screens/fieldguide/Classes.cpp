#include "Kelvo/Classes.h"

namespace Kelvo {

void addFieldGuideClasses() {}

}  // namespace Kelvo
