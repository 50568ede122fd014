/*
 * Remembers which table row, grade and level the ability labels stand for, and hides the labels.
 * The setters differ only in where they take these values from, and all end in DoSet.
 */
#include "Kelvo/screens/pets/PetAbilityWidget.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(PetAbilityWidget, PetAbilityWidget::Ability)

void PetAbilityWidget::SetPet(const Text& type, int level) {
  // A type without a row leaves the previous state untouched.
  if (auto row = Data::GetPetData(type)) DoSet(row, row->grade, level, false);
}
void PetAbilityWidget::SetPet(const PetSchema& pet) { SetPet(pet.type, pet.GetLevel()); }
// The level of the pet is passed as the grade, and the level is fixed at 1: level 3 becomes
// GradeType(3).
void PetAbilityWidget::SetRune(const PetSchema& pet) { DoSet(pet.data(), GradeType(pet.GetLevel()), 1, false); }

void PetAbilityWidget::DoSet(Ptr<const PetData> row, GradeType newGrade, int newLevel, bool debug) {
  data = row;
  grade = newGrade;
  level = newLevel;
  for (auto& ability : abilities) {
    // Entries of the list may be null.
    if (!ability) continue;
    SceneHelper::setActive(ability->tmp_type, false);
    SceneHelper::setActive(ability->tmp_val, false);
  }
  if (debug && row) Logger::log(format("Item:{0} Grade:{1} Lv:{2}", row->id, grade, level));
}

}  // namespace Kelvo
