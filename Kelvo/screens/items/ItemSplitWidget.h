/*
 * Declares the window in which a slider and a number pad share one count. Set must come before
 * OnConfirm, which relies on the stack and callback stored there.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ItemIconWidget;
class NumPad;
class OptionSlider;
class UIPoolingObjectHolder;

// Asks how many items of a stack to use.
class ItemSplitWidget : public WidgetWindow {
 public:
  using Confirm = Callback<const Ref<MaterialSchema>&, int>;
  Live<OptionSlider> countSlider;
  Live<UIPoolingObjectHolder> poolingObjectHolder;  // holds the icon
  Live<Button> Btn_Confirm;
  Live<Label> tmp_ItemCount, tmp_ItemDesc;
  Live<NumPad> numPad;
  FIELDS(base<WidgetWindow>(this), poolingObjectHolder, tmp_ItemDesc, tmp_ItemCount, countSlider, numPad, Btn_Confirm)
  void plain(Node& node);

  void Set(const Ref<MaterialSchema>& material, int defVal, int maxVal, Confirm onConfirm);
  void OnValChanged(int64_t val);
  void OnConfirm();

  void onWake() override;

 private:
  // Held by reference, so OnConfirm can compare the chosen count with the current num.
  Ref<MaterialSchema> mat_;
  Confirm callback_;
};

}  // namespace Kelvo
