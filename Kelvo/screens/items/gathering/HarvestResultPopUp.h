#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

// Shows whether gathering has succeeded. HarvestWidget shows what was gathered.
class HarvestResultPopUp : public PopUpBase {
 public:
  Live<Node> failed;
  float closeDelay = 5;
  FIELDS(failed, closeDelay)
  void plain(Node& node);

  void Show(bool succeed);
};

}  // namespace Kelvo
