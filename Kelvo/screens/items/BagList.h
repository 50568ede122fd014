#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct Inventory;
}

namespace Kelvo {

// The entries on a tab of the bag: first those that the player has pinned (`isFixed`), then the best items, then the
// stacks.
class BagList {
 public:
  ENUM(Tab, All, Equip, Consumable, Etc);

  static bool filterItem(Tab tab, ItemType type);
  static int CalcCount(Tab tab, const Inventory& inventory);  // the number shown on the tab

  using Items = List<Ref<ItemSchema>>;
  using Stacks = List<Ref<MaterialSchema>>;
  // Sorts by value for a character of this level.
  static void sort(Items& items, int level, bool bestFirst = true);
  static Items itemsOf(Tab tab, const TeamInfo& team);
  static Stacks stacksOf(Tab tab, const TeamInfo& team);

  void set(const Items& items, const Stacks& stacks, bool fixedFirst = true);
  bool isEmpty() const { return entries_.isEmpty(); }
  int count() const { return entries_.size(); }
  int cellCount(int minCount) const;  // at least `minCount`, rounded up to full rows
  // Returns null for an empty cell. `reversed` doesn't affect pinned entries.
  Ref<IBelongItem> at(int cell, bool reversed) const;

 private:
  static constexpr int lineLength = 5;
  List<Ref<IBelongItem>> entries_ = empty;
  int fixedCount_ = 0;
};

}  // namespace Kelvo
