#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class ItemDetailWindow;
class ItemGradeWidget;
class ItemIconWidget;
class PetDescWidget;
class VehicleDescWidget;

// Tooltip of a thing, a pet or a vehicle, over everything else and with nothing to be done. There is one.
class ItemTooltip : public WidgetWindow {
 public:
  Live<ItemDetailWindow> wndItem;
  Live<PetDescWidget> wndPet;
  Live<VehicleDescWidget> wndVehicle;
  FIELDS(base<WidgetWindow>(this), wndItem, wndPet, wndVehicle)
  static void plain(Node& node);

  using WidgetWindow::Show;
  // Each stands beside what was touched, and goes with it.
  static void Show(ItemIconWidget& icon);
  static void Show(ItemType itemType, Live<Node> beside);
  static void Show(const Ref<IBelongItem>& entry, Live<Node> beside, bool withGrade = true);
  static void Show(const Ref<PetSchema>& pet, Live<Node> beside);
  static void Show(const Ref<VehicleSchema>& vehicle, Live<Node> beside);

 private:
  static Live<ItemTooltip> get();
  void DoShow(Live<Component> part, Live<Node> beside);
};

// A small card of a kind of pet or vehicle.
class ItemTooltipPetVehicle : public Component {
 public:
  Live<Image> imgIcon;
  Live<ItemGradeWidget> gradeWidget;
  Live<Label> tmp_name, tmp_desc;
  FIELDS(imgIcon, gradeWidget, tmp_name, tmp_desc)

  void Set(const PetData& pet);
  void Set(const VehicleData& vehicle);

 private:
  template <class Row>
  void show(const Row& row, const Text& name, const Text& desc);
};

}  // namespace Kelvo
