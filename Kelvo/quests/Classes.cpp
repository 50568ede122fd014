#include "Kelvo/Classes.h"

namespace Kelvo {

void addQuestClasses() {}

}  // namespace Kelvo
