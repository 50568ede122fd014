#include "KelvoBattleLib/tables/units/ChrModelTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(DefaultMeshes, ChrModelData)
TABLES(ChrModelTable)

bool DefaultMeshes::hasMeshs() const {
  return !(head.isNone() && face.isNone() && body.isNone() && hand.isNone() && foot.isNone());
}

ChrModelData::BaseModelPaths ChrModelData::GetBaseModelPaths() const {
  if (animationres.isNone() || animationres == defaultbody) return {defaultbody, {}};
  return {animationres, defaultbody};
}

}  // namespace KelvoBattleLib
