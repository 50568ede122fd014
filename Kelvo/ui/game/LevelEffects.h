#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Animations over an icon when the level that it shows rises, or falls back to 0.
class LevelEffects {
 public:
  // Copies of the samples over the icon, once. Their particles are the child "Ptcls".
  void init(const Live<Node>& levelUp, const Live<Node>& reset, const Live<Image>& icon);
  void setLevel(int level);
  void forget(int level) { level_ = level; }  // the icon shows something else now
  int level() const { return level_; }
  void play();  // what the last levels have told, if anything

  static void playFromStart(const Live<Particles>& effect);
  static Live<Particles> addPlainFlash(Node& parent, std::string name, const Colour& colour);
  static Live<Node> addPlainSample(Node& parent, std::string name, const Colour& colour);

 private:
  Live<Particles> levelUp_, reset_;
  int level_ = 0;
  bool isLevelUp_ = false, isReset_ = false;
};

}  // namespace Kelvo
