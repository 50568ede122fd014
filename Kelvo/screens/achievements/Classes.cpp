#include "Kelvo/Classes.h"

namespace Kelvo {

void addAchievementClasses() {}

}  // namespace Kelvo
