#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/pets/MaterialAccumGrid.h"
#include "Kelvo/screens/pets/PetTraits.h"

namespace Kelvo {

class ItemFilterOptionWidget;

// Feeds a pet or vehicle with selected items of the bag, and shows in advance which level it will reach.
template <class T>
class CompanionLevelUpWidget : public WidgetBase, public MaterialAccumGrid::Handler {
 public:
  using Owned = Ref<typename T::Schema>;
  using Food = MaterialAccumGrid::Food;
  Live<typename T::Button> icon;
  Live<Slider> expSlider, expSliderAdded;                     // current experience, and with the selected food
  Live<Label> tmp_expLabel, tmp_levelBefore, tmp_levelAfter;  // the first and the last one include the selected food
  Live<MaterialAccumGrid> selectGrid;
  Live<SmartGrid> selectedGrid;
  Live<Button> btn_Ok, btn_Reset;
  Live<Node> levelUpEff, expUpEff;
  Live<ItemFilterOptionWidget> filterWidget;  // selects food by the player's rules

  void Set(const Owned& eater);               // opens the panel; null closes it
  int AccumExp() const { return accumExp_; }  // experience that the selected food gives
  void onClickAutoAllExp();
  void OnClickBtn_Reset();
  void OnClickBtn_Ok();

  bool OnAccum(const Food& chosen) override;
  void AccumFinish() override;

  void DoInvalidate() override;
  void onWake() override;
  void onFrame() override;  // animates the gauge

 private:
  struct Feeding;
  void SetSelectItemList();
  void InvalidateList();
  void OnTakenBack(const Ref<IBelongItem>& food);
  bool CalcAccumExp(const Food& chosen);  // returns false once the maximum level is reached
  void showExp(int64_t total);
  void EffExpSliderFinish();
  void feed(const Ref<Feeding>& feeding, int firstIndex);
  void onFed(const typename T::LevelUp& request);
  void finish(const Feeding& feeding);

  Owned companion_;
  int accumExp_ = 0;
  OpenRequest openRequest_;
  int64_t shownExp_ = 0, startExp_ = 0;
  int shownLevel_ = 0;
  float gaugeElapsed_ = -1;  // seconds since the gauge began to move; negative while it stands still
};

class PetLevelUpWidget : public CompanionLevelUpWidget<PetTraits> {
 public:
  FIELDS(icon, expSlider, expSliderAdded, tmp_expLabel, tmp_levelBefore, tmp_levelAfter, selectGrid, selectedGrid,
         btn_Ok, btn_Reset, named("petLevelUpEff", levelUpEff), named("petExpUpEff", expUpEff), filterWidget)
  void plain(Node& node);
};

class VehicleLevelUpWidget : public CompanionLevelUpWidget<VehicleTraits> {
 public:
  FIELDS(icon, expSlider, expSliderAdded, tmp_expLabel, tmp_levelBefore, tmp_levelAfter, selectGrid, selectedGrid,
         btn_Ok, btn_Reset, named("vehicleLevelUpEff", levelUpEff), named("vehicleExpUpEff", expUpEff), filterWidget)
  void plain(Node& node);
};

}  // namespace Kelvo
