#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A battle without a server, to try things out. There is one only in its own scene.
class TestGame : public Living {
 public:
  static inline Live<TestGame> instance;
};

}  // namespace Kelvo
