#pragma once
#include "Kelvo/world/npcs/LobbyNpc.h"

namespace Kelvo {

// Keeps the NPCs of a field while its battle is rebuilt.
class CachedNpcParent : public Component {
 public:
  static inline Live<CachedNpcParent> instance;
  Text fieldId;
  Dict<Text, Live<LobbyNpc>> npcs;
};

}  // namespace Kelvo
