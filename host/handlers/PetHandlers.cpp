#include <map>

#include "host/Characters.h"
#include "host/Field.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/PetUpgradeTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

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

// --- what goes with the hero

static Ref<ChangePet::Result> changePet(Visitor& visitor, const ChangePet& request) {
  auto pet = visitor.team->findPet(request.petId);
  if (request.petId && (!pet || pet->isSearching())) throw Refusal("UnknownError");
  visitor.team->team->selectedPetId = request.petId;
  if (visitor.field) {
    visitor.field->recallPet(visitor.hero().getUid());
    visitor.field->renewHero(visitor.team->Id());
  }
  auto reply = make<ChangePet::Result>();
  reply->petId = request.petId;
  return reply;
}

static Ref<ChangeVehicle::Result> changeVehicle(Visitor& visitor, const ChangeVehicle& request) {
  if (request.vehicleId && !visitor.team->findVehicle(request.vehicleId)) throw Refusal("UnknownError");
  visitor.team->team->selectedVehicleId = request.vehicleId;
  if (visitor.field) visitor.field->renewHero(visitor.team->Id());
  auto reply = make<ChangeVehicle::Result>();
  reply->vehicleId = request.vehicleId;
  return reply;
}

// --- how they are kept

static Ref<PetSchema> petOf(Visitor& visitor, uint64_t id) {
  auto pet = visitor.team->findPet(id);
  if (!pet) throw Refusal("UnknownError");
  return pet;
}

static Ref<LockPet::Result> lockPet(Visitor& visitor, const LockPet& request) {
  TeamInfo::lockPet(*petOf(visitor, request.id), request.islocked);
  auto reply = make<LockPet::Result>();
  reply->islocked = request.islocked;
  return reply;
}

static Ref<LockVehicle::Result> lockVehicle(Visitor& visitor, const LockVehicle& request) {
  auto vehicle = visitor.team->findVehicle(request.id);
  if (!vehicle) throw Refusal("UnknownError");
  TeamInfo::lockVehicle(*vehicle, request.islocked);
  auto reply = make<LockVehicle::Result>();
  reply->islocked = request.islocked;
  return reply;
}

static Ref<ChangePetName::Result> changePetName(Visitor& visitor, const ChangePetName& request) {
  auto pet = petOf(visitor, request.petId);
  auto& bag = *visitor.team->inventory;
  if (request.nameToChange.isEmpty() || bag.countMaterial(ItemType::Pet_Rename) < 1)
    throw Refusal("insufficientmaterial");
  pet->customName = request.nameToChange;
  bag.payMaterial(ItemType::Pet_Rename, 1);
  return make<ChangePetName::Result>();
}

// --- searches

static Ref<SendSearchPet::Result> sendSearchPet(Visitor& visitor, const SendSearchPet& request) {
  constexpr uint32_t duration = 20;  // seconds
  for (auto id : request.petIds)
    if (petOf(visitor, id)->isSearching() || id == visitor.team->team->selectedPetId) throw Refusal("UnknownError");
  auto reply = make<SendSearchPet::Result>();
  reply->searchEndTimes = empty;
  for (auto id : request.petIds) {
    auto end = make<SearchEndTime>();
    end->petId = id;
    end->searchEndTime = TimeUtil::GetCurrentUSec() + duration;
    petOf(visitor, id)->searchEndTime = end->searchEndTime;
    reply->searchEndTimes.add(end);
  }
  return reply;
}

// From every third search of a character a pet comes back with nothing.
static Ref<RecvSearchPet::Result> recvSearchPet(Visitor& visitor, const RecvSearchPet& request) {
  static std::map<uint64_t, int> searches;
  auto pet = petOf(visitor, request.petId);
  if (!pet->isSearchingFinished()) throw Refusal("UnknownError");
  pet->stopSearching();
  auto reply = make<RecvSearchPet::Result>();
  if (++searches[visitor.team->Id()] % 3 == 0) return reply;
  auto row = Data::row<RewardTable>(Data::table<PetUpgradeTable>()->getSearchReward(int(pet->data()->grade)));
  reply->reward =
      row ? Reward::createRewardInfo(Reward::randomStatic(), *visitor.team, -1, Reward::BonusInfo::Null, row) : nullptr;
  if (reply->reward) takeReward(*visitor.team, reply->reward);
  return reply;
}

Handlers petHandlers() {
  return handlers<rideVehicle, recallPet, changePet, changeVehicle, lockPet, lockVehicle, changePetName, sendSearchPet,
                  recvSearchPet>();
}

}  // namespace host
