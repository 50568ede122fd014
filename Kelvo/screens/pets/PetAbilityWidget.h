#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// Labels for the abilities of a pet. Nothing fills them yet.
class PetAbilityWidget : public Component {
 public:
  struct Ability : Component {
    Live<Label> tmp_type, tmp_val;
    FIELDS(tmp_type, tmp_val)
  };
  List<Live<Ability>> abilities = empty;
  FIELDS(abilities)

  Ptr<const PetData> data;
  GradeType grade{};
  int level = 0;

  void SetPet(const Text& type, int level);
  void SetPet(const PetSchema& pet);
  void SetRune(const PetSchema& pet);
  void DoSet(Ptr<const PetData> row, GradeType grade, int level, bool debug);
};

}  // namespace Kelvo
