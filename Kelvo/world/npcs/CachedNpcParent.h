#pragma once
#include "Kelvo/world/npcs/LobbyNpc.h"

namespace Kelvo {

// The NPCs of a field, kept while its battle is built anew.
class CachedNpcParent : public Component {
 public:
  static inline Live<CachedNpcParent> instance;
  Text fieldId;
  Dict<Text, Live<LobbyNpc>> npcs;
};

}  // namespace Kelvo
