#pragma once
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/net/MessageSteps.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace Kelvo {

// Handles a message about one unit, and ignores it if the client doesn't have that unit:
//   void onRide(Monster& unit, RideVehicle::Result& message, BattleController& battle)
template <class T, void (*function)(Monster&, T&, BattleController&)>
struct detail::Step<function> {
  using Owner = BattleController;
  static void run(BattleController& battle, NetMsgResult& base) {
    auto& message = static_cast<T&>(base);
    if (auto* unit = battle.findMonster(message.monsterUid)) function(*unit, message, battle);
  }
  static constexpr MessageStep<Owner> step = {T::Code, run};
};

namespace BattleMessages {

using Steps = std::span<const MessageStep<BattleController>>;
Steps ofUnits();    // units and their actions
Steps ofFriends();  // friends that are added or removed
Steps ofNotices();  // rewards, and news about other players

// Updates the screen after the player's own character has changed.
void refreshHero();

}  // namespace BattleMessages

}  // namespace Kelvo
