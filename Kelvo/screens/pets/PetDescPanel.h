#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/pets/PetTraits.h"

namespace Kelvo {

class InputBoxWidget;
class TabMenu;

// Details and actions of a pet or vehicle, inside the CompanionWindow.
template <class T>
class CompanionDescPanel : public WidgetBase {
 public:
  using Owned = Ref<typename T::Schema>;
  Live<Button> Btn_Equip, Btn_Unequip, Btn_Rebuy;
  Live<Button> Btn_Detail, Btn_Close;  // open and close detailPanel
  Live<TabMenu> Tab_lock;              // selected while the pet or vehicle is locked
  Live<Node> detailPanel;
  Live<typename T::DescWidget> desc;

  void Set(const Owned& owned);
  void OnEquip() { change(owned_->Id); }
  void OnUnequip() { change(0); }
  void OnRebuy();
  void OnLock();
  // Locks or unlocks the one with this id, even if another one is selected when the reply arrives, and redraws all
  // windows.
  static void ReqLock(WidgetBase& asker, uint64_t id, bool isLocked);

  void DoInvalidate() override;
  void onWake() override;

 protected:
  const Owned& owned() const { return owned_; }
  virtual void onChanged() {}  // called after equipping another one, or none

 private:
  void SetRebuyBtn();
  void change(uint64_t id);
  Owned owned_;
};

class PetDescPanel : public CompanionDescPanel<PetTraits> {
 public:
  Live<Button> Btn_rename;
  Live<Label> tmp_petrenameCount;  // how many times the player can rename a pet
  Live<InputBoxWidget> nameChangeWidget;
  FIELDS(Btn_Equip, Btn_Unequip, Btn_rename, named("Btn_detail", Btn_Detail), Btn_Rebuy, Tab_lock,
         named("Btn_close", Btn_Close), tmp_petrenameCount, desc, detailPanel, nameChangeWidget)
  void plain(Node& node);

  void OnRename();
  void DoInvalidate() override;
  void onWake() override;
  void onDisable() override;

 private:
  void rename(uint64_t petId, const Text& name);
  OpenRequest openRequest_;
};

class VehicleDescPanel : public CompanionDescPanel<VehicleTraits> {
 public:
  FIELDS(Btn_Equip, Btn_Unequip, Btn_Detail, Btn_Rebuy, Btn_Close, Tab_lock, detailPanel, desc)
  void plain(Node& node);

 private:
  void onChanged() override;
};

}  // namespace Kelvo
