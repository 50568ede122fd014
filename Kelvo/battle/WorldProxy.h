#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class BattleWorld;
class Monster;
struct FieldData;
struct MonsterInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// The screen's mirror of the battle that runs.
class WorldProxy : public Component {
 public:
  static inline Live<WorldProxy> instance;
  virtual Ptr<const FieldData> fieldData() const = 0;
  virtual BattleWorld* world() const = 0;
  virtual Monster* heroMonster() const = 0;
  virtual Ref<MonsterInfo> heroInfo() const = 0;
  virtual void SetHidePlayer(bool show) = 0;  // true shows the others' characters, pets and vehicles

  static Ptr<const FieldData> getFieldData() { return instance ? instance->fieldData() : nullptr; }
};

}  // namespace Kelvo
