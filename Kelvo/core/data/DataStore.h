#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// What the server tells about guilds, castles and families.
class DataStore : public Living {
 public:
  static inline Live<DataStore> instance;
  virtual void Clear(uint64_t teamId) = 0;                            // for another character; 0 for none
  virtual bool IsFamily(uint64_t /*teamId*/) const { return false; }  // of the character
  virtual bool IsUnion(uint64_t /*guildId*/) const { return false; }  // with the character's guild
};

}  // namespace Kelvo
