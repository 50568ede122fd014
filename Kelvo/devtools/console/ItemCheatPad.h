#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class OptionSlider;
class TabMenu;

// Lets managers create any item with any options. The choices are kept for the next item.
class ItemCheatPad : public Component {
 public:
  Live<Label> tmp_title;
  Live<Button> Btn_Close;
  Live<TabMenu> Damaged, Belong, InitialCostume, NoSell, NoTrade, NoImprint, Gotcha, NoWrapping, NoStorage,
      Unidentified;
  Live<OptionSlider> strengthen, tier, optionSlotNum, count;
  Live<Button> Btn_Confirm;
  FIELDS(tmp_title, Btn_Close, Damaged, Belong, InitialCostume, NoSell, NoTrade, NoImprint, Gotcha, NoWrapping,
         NoStorage, Unidentified, strengthen, tier, optionSlotNum, count, Btn_Confirm)
  void plain(Node& node);

  void Show(const ItemData& item);
  void onWake() override;

 private:
  struct Flag;
  static const Flag flags[];
  void OnConfirm();
  Ptr<const ItemData> item_;
};

}  // namespace Kelvo
