#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Chances, prices and results of strengthening. The numbers are in ItemStrengthenTable.
namespace Kelvo::Strengthening {

int GetSortIndex(ItemType stone);               // position among the offered stones
List<ItemType> getStones(StrengthenType type);  // None returns all stones

// --- one item, one level

struct Attempt {
  bool possible = false;  // the item is in the bag, and below the maximum level
  int level = 0, target = 0;
  float success = 0, destroy = 0;  // chances, from 0 to 1
  int cost = 0;                    // in gold; negative if the level isn't offered
};
Attempt getAttempt(const TeamInfo& team, const ItemSchema& item, ItemType stone, ItemType guard, float hotTimeRate);

// Formats a chance for players, as in "1.2%". Chances below 1% show all their digits, others `places` decimal places.
std::string GetPercentString(float rate, int places);
std::string GetPercentString(float rate);  // more decimal places for smaller chances

// These apply the server's reply: first the items, then the costs, since paying throws an error if the bag lacks a
// stone.
void applyReply(const StrengthenItem& request, const StrengthenItem::Result& reply);
void applyReply(const StrengthenItemMulti& request, const StrengthenItemMulti::Result& reply);

// --- many items, up to a level

struct Total {
  int steps = 0;     // number of stones needed if all attempts succeed
  int64_t gold = 0;  // each step priced like the last one, which leaves a reserve for failed attempts
};
Total getTotal(const List<Ref<ItemSchema>>& items, int targetStrengthen);

// Strengthens many items in rounds. Each round raises the items of the lowest level by one; broken items drop out.
class Rounds {
 public:
  struct Elem {
    Ref<ItemSchema> item;
    StrengthenItem::EResult result = StrengthenItem::EResult::Failed;  // result of the item's last round
    double lastRoundTime = 0;  // time of that round, in seconds since the program started
    bool isDestroyed() const { return result == StrengthenItem::EResult::Destroyed; }
  };
  explicit Rounds(const List<Ref<ItemSchema>>& items = empty);

  const List<Elem>& elems() const { return elems_; }
  int GetCurTargetStrengthen() const;  // level of the next round; above the maximum if no items are left
  List<uint64_t> GetIds(int targetStrengthen) const;
  bool HasRemainItem() const;
  void update(const StrengthenItemMulti::Result& reply);

 private:
  List<Elem> elems_ = empty;
};

}  // namespace Kelvo::Strengthening
