#pragma once
#include <span>

#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/Message.h"

namespace Kelvo::BattleMessages {

struct Row {
  int code;
  void (*handle)(BattleController& battle, NetMsgResult& message);
};

namespace detail {
template <auto function>
struct Handling;
template <class T, void (*function)(BattleController&, T&)>
struct Handling<function> {
  using Message = T;
  static void handle(BattleController& battle, NetMsgResult& message) { function(battle, static_cast<T&>(message)); }
};
template <class T, void (*function)(Monster&, T&, BattleController&)>
struct Handling<function> {
  using Message = T;
  static void handle(BattleController& battle, NetMsgResult& base) {
    auto& message = static_cast<T&>(base);
    if (auto* unit = battle.findMonster(message.monsterUid)) function(*unit, message, battle);
  }
};
}  // namespace detail

// A topic's table. What a function takes says which message it is for:
//   void onReward(BattleController& battle, RewardNotify& message)
//   void onRide(Monster& unit, RideVehicle::Result& message, BattleController& battle)
// The second kind is for a unit that the message names; nothing happens when this side hasn't got it.
template <auto... functions>
std::span<const Row> rows() {
  static constexpr Row all[] = {{detail::Handling<functions>::Message::Code, &detail::Handling<functions>::handle}...};
  return all;
}

std::span<const Row> unitRows();    // units and what they do
std::span<const Row> friendRows();  // ties that begin and end
std::span<const Row> noticeRows();  // what the character wins, and news of others

// The player's own character has changed.
void refreshHero();

}  // namespace Kelvo::BattleMessages
