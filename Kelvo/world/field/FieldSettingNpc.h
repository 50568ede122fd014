#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

namespace Kelvo {

// What a field's makers have set for an NPC. Its node has the name of his point.
class FieldSettingNpc : public Component {
 public:
  struct NpcOperSeq {
    int questId = 0, taskIdx = 0;
    Text seq, afterIdleSeq;
    bool moveOnTaskComplete = false;
    FIELDS(questId, taskIdx, seq, afterIdleSeq, moveOnTaskComplete)
  };
  Ref<NpcPointData> npcPoint;
  List<NpcOperSeq> npcOperSeqs = empty;
  FIELDS(npcPoint, npcOperSeqs)

  static Live<FieldSettingNpc> create(Node& parent, const NpcPointData& point);
  void init();
  void show(bool shouldShow);
  bool hasSomethingToPlay() const;  // for a visit of the hero
  List<Vector3> getPathPoints() const;
};

}  // namespace Kelvo
