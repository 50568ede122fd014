#pragma once
#include "engine/ui/ScrollView.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A layer that moves from min to max while the list is scrolled from start to end.
class ParallaxScrollElem : public Component {
 public:
  Vector2 min, max{100, 100};
  FIELDS(min, max)
  void setRate(float rx, float ry);
};

class ParallaxScroll : public Component {
 public:
  List<Live<ParallaxScrollElem>> elems = empty;
  Live<ScrollView> mainScroll;
  FIELDS(elems, mainScroll)

  bool isMoving() const { return mainScroll && !mainScroll->velocity.Equals({}); }
  void onFrame() override;
};

}  // namespace Kelvo
