/*
 * Judges whether a set of default meshes has any body part, and chooses which files supply a
 * model's animations and its mesh.
 */
#include "KelvoBattleLib/tables/units/ChrModelTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(DefaultMeshes, ChrModelData)
TABLES(ChrModelTable)

bool DefaultMeshes::hasMeshs() const {
  return !(head.isAbsent() && face.isAbsent() && body.isAbsent() && hand.isAbsent() && foot.isAbsent());
}

ChrModelData::BaseModelPaths ChrModelData::GetBaseModelPaths() const {
  // Equal paths mean one file serves both purposes, so the mesh is left empty instead of naming
  // that file twice.
  if (animationres.isAbsent() || animationres == defaultbody) return {defaultbody, {}};
  return {animationres, defaultbody};
}

}  // namespace KelvoBattleLib
