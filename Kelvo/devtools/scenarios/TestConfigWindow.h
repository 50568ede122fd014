#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Lets a tester choose the options of a scenario. It stands on the console.
class TestConfigWindow : public Component {
 public:
  struct Config : Object {};
  virtual void Show(Ref<Config> config, Callback<Ref<Config>> callback) = 0;  // gives the same one back, when confirmed
};

}  // namespace Kelvo
