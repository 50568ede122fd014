#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace Kelvo {

// Named line configurations of a scene.
class LineEffectManager : public Component {
 public:
  struct EffectEntry {
    Text name;
    LineEffectConfig config;
    FIELDS(name, config)
  };
  List<EffectEntry> effects = empty;
  FIELDS(effects)
  Dict<Text, LineEffectConfig> cacheTable = empty;  // takes precedence over `effects`

  static Live<LineEffectManager> Instance();                   // returns the one in the scene, or creates it
  const LineEffectConfig* findConfig(const Text& name) const;  // null if there is none
};

}  // namespace Kelvo
