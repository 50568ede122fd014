#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

// Whether the hero has got what he gathered. The bar tells what it was.
class HarvestResultPopUp : public PopUpBase {
 public:
  Live<Node> failed;
  float closeDelay = 5;
  FIELDS(failed, closeDelay)
  static void plain(Node& node);

  void Show(bool succeed);
};

}  // namespace Kelvo
