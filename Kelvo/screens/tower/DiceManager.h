#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace KelvoBattleLib {
struct DiceResultNotify;
}

namespace Kelvo {

// Loot for which players roll.
struct Dice : Object {
  uint64_t id = 0;
  Ref<RewardInfo> reward;
  int myDice = 0;         // the player's own roll; 0 before it
  Text highestName = "";  // who was the first to roll the best
  int highestDice = 0;
  uint32_t endTime = 0;  // Unix seconds
};

// Dice for rewards. The server rolls, and says who has won.
class DiceManager : public Component, public IReceiveFilter {
 public:
  static inline Live<DiceManager> instance;
  static void init();
  void OnLogIn();  // each sign-in may bring another client

  using Dices = List<Ref<Dice>>;
  // The listener hears of them at once, and then of each change for as long as the token lives.
  [[nodiscard]] Subscription Subscribe(std::function<void(const Dices& dices)> listener);
  void SendRollReq(uint64_t diceId);  // each player has one
  void Clear();

  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  void onRolled(uint64_t diceId, const Text& teamName, int value);
  void onResult(const DiceResultNotify& result);

  Dices dices_ = empty;
  Event<const Dices&> diceListChanged_;
};

}  // namespace Kelvo
