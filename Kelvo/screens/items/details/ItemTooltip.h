#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class ItemDetailWindow;
class ItemGradeWidget;
class ItemIconWidget;
class PetDescWidget;
class VehicleDescWidget;

// The tooltip for an item, pet or vehicle, in front of everything else and without buttons. There is a single instance.
class ItemTooltip : public WidgetWindow {
 public:
  Live<ItemDetailWindow> wndItem;
  Live<PetDescWidget> wndPet;
  Live<VehicleDescWidget> wndVehicle;
  FIELDS(base<WidgetWindow>(this), wndItem, wndPet, wndVehicle)
  void plain(Node& node);

  using WidgetWindow::Show;
  // Each shows the tooltip next to a node, and hides it together with that node.
  static void Show(ItemIconWidget& icon);
  static void Show(ItemType itemType, Live<Node> beside);
  static void Show(const Ref<IBelongItem>& entry, Live<Node> beside, bool withGrade = true);
  static void Show(const Ref<PetSchema>& pet, Live<Node> beside);
  static void Show(const Ref<VehicleSchema>& vehicle, Live<Node> beside);

 private:
  static Live<ItemTooltip> get();
  void DoShow(Live<Component> part, Live<Node> beside);
};

// A small card for a type of pet or vehicle.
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
