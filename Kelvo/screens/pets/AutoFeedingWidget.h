#pragma once
#include "Kelvo/screens/pets/AutoFeedManager.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class AutoFeedingOptionWidget;
class PetBtn;
class TabMenu;
class VehicleBtn;

// Pet or vehicle that eats what the hero finds; a tap takes it back, or chooses another one.
class AutoFeedingWidget : public WidgetBase {
 public:
  Live<TabMenu> tab_pet, tab_vehicle;
  Live<PetBtn> pet;
  Live<VehicleBtn> vehicle;
  Live<Node> autoFeedOptionPivot;
  bool controlable = true;  // false only shows it
  FIELDS(tab_pet, tab_vehicle, pet, vehicle, autoFeedOptionPivot, controlable)
  static void plain(Node& node);
  static void plainBadge(AutoFeedingWidget& widget, float side);  // only the one that eats

  void Set(const Ref<AutoFeedSetting>& setting);
  const Ref<AutoFeedSetting>& GetSetting() const { return setting_; }  // none when nobody eats
  void ShowSelectWindow(bool isPet);
  void ClearSelected();  // the device still remembers it
  void OnApply(const Ref<AutoFeedSetting>& setting);

  void DoInvalidate() override;
  void onWake() override;

 private:
  void OnClicked(bool isPet);
  Ref<AutoFeedSetting> setting_;
  DelayedUILoader<AutoFeedingOptionWidget> optionWidget_{
      [this] { return autoFeedOptionPivot ? autoFeedOptionPivot : node(); },
      "Ui/Windows/AutoFeedingOptionWidget.template"};
};

}  // namespace Kelvo
