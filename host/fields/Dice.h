#pragma once
#include <set>
#include <vector>

#include "host/Base.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace host {

class Field;

// The rare loot of a dungeon. Everybody there may roll once, and the best roll gets it, the first one among equals.
class Dice {
 public:
  explicit Dice(Field& field) : field_(field) {}
  void offer(const Ref<RewardInfo>& loot);
  void greet(uint64_t teamId);  // who comes, or comes back, may still roll
  void roll(uint64_t teamId, uint64_t diceId);
  void advance();
  bool areOpen() const { return !open_.empty(); }

 private:
  struct Die {
    uint64_t id = 0;
    Ref<RewardInfo> loot;
    Ref<NetMsgResult> news;  // of its start
    int64_t endsAt = 0;      // in game ticks
    std::set<uint64_t> rolled;
    uint64_t leader = 0;
    int best = 0;
  };
  void give(Die& die);

  Field& field_;
  std::vector<Die> open_;
};

}  // namespace host
