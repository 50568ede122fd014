#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Whom the player knows, and whom he has met lately.
class FriendList : public Living {
 public:
  static inline Live<FriendList> instance;
  virtual void AddNearBy(uint64_t teamId, const Text& teamName) = 0;   // somebody has come into sight
  virtual void AddRecents(uint64_t teamId, const Text& teamName) = 0;  // and was looked at
};

}  // namespace Kelvo
