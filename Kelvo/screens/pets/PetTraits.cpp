#include "Kelvo/screens/pets/PetTraits.h"

#include "Kelvo/core/contents/PeriodItemManager.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/PetUpgradeTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace Kelvo {

List<Ref<PetSchema>>& PetTraits::ownedBy(TeamInfo& team) { return team.petList; }
Ref<PetSchema> PetTraits::find(const TeamInfo& team, uint64_t id) { return team.findPet(id); }
Ref<PetSchema> PetTraits::equippedOrFirst(const TeamInfo& team) { return team.getSelectedPetOrDefault(); }
uint64_t& PetTraits::equippedId(TeamInfo& team) { return team.team->selectedPetId; }
void PetTraits::setLocked(PetSchema& pet, bool isLocked) { TeamInfo::lockPet(pet, isLocked); }
int PetTraits::most() { return Data::table<GameParameters>()->MaxPetCount; }
List<Text> PetTraits::summons() { return Data::table<PetUpgradeTable>()->summonPetStoreIds; }
void PetTraits::load(ModelViewer& viewer, const Ref<PetSchema>& pet) { viewer.LoadPet(pet); }
Event<>& PetTraits::expiry(PeriodItemManager& periods) { return periods.processEndPeriod_Pet; }

List<Ref<VehicleSchema>>& VehicleTraits::ownedBy(TeamInfo& team) { return team.vehicleList; }
Ref<VehicleSchema> VehicleTraits::find(const TeamInfo& team, uint64_t id) { return team.findVehicle(id); }
Ref<VehicleSchema> VehicleTraits::equippedOrFirst(const TeamInfo& team) { return team.getSelectedVehicleOrDefault(); }
uint64_t& VehicleTraits::equippedId(TeamInfo& team) { return team.team->selectedVehicleId; }
void VehicleTraits::setLocked(VehicleSchema& vehicle, bool isLocked) { TeamInfo::lockVehicle(vehicle, isLocked); }
int VehicleTraits::most() { return Data::table<GameParameters>()->MaxVehicleCount; }
List<Text> VehicleTraits::summons() { return Data::table<VehicleUpgradeTable>()->summonVehicleStoreIds; }
void VehicleTraits::load(ModelViewer& viewer, const Ref<VehicleSchema>& vehicle) { viewer.LoadVehicle(vehicle); }
Event<>& VehicleTraits::expiry(PeriodItemManager& periods) { return periods.processEndPeriod_Vehicle; }

}  // namespace Kelvo
