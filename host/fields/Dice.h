#pragma once
#include <vector>

#include "host/Base.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace host {

class Field;

// The rare loot of a dungeon. Each player may roll once, and the highest roll of those who are still there wins. If
// several are equal, the first one wins.
class Dice {
 public:
  explicit Dice(Field& field) : field_(field) {}
  void offer(const Ref<RewardInfo>& loot);
  void sendOpenRolls(uint64_t teamId);  // sends the open rolls to a player who enters or returns
  void roll(uint64_t teamId, uint64_t diceId);
  void advance();
  bool areOpen() const { return !open_.empty(); }

 private:
  struct Die {
    uint64_t id = 0;
    Ref<RewardInfo> loot;
    Ref<NetMsgResult> news;  // the message that started the roll
    int64_t endsAt = 0;      // in game ticks
    struct Roll {
      uint64_t teamId;
      int value;
    };
    std::vector<Roll> rolls;

    bool hasRolled(uint64_t teamId) const;
  };
  void give(Die& die);

  Field& field_;
  std::vector<Die> open_;
};

}  // namespace host
