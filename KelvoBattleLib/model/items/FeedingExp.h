#pragma once
#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace KelvoBattleLib {

struct PetSchema;
struct VehicleSchema;

// Experience that a pet or vehicle gains from food, that is from equipment and special materials. Some food gives a
// ratio of the experience required for the current level, so its value depends on what was eaten before.
class FeedingExp {
 public:
  using Food = List<Ref<IBelongItem>>;
  explicit FeedingExp(const PetSchema& pet);
  explicit FeedingExp(const VehicleSchema& vehicle);

  int exp() const { return exp_; }  // current experience
  GradeType grade() const { return grade_; }
  int levelAt(int64_t exp) const;
  bool isFull(int64_t exp) const;  // whether exp suffices for the maximum level

  int expOfMeal(const Food& meal) const;  // experience from the whole meal; each item's is rounded down
  // Adds offered food to `picked` until it suffices for the maximum level, and returns whether it does. `gained` is the
  // experience from food picked so far. Unlike in expOfMeal(), it isn't rounded, and ignores how strong an item is.
  bool pick(const Food& offered, Food& picked, double& gained) const;

 private:
  float expOf(const ItemData& food, int64_t exp) const;
  const Text curve_;  // id in the LevelTable
  const GradeType grade_;
  const int exp_;
};

// Returns whether pets and vehicles can eat the item.
bool isFood(const ItemSchema& item);  // must not be equipped or locked
bool isFood(const MaterialSchema& stack);

}  // namespace KelvoBattleLib
