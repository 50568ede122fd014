#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct ChrData;
struct FieldData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Loads what fighters will need before they come. It destroys itself when that is done.
class BattleResourcePoolHelper : public Component {
 public:
  static Live<BattleResourcePoolHelper> ReserveForField(Ptr<const FieldData> fieldData, bool async);
  static Live<BattleResourcePoolHelper> ReserveForHero(Ptr<const ChrData> chrdata);
};

}  // namespace Kelvo
