#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

// Logs how long templates and models take to come, in units of 100 ns: one of each by the left mouse button, a hundred
// of each template by the right one. All of them stay.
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
