#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace Kelvo {

struct EffectData;

// Preloads the models, effects and sounds of units, and destroys itself when done.
class BattleResourcePoolHelper : public Component {
 public:
  // Loads over the next frames if async, otherwise before returning.
  static Live<BattleResourcePoolHelper> ReserveForField(Ptr<const FieldData> fieldData, bool async);
  static Live<BattleResourcePoolHelper> ReserveForHero(Ptr<const ChrData> chrdata);

 private:
  Routine DestroyAfter(Routine walk);
  Routine ReserveForFieldAsync(Ptr<const FieldData> fieldData);
  Routine reserveAsync(Ptr<const ChrData> chrdata);
  Routine reserveAsync(List<EffectId> effects);
  Routine reserveAsync(Ref<EffectData> effData);
  Routine load(ResourcePath path);
  void onLoaded(Ref<Node> original) { loaded_ = original; }

  bool async_ = true;
  Ref<Node> loaded_;  // result of the last load(); null if the template is missing
};

}  // namespace Kelvo
