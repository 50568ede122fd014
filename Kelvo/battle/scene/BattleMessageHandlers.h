#pragma once
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/net/MessageHandlers.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace Kelvo {

// Handles a message about one unit, and ignores it if the client doesn't have that unit:
//   void onRide(Monster& unit, RideVehicle::Result& message, BattleController& battle)
template <class T, void (*function)(Monster&, T&, BattleController&)>
struct detail::HandlerOf<function> {
  using Owner = BattleController;
  static void run(BattleController& battle, NetMsgResult& base) {
    auto& message = static_cast<T&>(base);
    if (auto* unit = battle.findMonster(message.monsterUid)) function(*unit, message, battle);
  }
  static constexpr MessageHandler<Owner> handler = {T::Code, run};
};

namespace BattleMessages {

using MessageHandlers = std::span<const MessageHandler<BattleController>>;
MessageHandlers unitHandlers();    // units and their actions
MessageHandlers noticeHandlers();  // rewards, and news about other players

// Updates the screen after the player's own character has changed.
void refreshHero();

}  // namespace BattleMessages

}  // namespace Kelvo
