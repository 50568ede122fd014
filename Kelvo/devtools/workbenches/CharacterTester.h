#pragma once
#include "Kelvo/devtools/workbenches/EditorTime.h"
#include "Kelvo/world/models/Character.h"

namespace Kelvo {

// Plays an animation of a character in real time. It belongs on the node of the character's model.
class CharacterTester : public Component {
 public:
  Ref<Character> chr;
  Ref<AnimationState> testani;
  EditorTime editorTime;
  Wrap wrapmode = Wrap::Loop;
  bool playing = false;  // otherwise the animation is paused

  void Set(const Text& ani);  // no-op if it is already shown

  void onFrame() override;
  void onDestroy() override;
};

}  // namespace Kelvo
