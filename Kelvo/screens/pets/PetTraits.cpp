/*
 * Forwards each operation of the two traits types to the matching member of the team, a game
 * table, a naming tool or the model viewer. The functions keep no state and read the tables at
 * each call. Both halves have the same shape, so a template can call either without knowing which
 * kind it handles.
 */
#include "Kelvo/screens/pets/PetTraits.h"

#include "Kelvo/core/contents/PeriodItemManager.h"
#include "Kelvo/screens/pets/PetDescTool.h"
#include "Kelvo/screens/pets/VehicleDescTool.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/PetUpgradeTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace Kelvo {

// The team's own list, not a copy. A loop that removes entries on the way, directly or through
// remove(), should run over a copy.
List<Ref<PetSchema>>& PetTraits::ownedBy(TeamInfo& team) { return team.petList; }
Ref<PetSchema> PetTraits::find(const TeamInfo& team, uint64_t id) { return team.findPet(id); }
Ref<PetSchema> PetTraits::equippedOrFirst(const TeamInfo& team) { return team.getSelectedPetOrDefault(); }
// A reference into the team's record, so assigning to it changes which pet counts as equipped. The
// record must exist, since it is dereferenced here.
uint64_t& PetTraits::equippedId(TeamInfo& team) { return team.team->selectedPetId; }
// Needs no team: the lock is set through a static function on the record that is passed in.
void PetTraits::setLocked(PetSchema& pet, bool isLocked) { TeamInfo::lockPet(pet, isLocked); }
void PetTraits::update(TeamInfo& team, const PetSchema& pet) { team.setPet(pet); }
void PetTraits::remove(TeamInfo& team, uint64_t id) { team.removePet(id); }
bool PetTraits::isSearching(const PetSchema& pet) { return pet.isSearching(); }
Ref<const CombineInfo> PetTraits::combineInfo(GradeType grade) {
  return Data::table<GameParameters>()->GetPetCombineInfo(grade);
}
Text PetTraits::nameOf(const Text& type) { return PetDescTool::buildName(type); }
int PetTraits::maxCount() { return Data::table<GameParameters>()->MaxPetCount; }
List<Text> PetTraits::summonStoreIds() { return Data::table<PetUpgradeTable>()->summonPetStoreIds; }
void PetTraits::load(ModelViewer& viewer, const Ref<PetSchema>& pet) { viewer.LoadPet(pet); }
// Returns the manager's own event, so that callers can subscribe to it.
Event<>& PetTraits::expiry(PeriodItemManager& periods) { return periods.processEndPeriod_Pet; }

List<Ref<VehicleSchema>>& VehicleTraits::ownedBy(TeamInfo& team) { return team.vehicleList; }
Ref<VehicleSchema> VehicleTraits::find(const TeamInfo& team, uint64_t id) { return team.findVehicle(id); }
Ref<VehicleSchema> VehicleTraits::equippedOrFirst(const TeamInfo& team) { return team.getSelectedVehicleOrDefault(); }
uint64_t& VehicleTraits::equippedId(TeamInfo& team) { return team.team->selectedVehicleId; }
void VehicleTraits::setLocked(VehicleSchema& vehicle, bool isLocked) { TeamInfo::lockVehicle(vehicle, isLocked); }
void VehicleTraits::update(TeamInfo& team, const VehicleSchema& vehicle) { team.setVehicle(vehicle); }
void VehicleTraits::remove(TeamInfo& team, uint64_t id) { team.removeVehicle(id); }
// Vehicles don't go on searches, so the refusal for searching ones in the sell panel never applies
// to them.
bool VehicleTraits::isSearching(const VehicleSchema&) { return false; }
Ref<const CombineInfo> VehicleTraits::combineInfo(GradeType grade) {
  return Data::table<GameParameters>()->GetVehicleCombineInfo(grade);
}
Text VehicleTraits::nameOf(const Text& type) { return VehicleDescTool::buildName(type); }
int VehicleTraits::maxCount() { return Data::table<GameParameters>()->MaxVehicleCount; }
List<Text> VehicleTraits::summonStoreIds() { return Data::table<VehicleUpgradeTable>()->summonVehicleStoreIds; }
void VehicleTraits::load(ModelViewer& viewer, const Ref<VehicleSchema>& vehicle) { viewer.LoadVehicle(vehicle); }
// Separate from the event for pets, so a vehicle screen isn't woken when a pet expires.
Event<>& VehicleTraits::expiry(PeriodItemManager& periods) { return periods.processEndPeriod_Vehicle; }

}  // namespace Kelvo
