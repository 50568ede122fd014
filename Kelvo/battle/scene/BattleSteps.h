#pragma once
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/net/MessageSteps.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace Kelvo {

// For a unit that the message names; nothing happens when this side hasn't got it:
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
Steps ofUnits();    // and what they do
Steps ofFriends();  // ties that begin and end
Steps ofNotices();  // what the character wins, and news of others

// The player's own character has changed.
void refreshHero();

}  // namespace BattleMessages

}  // namespace Kelvo
