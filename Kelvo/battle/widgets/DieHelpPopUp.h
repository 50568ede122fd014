#pragma once
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/ui/PopUpBase.h"

namespace Kelvo {

// The same in the open fields, with advice and ways to get up at once.
class DieHelpPopUp : public PopUpBase, public IReceiveFilter {
 public:
  void Show();
  void SetRemainTime(int sec);
  void stopTimer();
  void OnRevive();
};

}  // namespace Kelvo
