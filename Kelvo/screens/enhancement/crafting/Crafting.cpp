/*
 * Holds the rules of crafting: which recipes are listed and in what order, how often one can be
 * made, and why it is refused. It keeps no state apart from the checked entries of a class filter,
 * and reads the tables and the team on each call. A listed recipe has passed the trade, the
 * category, the event check and the class filter. Refusals build on the level and material checks,
 * which can also be called alone.
 */
#include "Kelvo/screens/enhancement/crafting/Crafting.h"

#include <algorithm>
#include <cmath>

#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace Kelvo::Crafting {

// --- classes

static BaseAbilityClassType classOf(const RaceType& race) {
  auto row = Data::row<ChrTable>(race);
  return row ? row->classType : BaseAbilityClassType::None;
}

BaseAbilityClassType ClassFilter::classAt(int idx) { return classOf(Data::table<ChrTable>()->heroDatas[idx - 1]); }

// A class without a hero gives 0, the entry for all classes. It therefore counts as active only
// while that entry is checked.
int ClassFilter::GetClassTypeGridIndex(BaseAbilityClassType classType) const {
  return 1 + Data::table<ChrTable>()->heroDatas.indexIf([=](auto& race) { return classOf(race) == classType; });
}

void ClassFilter::InitFilter() { checked_ = List<bool>::filled(1 + Data::table<ChrTable>()->heroDatas.size(), true); }

// Pressing the first entry selects everything, even if it is already checked. Any other press
// flips one class and then recalculates the first entry, which is checked only if no class is
// missing.
void ClassFilter::press(int idx) {
  if (idx == 0) return InitFilter();
  checked_[idx] = !checked_[idx];
  checked_[0] = std::all_of(checked_.begin() + 1, checked_.end(), [](bool on) { return on; });
}

void ClassFilter::SelectType(BaseAbilityClassType classType) {
  // Keeps the size of the list, so InitFilter must have run before.
  checked_ = List<bool>::filled(size(), false);
  checked_.set(GetClassTypeGridIndex(classType), true);
}

// --- recipes

bool isOpen(const CraftData& recipe) {
  auto specials = SpecialInfoManager::Instance;
  // Without the manager, recipes of events count as closed.
  return recipe.job != JobType::Event || (specials && specials->isAbleSpecialCraft(recipe.id));
}

bool IsAvailable(const Ref<TeamInfo>& team, const CraftData& recipe) {
  return recipe.IsAvailable(Ptr<const TeamInfo>(team.get()));
}

static bool passes(const ClassFilter& classes, const CraftData& recipe) {
  auto product = Data::GetItemData(recipe.id);
  if (!product) return false;
  // The class filter applies only to equipment that names its wearers. Everything else stays in
  // the list whatever is checked.
  if (!product->isEquip() || product->equipInfos().isEmpty()) return true;
  return product->equipInfos().any([&](auto& look) {
    return look->races.isEmpty() ||
           look->races.any([&](auto& race) { return classes.GetClassTypeIsActive(classOf(race)); });
  });
}

template <class F>
static void sortBy(List<Recipe>& list, bool descending, F key) {
  // The sort must be stable, because getRecipes sorts by one key after another and relies on ties
  // keeping their earlier order.
  if (descending)
    std::ranges::stable_sort(list, std::greater(), key);
  else
    std::ranges::stable_sort(list, std::less(), key);
}

// The last sort has the highest priority.
List<Recipe> getRecipes(const Ref<TeamInfo>& team, JobType job, const Text& category, const ClassFilter& classes,
                        bool descending) {
  List<Recipe> list = empty;
  for (auto [id, row] : Data::table<CraftTable>()->GetAll())
    if (row->job == job && !row->disabled && row->category == category && isOpen(*row) && passes(classes, *row))
      list.add(row.get());
  if (list.isEmpty()) return list;
  // The first recipe decides for the whole list. Its product exists, because passes() has dropped
  // recipes without one.
  bool makesMaterials = Data::GetItemData(list[0]->id)->isMaterial();
  sortBy(list, descending, [](auto& recipe) { return Data::GetItemData(recipe->id)->reqLvMin; });
  sortBy(list, descending, [](auto& recipe) { return recipe->reqJobLevel; });
  if (!makesMaterials) return list;
  sortBy(list, descending, [](auto& recipe) { return int(recipe->id); });
  // The key is true for unavailable recipes, so they come last in ascending order and first in
  // descending order.
  sortBy(list, descending, [&](auto& recipe) { return !IsAvailable(team, *recipe); });
  return list;
}

// --- trades

int GetJobLevel(const Ref<TeamInfo>& team, JobType job) { return team ? team->team->GetJobLevel(job) : 1; }

bool IsJobMaxLevel(const Ref<TeamInfo>& team, JobType job) {
  return GetJobLevel(team, job) >= Data::table<LevelTable>()->GetMaxLevel("job");
}

float getJobFill(const Ref<TeamInfo>& team, JobType job) {
  if (IsJobMaxLevel(team, job)) return 1;
  return team ? team->team->GetJobExpRate(job) : 0;
}

// The value counts levels: 2.2 fills a fifth of the bar. Exactly 1 stays a full bar instead of an
// empty one, so that the maximum from getJobFill is shown as full.
float getFill(float levels) { return levels > 1 ? levels - std::floor(levels) : levels; }

// --- requirements

int CalcCraftableCount(const Ref<TeamInfo>& team, Recipe recipe, int maxEquipment) {
  if (!recipe || recipe->materials.isEmpty()) return 0;
  int64_t count = 10000;
  for (auto& material : recipe->materials) {
    // Without a bag one of each material is assumed, so only recipes that need no more than one of
    // each give 1 or more.
    int64_t owned = team && team->inventory ? team->inventory->countMaterial(material->type) : 1;
    // The scarcest material decides: 7 ore at 3 each are enough for 2. A count of 0 is skipped,
    // which also avoids a division by zero.
    if (material->count > 0) count = std::min(count, owned / material->count);
  }
  auto product = Data::GetItemData(recipe->id);
  return int(product && product->isEquip() ? std::min<int64_t>(count, maxEquipment) : count);
}

bool CheckJobLevel(const Ref<TeamInfo>& team, Recipe recipe) {
  return recipe && !recipe->materials.isEmpty() && GetJobLevel(team, recipe->job) >= recipe->reqJobLevel;
}

Refusal getRefusal(const Ref<TeamInfo>& team, const CraftData& recipe, int count) {
  auto product = Data::GetItemData(recipe.id);
  // The order of the checks decides which reason the player sees. This one comes first also
  // because the lines below use the team and the product.
  if (!team || !product || !IsAvailable(team, recipe)) return Refusal::NotAvailable;
  if (recipe.job != JobType::Event && !CheckJobLevel(team, &recipe)) return Refusal::NeedLevel;
  // Asks only whether one can be made. The caller has to keep the count within CalcCraftableCount.
  if (CalcCraftableCount(team, &recipe) <= 0) return Refusal::NeedMaterials;
  // The product is calculated in 64 bits, so a high price times a large count doesn't overflow.
  if (!team->hasPoint(recipe.priceType, int64_t(recipe.price) * count)) return Refusal::NeedGold;
  // Stackable products share a stack, so room for one is enough. Equipment needs room for each
  // piece.
  return team->hasEmptyInventory(*product, product->isStackable() ? 1 : count) ? Refusal::None : Refusal::NeedSpace;
}

}  // namespace Kelvo::Crafting
