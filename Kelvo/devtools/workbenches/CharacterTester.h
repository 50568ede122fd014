#pragma once
#include "Kelvo/devtools/workbenches/EditorTime.h"
#include "Kelvo/world/models/Character.h"

namespace Kelvo {

// Shows an animation of the character on whose model it stands, in real time. It goes with the model.
class CharacterTester : public Component {
 public:
  Ref<Character> chr;
  Ref<AnimationState> testani;
  EditorTime editorTime;
  Wrap wrapmode = Wrap::Loop;
  bool playing = false;  // else it stands still

  void Set(const Text& ani);  // nothing when it is shown already

  void onFrame() override;
  void onDestroy() override;
};

}  // namespace Kelvo
