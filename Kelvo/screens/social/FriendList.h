#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Friends, and whom the player has met of late.
class FriendList : public Living {
 public:
  static inline Live<FriendList> instance;
  virtual void AddRecents(uint64_t teamId, const Text& teamName) = 0;
};

}  // namespace Kelvo
