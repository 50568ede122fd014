#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

// Logs how long it takes to create templates and models, in units of 100 ns. The left mouse button creates one of each,
// the right one a hundred of each template. None of them is destroyed.
class ModelLoadTest : public Component {
 public:
  List<Asset<Node>> res = empty;
  List<RaceType> races = empty;
  FIELDS(res, races)

  void onFrame() override;

 private:
  void makeOne();
  void makeHundred();
};

}  // namespace Kelvo
