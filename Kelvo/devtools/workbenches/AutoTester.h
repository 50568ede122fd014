#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Plays the first minutes by itself, to see whether a build works: signs in, makes a character if there is none, and
// starts one quest after the other. It presses what is there, whether or not a finger could. A step that can't be done
// ends the run, and the log says which.
class AutoTester : public Component {
 public:
  void onWake() override;
  void onBegin() override { start(run()); }

  Routine WaitScene(Text scene);  // in any case
  Routine WaitObject(Text name);  // "Button", or "Window/Button" for one somewhere below another
  Routine login();
  Routine selectCharacter();
  Routine quest();

 private:
  Routine run();
  Routine createCharacter();
  Routine press(Text name);
  Routine waitFor(std::function<bool()> isSo, Text what);
};

}  // namespace Kelvo
