#include "host/Field.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"

// Pets and mounts.
namespace host {

static void rideVehicle(Visitor& visitor, const RideVehicle& request) {
  auto& hero = visitor.hero();
  auto vehicle = request.vehicleId ? visitor.team->findVehicle(request.vehicleId) : nullptr;
  hero.rideOn(vehicle ? vehicle->type : Text());
}

static Ref<RecallPet::Result> recallPet(Visitor& visitor, const RecallPet&) {
  auto& team = *visitor.team;
  visitor.field->recallPet(visitor.hero().getUid());
  if (!team.getSelectedPet()) team.team->selectedPetId = 0;  // or his client asks again and again
  auto reply = make<RecallPet::Result>();
  reply->selectedPetId = team.team->selectedPetId;
  return reply;
}

static Ref<ChangePet::Result> changePet(Visitor& visitor, const ChangePet& request) {
  if (request.petId && !visitor.team->findPet(request.petId)) throw Refusal("UnknownError");
  visitor.team->team->selectedPetId = request.petId;
  auto reply = make<ChangePet::Result>();
  reply->petId = request.petId;
  return reply;
}

static Ref<ChangeVehicle::Result> changeVehicle(Visitor& visitor, const ChangeVehicle& request) {
  if (request.vehicleId && !visitor.team->findVehicle(request.vehicleId)) throw Refusal("UnknownError");
  visitor.team->team->selectedVehicleId = request.vehicleId;
  auto reply = make<ChangeVehicle::Result>();
  reply->vehicleId = request.vehicleId;
  return reply;
}

Handlers petHandlers() { return handlers<rideVehicle, recallPet, changePet, changeVehicle>(); }

}  // namespace host
