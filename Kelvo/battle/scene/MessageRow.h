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

// A handler for one class of message: on<T>([](BattleController& battle, T& message) { … })
template <class T, class Handler>
constexpr Row on(Handler) {
  return {T::Code,
          [](BattleController& battle, NetMsgResult& message) { Handler{}(battle, static_cast<T&>(message)); }};
}

// For a unit that the message names; nothing happens when this side hasn't got it:
// onUnit<T>([](Monster& unit, T& message, BattleController& battle) { … })
template <class T, class Handler>
constexpr Row onUnit(Handler) {
  return {T::Code, [](BattleController& battle, NetMsgResult& base) {
            auto& message = static_cast<T&>(base);
            if (auto* unit = battle.findMonster(message.monsterUid)) Handler{}(*unit, message, battle);
          }};
}

std::span<const Row> unitRows();    // units and what they do
std::span<const Row> noticeRows();  // what the character wins, and news of others

// The player's own character has changed.
void refreshHero();

}  // namespace Kelvo::BattleMessages
