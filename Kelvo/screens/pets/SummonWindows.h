#pragma once
#include "Kelvo/screens/pets/PetTraits.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class PriceWidget;
class SmartGrid;

// A way to summon a pet or vehicle for stones.
template <class T>
class CompanionSummonBtn : public Component {
 public:
  Live<Label> title, stoneLabel;
  Live<Image> img;
  Live<PriceWidget> stone;  // icon of the required stone
  Live<Button> Btn_Summon;

  int grade = 0;  // index in T::summonStoreIds()
  void Set(int grade);
  void OnSummon();
  void onWake() override;

 private:
  Text storeId() const { return T::summonStoreIds().get(grade); }
};

// The list of ways to summon a pet or vehicle.
template <class T>
class CompanionSummonWindow : public WidgetWindow {
 public:
  Live<SmartGrid> grid;

  bool Close() override;  // also closes the window of pets or vehicles if the player has none
  void DoInvalidate() override;
};

class PetSummonBtn : public CompanionSummonBtn<PetTraits> {
 public:
  FIELDS(title, stoneLabel, img, Btn_Summon, stone)
  void plain(Node& node);
};
class VehicleSummonBtn : public CompanionSummonBtn<VehicleTraits> {
 public:
  FIELDS(title, stoneLabel, img, Btn_Summon, stone)
  void plain(Node& node);
};

class PetSummonWindow : public CompanionSummonWindow<PetTraits> {
 public:
  FIELDS(base<WidgetWindow>(this), grid)
  void plain(Node& node);
};
class VehicleSummonWindow : public CompanionSummonWindow<VehicleTraits> {
 public:
  FIELDS(base<WidgetWindow>(this), grid)
  void plain(Node& node);
};

}  // namespace Kelvo
