#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class SmartGrid;

// Chance of each tier when identifying an item, with normal and with high-class stones.
class ItemIdentifyConfirmWindow : public WidgetBase {
 public:
  Live<SmartGrid> probGridNormal, probGridHighclass;
  FIELDS(probGridNormal, probGridHighclass)
  void plain(Node& node);

  void DoInvalidate() override;
};

}  // namespace Kelvo
