#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class PriceWidget;

// Sells a new name for the character.
class StoreChangeNameWindow : public WidgetBase {
 public:
  Live<TextInput> inputName;
  Live<Button> Btn_Confirm, Btn_Confirm2;
  Live<PriceWidget> price, price2;
  FIELDS(inputName, Btn_Confirm, Btn_Confirm2, price, price2)
  void plain(Node& node);

  using WidgetBase::Show;
  void Show(Ptr<const StoreData> data);

  void DoInvalidate() override;
  void onWake() override;

 private:
  void DoConfirm(int priceIdx);
  bool doBuyItem(int priceIdx);  // returns false if the name is invalid
  Ptr<const StoreData> data_;
};

}  // namespace Kelvo
