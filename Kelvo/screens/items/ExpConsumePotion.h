#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class ItemIconWidget;

// An experience potion, with the number owned and the experience that each one gives.
class ExpConsumePotion : public WidgetBase {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_exp;
  FIELDS(icon, tmp_exp)

  Callback<const ItemData&> callback;
  void Set(Ptr<const ItemData> potion);
  void SetSelected(bool val);

  void DoInvalidate() override;
  void onWake() override;

 private:
  Ptr<const ItemData> data_;
};

}  // namespace Kelvo
