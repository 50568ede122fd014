#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

// What kind of creature somebody is, and how he fights, as a row of pictures.
class MonsterAttributeIcon : public Component {
 public:
  virtual void Set(const RaceType& race) = 0;
};

}  // namespace Kelvo
