#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class SmartGrid;

// Chances of each tier, when an item gets identified with plain stones or with better ones.
class ItemIdentifyConfirmWindow : public WidgetBase {
 public:
  Live<SmartGrid> probGridNormal, probGridHighclass;
  FIELDS(probGridNormal, probGridHighclass)
  static void plain(Node& node);

  void DoInvalidate() override;
};

}  // namespace Kelvo
