#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace KelvoBattleLib {
struct CraftData;
}

// Crafting rules. `team` may be null.
namespace Kelvo::Crafting {

using Recipe = Ptr<const CraftData>;

// Filter by class. The first entry stands for all classes, each other one for the class of a hero.
class ClassFilter {
 public:
  int size() const { return checked_.size(); }
  bool isChecked(int idx) const { return checked_.get(idx); }
  static BaseAbilityClassType classAt(int idx);  // `idx` starts at 1

  void InitFilter();  // selects all classes
  void press(int idx);
  void SelectType(BaseAbilityClassType classType);  // selects only this class
  bool GetClassTypeIsActive(BaseAbilityClassType classType) const {
    return isChecked(GetClassTypeGridIndex(classType));
  }

 private:
  int GetClassTypeGridIndex(BaseAbilityClassType classType) const;  // 0 if no hero has this class
  List<bool> checked_ = empty;
};

bool isOpen(const CraftData& recipe);  // false for recipes of an event that isn't running
bool IsAvailable(const Ref<TeamInfo>& team, const CraftData& recipe);
List<Recipe> getRecipes(const Ref<TeamInfo>& team, JobType job, const Text& category, const ClassFilter& classes,
                        bool descending);

int GetJobLevel(const Ref<TeamInfo>& team, JobType job);
bool IsJobMaxLevel(const Ref<TeamInfo>& team, JobType job);
// Progress to the next level from 0 to 1; always 1 at the maximum level.
float getJobFill(const Ref<TeamInfo>& team, JobType job);
float getFill(float levels);  // fill of the progress bar, which starts over at each level

// How many times the recipe can be made from the materials in the bag. `maxEquipment` is the limit for equipment.
int CalcCraftableCount(const Ref<TeamInfo>& team, Recipe recipe, int maxEquipment = 20);
bool CheckJobLevel(const Ref<TeamInfo>& team, Recipe recipe);

// The first reason why a recipe can't be made.
ENUM(Refusal, None, NotAvailable, NeedLevel, NeedMaterials, NeedGold, NeedSpace);
Refusal getRefusal(const Ref<TeamInfo>& team, const CraftData& recipe, int count);

}  // namespace Kelvo::Crafting
