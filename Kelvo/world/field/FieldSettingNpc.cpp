#include "Kelvo/world/field/FieldSettingNpc.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FieldSettingNpc::NpcOperSeq, FieldSettingNpc)

Live<FieldSettingNpc> FieldSettingNpc::create(Node&, const NpcPointData&) { return {}; }
void FieldSettingNpc::init() {}
void FieldSettingNpc::show(bool) {}
bool FieldSettingNpc::hasSomethingToPlay() const { return false; }
List<Vector3> FieldSettingNpc::getPathPoints() const { return {}; }

}  // namespace Kelvo
