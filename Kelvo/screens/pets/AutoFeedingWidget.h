#pragma once
#include "Kelvo/screens/pets/AutoFeedManager.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class AutoFeedingOptionWidget;
class PetBtn;
class TabMenu;
class VehicleBtn;

// Shows the pet or vehicle that is fed automatically. A tap removes it, or lets the player select another one.
class AutoFeedingWidget : public WidgetBase {
 public:
  Live<TabMenu> tab_pet, tab_vehicle;
  Live<PetBtn> pet;
  Live<VehicleBtn> vehicle;
  Live<Node> autoFeedOptionPivot;
  bool controlable = true;  // if false, taps do nothing
  FIELDS(tab_pet, tab_vehicle, pet, vehicle, autoFeedOptionPivot, controlable)
  void plain(Node& node);
  static void plainBadge(AutoFeedingWidget& widget, float side);  // shows only the selected pet or vehicle

  void Set(const Ref<AutoFeedSetting>& setting);
  const Ref<AutoFeedSetting>& GetSetting() const { return setting_; }  // null if nothing is fed
  void ShowSelectWindow(bool isPet);
  void ClearSelected();  // the setting stays stored on the device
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
