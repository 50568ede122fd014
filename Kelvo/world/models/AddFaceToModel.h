#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class SkinnedMeshHolder;

// Adds a face to a model that is part of a scene. The race decides which one.
class AddFaceToModel : public Component {
 public:
  RaceType raceType;  // absent to use the name of the node
  Text rootBone;      // parent of the bones that move the face
  FIELDS(raceType, rootBone)

  void onBegin() override;
  void Init();

 private:
  Routine initWithData();
  Live<SkinnedMeshHolder> holder_;
};

}  // namespace Kelvo
