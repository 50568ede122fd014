#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct AreaData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Something happens when the hero comes there.
ENUM(TriggerType, None, HeroInRange, MonsterNotInRange = 100);
struct TriggerPoint : Record {
  List<TriggerType> condition = empty;  // all of them
  Vector3 pos;
  int nodeIndex = 0;
  float range = 0;
  bool oneTime = false;
  float startDelay = 0;
  FIELDS(condition, pos, nodeIndex, range, oneTime, startDelay)
};
class FieldSettingTrigger : public Component {
 public:
  Ref<TriggerPoint> triggerPoint;
  FIELDS(triggerPoint)
};

// A part of a dungeon.
class FieldSettingArea : public Component {
 public:
  int area = 0;
  FIELDS(area)
};

}  // namespace Kelvo
