#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace Kelvo {

struct SoundPathUnit {
  SoundPath sound;
  float volume = 1;
};

// How an effect looks and sounds.
struct EffectData : Object {
  Text name = "";
  ResourcePath eff;  // none for one that is only heard
  Vector3 rot, scale = Vector3::one;
  List<SoundPathUnit> sounds = empty;
  std::optional<LineEffectConfig> lineEffect;
};

// On an effect that didn't come from the pool: what it was made of.
class EffectDataHolder : public Component {
 public:
  Ref<EffectData> effectData;
};

}  // namespace Kelvo
