#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class SkinnedMeshHolder;

// On a figure that stands in a scene from the start: gives it the face of its race.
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
