#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// A grade as a row of stars.
class StarGradeWidget : public Component {
 public:
  List<Live<Node>> Star = empty;
  FIELDS(Star)
  void Set(GradeType grade);
  Handle PlayUpgradeEffect(GradeType to);  // fades in the last star with a light effect

 private:
  Routine upgrade(Live<Node> star);
};

}  // namespace Kelvo
