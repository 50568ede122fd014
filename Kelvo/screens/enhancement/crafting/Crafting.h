#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace KelvoBattleLib {
struct CraftData;
}

// The rules of the workshop. The character may be none.
namespace Kelvo::Crafting {

using Recipe = Ptr<const CraftData>;

// Filter by class. The first entry stands for all classes, the others for those of the heroes.
class ClassFilter {
 public:
  int size() const { return checked_.size(); }
  bool isChecked(int idx) const { return checked_.get(idx); }
  static BaseAbilityClassType classAt(int idx);  // from 1 on

  void InitFilter();  // all of them
  void press(int idx);
  void SelectType(BaseAbilityClassType classType);  // that one alone
  bool GetClassTypeIsActive(BaseAbilityClassType classType) const {
    return isChecked(GetClassTypeGridIndex(classType));
  }

 private:
  int GetClassTypeGridIndex(BaseAbilityClassType classType) const;  // 0 for a class without a hero
  List<bool> checked_ = empty;
};

bool isOpen(const CraftData& recipe);  // those of events are at times
bool IsAvailable(const Ref<TeamInfo>& team, const CraftData& recipe);
List<Recipe> getRecipes(const Ref<TeamInfo>& team, JobType job, const Text& category, const ClassFilter& classes,
                        bool descending);

int GetJobLevel(const Ref<TeamInfo>& team, JobType job);
bool IsJobMaxLevel(const Ref<TeamInfo>& team, JobType job);
float getJobFill(const Ref<TeamInfo>& team, JobType job);  // of its bar, which is full at the highest level
float getFill(float levels);                               // passes the top once for each level

// How often the bag has what it takes.
int CalcCraftableCount(const Ref<TeamInfo>& team, Recipe recipe, int mostEquipment = 20);
bool CheckJobLevel(const Ref<TeamInfo>& team, Recipe recipe);

// The first reason against it.
ENUM(Refusal, None, NotAvailable, NeedLevel, NeedMaterials, NeedGold, NeedSpace);
Refusal getRefusal(const Ref<TeamInfo>& team, const CraftData& recipe, int count);

}  // namespace Kelvo::Crafting
