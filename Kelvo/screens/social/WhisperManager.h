#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Whom the character whispers with.
class WhisperManager : public Living {
 public:
  static inline Live<WhisperManager> instance;
  virtual void init() = 0;  // reads those of the signed-in character
};

}  // namespace Kelvo
