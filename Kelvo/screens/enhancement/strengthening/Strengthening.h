#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Chances, prices and results of strengthening. ItemStrengthenTable has the numbers.
namespace Kelvo::Strengthening {

int GetSortIndex(ItemType stone);               // its place among the stones on offer
List<ItemType> getStones(StrengthenType type);  // None for all of them

// --- one item, one level

struct Attempt {
  bool possible = false;  // it is in the bag and can get stronger
  int level = 0, target = 0;
  float success = 0, destroy = 0;  // chances, from 0 to 1
  int cost = 0;                    // gold; below 0 where it isn't offered
};
Attempt getAttempt(const TeamInfo& team, const ItemSchema& item, ItemType stone, ItemType guard, float hotTimeRate);

// A chance as players read it, "1.2%". Shares of a percent show all their digits, others so many places.
std::string GetPercentString(float rate, int places);
std::string GetPercentString(float rate);  // the smaller it is, the more places

// Takes over what the server has done. First what became of the things, then what they cost: a bag that lacks a stone
// refuses the rest.
void take(const StrengthenItem& request, const StrengthenItem::Result& reply);
void take(const StrengthenItemMulti& request, const StrengthenItemMulti::Result& reply);

// --- many items, up to a level

struct Total {
  int steps = 0;     // as many stones are needed, if all succeed
  int64_t gold = 0;  // each step has the price of the last one
};
Total getTotal(const List<Ref<ItemSchema>>& items, int targetStrengthen);

// The way there. In each round the lowest go up by one; those that break are out.
class Rounds {
 public:
  struct Elem {
    Ref<ItemSchema> item;
    StrengthenItem::EResult result = StrengthenItem::EResult::Failed;  // of the last round in which it was
    double since = 0;                                                  // by the game's clock
    bool isDestroyed() const { return result == StrengthenItem::EResult::Destroyed; }
  };
  explicit Rounds(const List<Ref<ItemSchema>>& items = empty);

  const List<Elem>& elems() const { return elems_; }
  int GetCurTargetStrengthen() const;  // of the next round; more than any when nothing is left
  List<uint64_t> GetIds(int targetStrengthen) const;
  bool HasRemainItem() const;
  void update(const StrengthenItemMulti::Result& reply);

 private:
  List<Elem> elems_ = empty;
};

}  // namespace Kelvo::Strengthening
