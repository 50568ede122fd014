/*
 * Checks that each expiry message removes just the one kind of possession it names.
 */
#include "Kelvo/core/contents/PeriodItemManager.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamChecks.h"

namespace Kelvo {
namespace {

using Kind = PeriodItemManager::EndPeriodCheckType;

TEST_F(KelvoTest, ExpiredPetsVehiclesAndItemsAreRemoved) {
  WithCharacter team;
  auto& character = *team.character;
  character.petList = {make<PetSchema>()};
  character.vehicleList = {make<VehicleSchema>()};
  // All share the id 5, so only expireType can decide which one goes.
  character.petList[0]->Id = character.vehicleList[0]->Id = 5;
  character.inventory->items = {WithCharacter::item(5, ItemType(3))};
  // OnMsg ignores messages while the session has no character.
  Session::init();
  Session::instance->setTeamInfo(team.character, nullptr, nullptr, empty, empty);
  // Packs the three counts into one number: 111 at first, 11 without the pet, 1 without the
  // vehicle, 0 at the end.
  auto left = [&] {
    return character.petList.size() * 100 + character.vehicleList.size() * 10 + character.inventory->items.size();
  };
  auto& module = this->module<PeriodItemManager>();
  for (auto [kind, others] : {std::pair(Kind::Pet, 11), {Kind::Vehicle, 1}, {Kind::Inventory, 0}}) {
    auto push = make<PeriodExpireInfoNotify>();
    push->expireType = int(kind);
    push->expiredId = 5;
    module.OnMsg(push);
    EXPECT_EQ(left(), others);
  }
}

}  // namespace
}  // namespace Kelvo
