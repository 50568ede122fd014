#include "Kelvo/battle/widgets/DieHelpPopUp.h"

namespace Kelvo {

void DieHelpPopUp::Show() {}
void DieHelpPopUp::SetRemainTime(int) {}
void DieHelpPopUp::stopTimer() {}
void DieHelpPopUp::OnRevive() {}

}  // namespace Kelvo
