#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class SkinnedMeshHolder;

// Face for a figure that stands in a scene from the start, by its race.
class AddFaceToModel : public Component {
 public:
  RaceType raceType;  // none: the one that its node is named after
  Text rootBone;      // with whose bones the face moves
  FIELDS(raceType, rootBone)

  void onBegin() override;
  void Init();

 private:
  Routine initWithData();
  Live<SkinnedMeshHolder> holder_;
};

}  // namespace Kelvo
