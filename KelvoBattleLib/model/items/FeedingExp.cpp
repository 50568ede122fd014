/*
 * Computes how much experience a pet or vehicle gets from food. The constructors copy the
 * experience and grade, so later changes to the pet or vehicle aren't noticed. Both expOfMeal()
 * and pick() go through the food in order and value each portion at the level reached by then,
 * which is why the order of the food can change the result.
 */
#include "KelvoBattleLib/model/items/FeedingExp.h"

#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace KelvoBattleLib {

static GradeType gradeOf(auto row) { return row ? row->grade : GradeType::None; }

FeedingExp::FeedingExp(const PetSchema& pet) : curve_("pet"), grade_(gradeOf(pet.data())), exp_(pet.exp) {}
FeedingExp::FeedingExp(const VehicleSchema& vehicle)
    : curve_("vehicle"), grade_(gradeOf(vehicle.data())), exp_(vehicle.exp) {}

int FeedingExp::levelAt(int64_t exp) const { return Data::table<LevelTable>()->GetLevel(curve_, exp, grade_); }
bool FeedingExp::isFull(int64_t exp) const { return levelAt(exp) == Data::table<LevelTable>()->GetMaxLevel(curve_); }

// For example, food worth half of a level gives 100 where the level requires 200.
float FeedingExp::expOf(const ItemData& food, int64_t exp) const {
  return food.exp->calc(float(Data::table<LevelTable>()->GetReqExp(curve_, levelAt(exp), grade_)));
}

int FeedingExp::expOfMeal(const Food& meal) const {
  int gained = 0;
  for (auto& food : meal) {
    auto row = food->data();
    if (!row) continue;
    auto stack = food.as<MaterialSchema>();
    // Units of a stack are eaten one by one, since each may lift the level and so change the value
    // of the next.
    for (int left = stack ? stack->num : 1; left > 0; --left) {
      float value = expOf(*row, int64_t(exp_) + gained);
      // Strengthening raises only fixed amounts of single items, not ratios or stacks.
      if (!stack && row->exp->type == Amount::Type::POINT)
        value *= Data::table<ItemStrengthenTable>()->GetStrengthenExpRate(*food.as<ItemSchema>());
      gained = toInt(int64_t(gained) + toInt(value));
    }
  }
  return gained;
}

bool FeedingExp::pick(const Food& offered, Food& picked, double& gained) const {
  auto reached = [&] { return toLong(gained + exp_); };
  for (auto& food : offered) {
    auto row = food->data();
    if (!row) continue;
    // Tested before each portion, so nothing is picked beyond the maximum level. If that takes
    // 600, a pet with 500 needs two swords of 50.9 and leaves the third.
    if (isFull(reached())) return true;
    gained += double(expOf(*row, reached()));
    picked.add(food);
  }
  // The last portion may have just sufficed, or nothing was offered.
  return isFull(reached());
}

bool isFood(const ItemSchema& item) {
  auto row = item.data();
  return row && !row->disabled && (row->kindType == ItemKindType::Equip || row->kindType == ItemKindType::Accessory) &&
         !item.equiped() && !item.GetFlag(ItemFlag::Locked);
}

bool isFood(const MaterialSchema& stack) {
  auto row = stack.data();
  return row && !row->disabled && row->kindType == ItemKindType::ExpPet;
}

}  // namespace KelvoBattleLib
