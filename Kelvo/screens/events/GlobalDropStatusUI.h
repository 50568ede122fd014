#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class UILabel;

// Bonuses of the current hot time: an icon, and the list that it opens.
class GlobalDropStatusUI : public WidgetBase {
 public:
  Live<Button> mainIcon;
  Live<Node> descPanel;
  Live<UILabel> hotTimeExp, hotTimeFieldDrop, hotTimePetCombine, hotTimeVehicleCombine, hotTimeItemCombine,
      hotTimeStrengthen, hotTimeCraftGrade, hotTimeCraftTier, hotTimeCraftSocket;
  FIELDS(mainIcon, descPanel, hotTimeExp, hotTimeFieldDrop, hotTimePetCombine, hotTimeVehicleCombine,
         hotTimeItemCombine, hotTimeStrengthen, hotTimeCraftGrade, hotTimeCraftTier, hotTimeCraftSocket)
  void plain(Node& node);

  void DoInvalidate() override;
  void onWake() override;

 private:
  struct Row;
  static const Row rows[];
};

}  // namespace Kelvo
