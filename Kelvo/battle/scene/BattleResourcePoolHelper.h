#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace Kelvo {

struct EffectData;

// Loads what fighters will need before they come. It destroys itself when that is done.
class BattleResourcePoolHelper : public Component {
 public:
  // Over the next frames, or all at once.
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
  Ref<Node> loaded_;  // by the last load; none for what is missing
};

}  // namespace Kelvo
