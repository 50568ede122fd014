/*
 * Shows a shared tooltip beside a node, for an item, a pet or a vehicle. The matching Show() gets
 * the instance from get(), fills one of the three parts and calls DoShow(), which activates that
 * part alone and hands the tooltip to the modal of the main UI. A bare item type is first turned
 * into a sample record, so that the item window can treat it like an owned entry. Nothing appears
 * if the main UI or the needed part is missing. ItemTooltipPetVehicle works apart from this and
 * fills its own card from a table row.
 */
#include "Kelvo/screens/items/details/ItemTooltip.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/pets/PetDescTool.h"
#include "Kelvo/screens/pets/PetDescWidget.h"
#include "Kelvo/screens/pets/VehicleDescTool.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "Kelvo/ui/windows/Modal.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemTooltip, ItemTooltipPetVehicle)

using SceneHelper::setActive;

// Adds a centered card that is as high as its texts. Its parent has no layout, which would set another height.
template <class Widget>
static Widget& addCard(Node& node, const char* name) {
  auto& place = create(name, &node);
  place.add<Rect>().fill();
  auto& card = addPlain<Widget>(place, "card");
  Rect::of(card.node()).setSize({420, look.line});
  // Replaces the starting height of one line with the height that the contents prefer.
  card.node().template add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  auto& plate = *card.node().template get<Image>();
  plate.bare = look.panel;
  plate.round = look.round;
  // Stays hidden until DoShow() picks it. Only the card is switched, not the node around it.
  card.node().setActive(false);
  return card;
}

void ItemTooltip::plain(Node& node) {
  PlainParts::coverScreen(node);
  wndItem = addPlain<ItemDetailWindow>(node, "ItemWindow");
  wndPet = addCard<PetDescWidget>(node, "pet");
  wndVehicle = addCard<VehicleDescWidget>(node, "vehicle");
}

Live<ItemTooltip> ItemTooltip::get() {
  // The parent is looked up through a function, so the loader doesn't hold on to the main UI of
  // the first call.
  static DelayedUILoader<ItemTooltip> loader([] { return MainUI::instance ? MainUI::instance->popupRoot : nullptr; },
                                             "Ui/ItemTooltip.template");
  // Checks the modal here because DoShow() uses it unchecked.
  return MainUI::instance && MainUI::instance->modal ? loader.Get() : nullptr;
}

void ItemTooltip::DoShow(Live<Component> part, Live<Node> beside) {
  for (Live<Component> each : std::initializer_list<Live<Component>>{wndItem, wndPet, wndVehicle})
    setActive(each, each == part);
  MainUI::instance->modal->Show(node(), beside, {}, false);
}

// Creates an example of an item type, which the player doesn't own.
static Ref<IBelongItem> sampleOf(ItemType type) {
  auto row = Data::GetItemData(type);
  // An unknown type gives null, for which Show() does nothing.
  if (!row) return nullptr;
  if (row->isStackable()) return make<MaterialSchema>(0, type, 1);
  auto item = make<ItemSchema>();
  item->type = int(type);
  return item;
}

// Prefers the actual pet, vehicle or item of the icon, and falls back to a sample of its type.
// Only the sample follows withGrade(); an actual item uses the default and shows its grade.
void ItemTooltip::Show(ItemIconWidget& icon) {
  if (icon.pet())
    Show(icon.pet(), icon.node());
  else if (icon.vehicle())
    Show(icon.vehicle(), icon.node());
  else if (icon.item())
    Show(icon.item(), icon.node());
  else
    Show(sampleOf(icon.itemType()), icon.node(), icon.withGrade());
}

void ItemTooltip::Show(ItemType itemType, Live<Node> beside) { Show(sampleOf(itemType), beside, false); }

void ItemTooltip::Show(const Ref<IBelongItem>& entry, Live<Node> beside, bool withGrade) {
  // A null entry returns before the tooltip is even loaded.
  auto tooltip = entry ? get() : nullptr;
  if (!tooltip || !tooltip->wndItem) return;
  auto& details = *tooltip->wndItem;
  // Must be set before details.Show(true), as the window reads its item from `param`.
  details.param = entry;
  details.showGrade = withGrade;
  // When the item window closes, the tooltip around it has to go too.
  details.onClosed = [tooltip] { setActive(tooltip, false); };
  tooltip->DoShow(details, beside);
  details.Show(true);
  // Comes after Show(true), so that this has the last word on the buttons.
  setActive(details.BtnsAll, false);
}

void ItemTooltip::Show(const Ref<PetSchema>& pet, Live<Node> beside) {
  auto tooltip = get();
  if (!tooltip || !tooltip->wndPet) return;
  // Filled before it is shown, so the card doesn't appear with the data of an earlier pet.
  tooltip->wndPet->Set(pet);
  tooltip->DoShow(tooltip->wndPet, beside);
}

void ItemTooltip::Show(const Ref<VehicleSchema>& vehicle, Live<Node> beside) {
  auto tooltip = get();
  if (!tooltip || !tooltip->wndVehicle) return;
  tooltip->wndVehicle->Set(vehicle);
  tooltip->DoShow(tooltip->wndVehicle, beside);
}

// --- ItemTooltipPetVehicle

template <class Row>
void ItemTooltipPetVehicle::show(const Row& row, const Text& name, const Text& desc) {
  // Relies on setSprite() returning false if there is no image, since imgIcon isn't checked again.
  if (GUIHelper::setSprite(imgIcon, row.icon)) imgIcon->setNativeSize();
  setActive(gradeWidget, true);
  if (gradeWidget) gradeWidget->Set(row.grade);
  if (tmp_name) tmp_name->setText(name);
  if (tmp_desc) tmp_desc->setText(desc);
  node().setActive(true);
}

void ItemTooltipPetVehicle::Set(const PetData& pet) {
  // The description belongs to the race of the pet, so pets of one race share it.
  show(pet, PetDescTool::buildName(pet.id), MonsterDescTool::BuildDesc(pet.raceType));
}
void ItemTooltipPetVehicle::Set(const VehicleData& vehicle) {
  show(vehicle, VehicleDescTool::buildName(vehicle.id), VehicleDescTool::buildHistory(vehicle.id));
}

}  // namespace Kelvo
