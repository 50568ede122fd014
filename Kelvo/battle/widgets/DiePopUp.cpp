#include "Kelvo/battle/widgets/DiePopUp.h"

namespace Kelvo {

void DiePopUp::Show() {}
void DiePopUp::SetRemainTime(int) {}
void DiePopUp::OnRevive() {}

}  // namespace Kelvo
