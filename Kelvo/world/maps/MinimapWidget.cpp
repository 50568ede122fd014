#include "Kelvo/world/maps/MinimapWidget.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MinimapMark)

void MinimapWidget::init(Ptr<const FieldData>, bool) {}
void MinimapWidget::OnEnterHero(bool) {}
void MinimapWidget::Clear() {}
Ptr<const FieldData> MinimapWidget::fieldData() const { return {}; }
void MinimapWidget::SetChannelText(bool, int) {}
Live<MinimapMark> MinimapWidget::AddEntity(Entity&) { return {}; }
void MinimapWidget::RemoveEntity(Entity&) {}
void MinimapWidget::setEntityList(List<Ref<Entity>>) {}
void MinimapWidget::ApplyShopTypeInfoToMark(const NpcPointData&, MinimapMark&) {}
void MinimapWidget::ShowTmpMark(MinimapMark::MarkType, const Vector3&, float) {}
void MinimapWidget::SetTowerState(uint64_t, int, float) {}

}  // namespace Kelvo
