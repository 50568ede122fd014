#include "Kelvo/Classes.h"

namespace Kelvo {

void addNoticeClasses() {}

}  // namespace Kelvo
