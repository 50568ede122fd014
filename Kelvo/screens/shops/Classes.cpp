#include "Kelvo/Classes.h"

namespace Kelvo {

void addShopClasses() {}

}  // namespace Kelvo
