#pragma once
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/ui/PopUpBase.h"

namespace Kelvo {

// Tells a dead hero when he gets up again.
class DiePopUp : public PopUpBase, public IReceiveFilter {
 public:
  void Show();
  void SetRemainTime(int sec);
  void OnRevive();
};

}  // namespace Kelvo
