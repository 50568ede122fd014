#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ItemOptionWidget;

// Details of an item or a material, with a button to select it.
class ItemSelectDescWindow : public WidgetWindow {
 public:
  Live<Label> tmp_name, tmp_strengthen, tmp_desc;
  Live<ItemOptionWidget> option;
  Live<Button> Btn_Select;
  FIELDS(base<WidgetWindow>(this), tmp_name, tmp_strengthen, tmp_desc, option, Btn_Select)

  std::function<void(const Ref<ItemSchema>&)> onSelectedItem;
  std::function<void(const Ref<MaterialSchema>&)> onSelectedMaterial;

  void Set(const Ref<ItemSchema>& item);
  void Set(const Ref<MaterialSchema>& material);
  void OnSelect();

  void DoInvalidate() override;
  void onWake() override;

 private:
  Ref<ItemSchema> item_;
  Ref<MaterialSchema> material_;
};

}  // namespace Kelvo
