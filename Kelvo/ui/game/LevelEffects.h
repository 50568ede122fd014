#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Plays effects on an icon when its level rises or is reset to 0.
class LevelEffects {
 public:
  // Copies the samples onto the icon, only once. Their particles are on the child "Ptcls".
  void init(const Live<Node>& levelUp, const Live<Node>& reset, const Live<Image>& icon);
  void setLevel(int level);
  void resetLevel(int level) { level_ = level; }  // sets the level of a new content, without effects
  int level() const { return level_; }
  void play();  // plays the effects of all level changes since the last call

  static void playFromStart(const Live<Particles>& effect);
  static Live<Particles> addSparks(Node& node, const Colour& colour);  // fly from its centre when it is activated
  static Live<Particles> addPlainFlash(Node& parent, std::string name, const Colour& colour);
  static Live<Node> addPlainGlow(Node& parent);  // pulses behind its children
  static Live<Node> addPlainSample(Node& parent, std::string name, const Colour& colour);

 private:
  Live<Particles> levelUp_, reset_;
  int level_ = 0;
  bool isLevelUp_ = false, isReset_ = false;
};

}  // namespace Kelvo
