#pragma once
#include "Kelvo/screens/pets/AutoFeedManager.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class PetBtn;
class SmartGrid;
class TabMenu;
class VehicleBtn;

using OnFeedingChosen = Callback<const Ref<AutoFeedSetting>&>;

// Asks for confirmation before these items are fed.
class AutoFeedingConfirmWidget : public WidgetBase {
 public:
  Live<SmartGrid> itemGrid;
  Live<Button> Btn_Confirm;
  FIELDS(itemGrid, Btn_Confirm)

  void Set(const Ref<AutoFeedSetting>& setting, const List<Ref<ItemSchema>>& itemsToFeed, OnFeedingChosen callback);
  void OnConfirm();
  void onWake() override;

 private:
  Ref<AutoFeedSetting> setting_;
  OnFeedingChosen callback_;
};

// Lets the player select a pet or vehicle to feed, and whether it may also get strengthened items.
class AutoFeedingOptionWidget : public WidgetBase {
 public:
  Live<TabMenu> tab_pet, tab_vehicle;
  Live<PetBtn> pet;
  Live<VehicleBtn> vehicle;
  Live<Label> petName, vehicleName;
  Live<TabMenu> tab_strengthen, tab_unidentified;  // the second one is for items with a tier
  Live<Node> petSelect, vehicleSelect;             // contain the lists to select from
  Live<SmartGrid> petGrid, vehicleGrid;
  Live<Node> expObj;
  Live<Slider> expGauge;
  Live<Label> expLabel, level;
  Live<Button> Btn_Confirm;
  Live<AutoFeedingConfirmWidget> confirmWidget;
  FIELDS(tab_pet, tab_vehicle, pet, vehicle, petName, vehicleName, tab_strengthen, tab_unidentified, petSelect,
         vehicleSelect, petGrid, vehicleGrid, expObj, expGauge, expLabel, level, Btn_Confirm, confirmWidget)
  void plain(Node& node);

  void Init(bool isPet, const AutoFeedSetting& setting, OnFeedingChosen callback);
  void OnPetSelected(const Ref<PetSchema>& chosen);
  void OnVehicleSelected(const Ref<VehicleSchema>& chosen);
  void OnOptionToggle(TabMenu& tab);
  void OnConfirm();

  void DoInvalidate() override;
  void onWake() override;

 private:
  template <class T>
  void draw(bool isOn, const Ref<typename T::Schema>& chosen, Live<TabMenu> tab, Live<typename T::Button> button,
            Live<Label> name, Live<Node> list, Live<SmartGrid> grid,
            void (AutoFeedingOptionWidget::*select)(const Ref<typename T::Schema>&));
  bool isPetSelecting_ = true;
  Ref<PetSchema> selectedPet_;
  Ref<VehicleSchema> selectedVehicle_;
  OnFeedingChosen callback_;
};

}  // namespace Kelvo
