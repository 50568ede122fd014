#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace Kelvo {

// Lines that a scene has under names.
class LineEffectManager : public Component {
 public:
  struct EffectEntry {
    Text name;
    LineEffectConfig config;
    FIELDS(name, config)
  };
  List<EffectEntry> effects = empty;
  FIELDS(effects)
  Dict<Text, LineEffectConfig> cacheTable = empty;  // comes first

  static Live<LineEffectManager> Instance();                   // that of the scene, or a new one
  const LineEffectConfig* findConfig(const Text& name) const;  // null for none
};

}  // namespace Kelvo
