/*
 * Keeps the list of open dice rolls and updates it from server messages. OnMsg adds a dice at its
 * start, records rolls and removes the dice with its result; each of these steps raises
 * diceListChanged_ with the whole list. SendRollReq changes nothing locally, since the player's
 * own roll arrives through OnMsg like those of others.
 */
#include "Kelvo/screens/tower/DiceManager.h"

#include "engine/scene/Scene.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"

namespace Kelvo {

void DiceManager::init() {
  // A repeated init replaces the manager, and with it the list and its listeners.
  if (instance) destroy(instance->node());
  instance = create("DiceManager").add<DiceManager>();
  keepAcrossScenes(instance->node());
}

void DiceManager::OnLogIn() {
  if (auto client = GameClient::Instance()) client->addReceiveFilter(*this);
}

Subscription DiceManager::Subscribe(std::function<void(const Dices&)> listener) {
  // Must come before the move, which leaves the listener without a usable function.
  listener(dices_);
  return diceListChanged_.listen(std::move(listener));
}

void DiceManager::Clear() {
  dices_.clear();
  diceListChanged_.raise(dices_);
}

void DiceManager::SendRollReq(uint64_t diceId) {
  auto request = make<DiceRollReq>();
  request->diceId = diceId;
  NetMsgExtension::Request(request);
}

void DiceManager::OnMsg(const Ref<NetMsgResult>& message) {
  if (auto start = message.as<DiceStartNotify>()) {
    auto dice = dices_.add(make<Dice>());
    dice->id = start->diceId;
    dice->reward = start->reward;
    dice->endTime = start->endTime;
    diceListChanged_.raise(dices_);
  }
  if (auto roll = message.as<DiceRollReq::Result>()) onRolled(roll->diceId, roll->teamName, roll->diceVal);
  if (auto result = message.as<DiceResultNotify>()) onResult(*result);
}

void DiceManager::onRolled(uint64_t diceId, const Text& teamName, int value) {
  auto dice = dices_.getIf([=](auto& one) { return one->id == diceId; });
  // Rolls for an unknown dice are dropped, for example after its result has removed it.
  if (!dice) return;
  if (teamName == Session::teamName()) dice->myDice = value;
  // Strictly less, so a tie keeps the earlier leader: after 87 by one team, 87 by another changes
  // nothing.
  if (dice->highestDice < value) {
    dice->highestDice = value;
    dice->highestName = teamName;
  }
  diceListChanged_.raise(dices_);
}

void DiceManager::onResult(const DiceResultNotify& result) {
  dices_.removeIf([&](auto& one) { return one->id == result.diceId; });
  diceListChanged_.raise(dices_);
  // The reward comes from the message, as the dice has already left the list.
  if (result.teamId == Session::teamId()) Session::applyReward(result.reward);
}

}  // namespace Kelvo
