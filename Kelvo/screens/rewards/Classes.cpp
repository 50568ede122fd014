#include "Kelvo/Classes.h"

namespace Kelvo {

void addRewardClasses() {}

}  // namespace Kelvo
