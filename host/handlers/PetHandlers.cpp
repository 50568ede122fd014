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

Handlers petHandlers() { return handlers<rideVehicle, recallPet>(); }

}  // namespace host
