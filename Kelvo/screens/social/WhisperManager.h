#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/screens/social/ChatLog.h"

namespace Kelvo {

// Whom the character whispers with.
class WhisperManager : public Living {
 public:
  // What was said with one of them.
  struct WhisperContainer : Object {
    List<Ref<ChatLog>> chatLogs = empty;  // the oldest first
  };

  static inline Live<WhisperManager> instance;
  virtual void init() = 0;  // reads those of the signed-in character
};

}  // namespace Kelvo
