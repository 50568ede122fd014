#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Commands for developers and managers. What they may do is up to the server.
class Console : public Living {
 public:
  static inline Live<Console> instance;
  virtual void Show(bool show) = 0;
};

// A battle without a server, to try things out. There is one only in its own scene.
class TestGame : public Living {
 public:
  static inline Live<TestGame> instance;
};

}  // namespace Kelvo
