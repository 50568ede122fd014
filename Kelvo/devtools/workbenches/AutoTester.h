#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Plays the first minutes automatically, to check whether a build works: signs in, creates a character if there is
// none, and starts one quest after another. It clicks buttons even where a player couldn't tap them. A step that times
// out ends the run and is named in the log.
class AutoTester : public Component {
 public:
  void onWake() override;
  void onBegin() override { start(run()); }

  Routine WaitScene(Text scene);  // ignores case
  Routine WaitObject(Text name);  // "Button", or "Window/Button" for a descendant of "Window"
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
