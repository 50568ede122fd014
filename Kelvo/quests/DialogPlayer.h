#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Shows the scenes in which people talk, one after the other as their turn comes.
class DialogPlayer : public Living {
 public:
  static inline Live<DialogPlayer> instance;
  // Perhaps not before nothing lies over the main screen.
  virtual void playDialog(const Text& dialogId, Callback<> onDlgEnded, bool onlyInMain) = 0;
};

}  // namespace Kelvo
