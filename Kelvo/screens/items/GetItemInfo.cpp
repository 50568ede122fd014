/*
 * Describes a received item, material, pet or vehicle to the pop-ups, and equips it on request.
 * The constructor used decides which reference is filled, and the methods branch on that.
 * checkEquipNow tells whether equipping is worthwhile, and equipNow sends the message that fits
 * the kind. For pets and vehicles the local selection changes only when the reply arrives.
 * GetMessageInfo goes through the same interface with just a picture and a text.
 */
#include "Kelvo/screens/items/GetItemInfo.h"

#include "engine/ui/Label.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/screens/items/WearItems.h"
#include "Kelvo/screens/pets/PetDescTool.h"
#include "Kelvo/screens/pets/VehicleDescTool.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {

GetItemInfo::GetItemInfo(Ref<ItemSchema> got, Ref<TeamUniqueElementSchemaBase> eater)
    : item(std::move(got)), feededTo(std::move(eater)) {}
GetItemInfo::GetItemInfo(Ref<MaterialSchema> got) : material(std::move(got)) {}
GetItemInfo::GetItemInfo(Ref<PetSchema> got) : pet(std::move(got)) {}
GetItemInfo::GetItemInfo(Ref<VehicleSchema> got) : vehicle(std::move(got)) {}
GetItemInfo::~GetItemInfo() = default;

// Pets and vehicles are judged by the team alone. A material leaves row null and gives false, so
// it is never offered for equipping.
bool GetItemInfo::checkEquipNow() const {
  auto team = Session::getTeamInfo();
  if (!team) return false;
  if (pet) return team->isBetterThanCurPet(*pet);
  if (vehicle) return team->isBetterThanCurVehicle(*vehicle);
  auto row = item ? item->data() : nullptr;
  // The order protects the later calls: item is dereferenced only after row has shown that it
  // exists. Being better is not enough, as race and level must also allow the item.
  return row && row->isEquip() && !item->unidentified() &&
         team->inventory->isBetterThanEquipped(*item, team->level()) &&
         row->canApply(team->raceType, team->level(), item->gotcha()) == ApplyResult::Success;
}

void GetItemInfo::setTo(Live<ItemIconWidget> icon, Live<Label> desc, bool nameonly) const {
  Text name;
  if (icon && item) icon->Set(item);
  if (icon && material) icon->Set(material);
  if (icon && pet) icon->Set(pet);
  if (icon && vehicle) icon->Set(vehicle);
  if (item || material) name = ItemDescTool::BuildName(item ? item->itemType() : material->itemType());
  if (pet) name = PetDescTool::buildName(pet->type);
  if (vehicle) name = VehicleDescTool::buildName(vehicle->type);
  // With nameonly the label holds the bare name. Otherwise the name is passed as the argument of a
  // format.
  if (desc && nameonly)
    desc->setText(name);
  else
    GUIHelper::setFormat(desc, {name});
}

// Without team info the answer is false even for a material.
bool GetItemInfo::ExistCheck() const {
  auto team = Session::getTeamInfo();
  if (!team) return false;
  if (pet) return bool(team->findPet(pet->Id));
  if (vehicle) return bool(team->findVehicle(vehicle->Id));
  return !item || team->findItem(item->Id, true);
}

void GetItemInfo::equipNow() const {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // This test comes before the request, so an item in the temporary inventory gets a message on
  // the screen and nothing is sent. A material passes through all branches without effect.
  if (item && team->tempInventory && team->tempInventory->findItem(item->Id))
    return Toast::ShowMsg(Toast::Key("tempinventoryitem.equipe"));
  if (item) {
    auto request = make<EquipItems>();
    request->ids = {item->Id};
    Callback<EquipItems::Result&> onReply = [request](EquipItems::Result&) { WearItems::onEquipped(*request); };
    NetMsgExtension::Request(request, onReply);
  } else if (pet) {
    auto request = make<ChangePet>();
    request->petId = pet->Id;
    NetMsgExtension::Request(request, [](ChangePet::Result& reply) {
      // The helper is constructed before the selection changes and destroyed when the handler
      // ends, so its lifetime encloses the change. Keep it first.
      BattlePowerUpHelper strength(false);
      Session::getTeamInfo()->team->selectedPetId = reply.petId;
      WindowManager::Invalidate();
    });
  } else if (vehicle) {
    auto request = make<ChangeVehicle>();
    request->vehicleId = vehicle->Id;
    NetMsgExtension::Request(request, [](ChangeVehicle::Result& reply) {
      BattlePowerUpHelper strength(false);
      // The id comes from the reply, so the selection follows what the server answered.
      Session::getTeamInfo()->team->selectedVehicleId = reply.vehicleId;
      WindowManager::Invalidate();
      auto hero = MainUI::hero();
      auto control = MainUI::heroControlWidget();
      // A hero who is already riding has to mount again, since the selected vehicle has just
      // changed.
      if (hero && hero->isRiding() && control) control->rideVehicle(true);
    });
  }
}

void GetMessageInfo::setTo(Live<ItemIconWidget> icon, Live<Label> desc, bool) const {
  if (icon) icon->Set(picture, 0);
  if (desc) desc->setText(text);
}

}  // namespace Kelvo
