#pragma once
#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace KelvoBattleLib {

struct PetSchema;
struct VehicleSchema;

// How a pet or vehicle grows by what it eats: equipment, and materials for that. Some are worth a share of what the
// level takes, so what it has eaten before counts.
class Growth {
 public:
  using Food = List<Ref<IBelongItem>>;
  explicit Growth(const PetSchema& pet);
  explicit Growth(const VehicleSchema& vehicle);

  int exp() const { return exp_; }  // that it has now
  GradeType grade() const { return grade_; }
  int levelAt(int64_t exp) const;
  bool isFull(int64_t exp) const;  // it has come to the last level

  int gain(const Food& meal) const;  // of a whole meal; each part is cut to a whole number
  // Picks from what is offered until that is enough for the last level, which it answers. `gained` is what was picked
  // before; it isn't cut, nor does it count how strong an item is.
  bool pick(const Food& offered, Food& picked, double& gained) const;

 private:
  float worth(const ItemData& food, int64_t exp) const;
  const Text curve_;  // in the LevelTable
  const GradeType grade_;
  const int exp_;
};

// Food for pets and vehicles: whether it can be eaten at all.
bool isFood(const ItemSchema& item);  // of the bag, and not locked
bool isFood(const MaterialSchema& stack);

}  // namespace KelvoBattleLib
