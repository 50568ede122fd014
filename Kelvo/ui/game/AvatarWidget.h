#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The picture of a player with his name, as soon as the server has told of him.
class AvatarWidget : public Component {
 public:
  virtual void Set(uint64_t teamId, const Text& teamName, bool setClear, bool isSameServerAvatar) = 0;
};

}  // namespace Kelvo
