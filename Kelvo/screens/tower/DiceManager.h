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
  int myDice = 0;         // the player's own roll; 0 if there is none yet
  Text highestName = "";  // the first player with the highest roll
  int highestDice = 0;
  uint32_t endTime = 0;  // Unix seconds
};

// Dice rolls for rewards. The server rolls, and determines the winner.
class DiceManager : public Component, public IReceiveFilter {
 public:
  static inline Live<DiceManager> instance;
  static void init();
  void OnLogIn();  // called at each sign-in, since it may create a new client

  using Dices = List<Ref<Dice>>;
  // Calls the listener immediately, and then after each change as long as the Subscription exists.
  [[nodiscard]] Subscription Subscribe(std::function<void(const Dices& dices)> listener);
  void SendRollReq(uint64_t diceId);  // each player can roll once
  void Clear();

  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  void onRolled(uint64_t diceId, const Text& teamName, int value);
  void onResult(const DiceResultNotify& result);

  Dices dices_ = empty;
  Event<const Dices&> diceListChanged_;
};

}  // namespace Kelvo
