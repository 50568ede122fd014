#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct Inventory;
}

namespace Kelvo {

// Content of the bag under one of its tabs: what the player has fixed, then the best items, then the stacks.
class BagList {
 public:
  ENUM(Tab, All, Equip, Consumable, Etc);

  static bool filterItem(Tab tab, ItemType type);
  static int CalcCount(Tab tab, const Inventory& inventory);  // the number beside its name

  using Items = List<Ref<ItemSchema>>;
  using Stacks = List<Ref<MaterialSchema>>;
  static void sort(Items& items, int level);  // the best for a character of that level in front
  static Items itemsOf(Tab tab, const TeamInfo& team);
  static Stacks stacksOf(Tab tab, const TeamInfo& team);

  void set(const Items& items, const Stacks& stacks, bool fixedFirst = true);
  bool isEmpty() const { return entries_.isEmpty(); }
  int count() const { return entries_.size(); }
  int cellCount(int least) const;                      // whole lines
  Ref<IBelongItem> at(int cell, bool reversed) const;  // none for an empty cell. What is fixed stays where it is

 private:
  static constexpr int lineLength = 5;
  List<Ref<IBelongItem>> entries_ = empty;
  int fixedCount_ = 0;
};

}  // namespace Kelvo
