#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class Monster;
}

namespace Kelvo {

// Tells all about somebody in the field.
class UnitInfo : public Living {
 public:
  static inline Live<UnitInfo> instance;
  virtual void showOtherChrInfo(uint64_t teamId) = 0;  // over everything, once the server has answered
  virtual void closeOtherChrInfo() = 0;
  virtual void showMonsterInfo(Monster& target, Node& linked) = 0;  // beside that node
};

}  // namespace Kelvo
