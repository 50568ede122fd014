#include "Kelvo/world/maps/MinimapMark.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/model/people/PartyRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MinimapMark)

void MinimapMark::onWake() {
  if (isClickable()) GUIHelper::AddButtonHandler(Live<Node>(img->node()), *this, &MinimapMark::OnClick);
}

bool MinimapMark::isClickable() const { return img && img->hitTarget; }

void MinimapMark::setEntity(Ref<Entity> entity) {
  entity_ = std::move(entity);
  auto boss = entity_.as<BossMark>();
  if (boss && tmp_label && node().activeInScene()) UITimeUpdater::SetRemainTime(tmp_label, boss->despawnTime, true);
}

Live<LobbyNpc> MinimapMark::lobbyNpc() {
  if (!lobbyNpc_ && npc && WorldProxy::instance) lobbyNpc_ = WorldProxy::instance->findNpc(npc->id);
  return lobbyNpc_;
}

void MinimapMark::SetPos(Ptr<const FieldData> fieldData, const Vector3& worldPos, float mapScale) {
  if (!fieldData) return SetPos(Vector3::zero);
  if (fieldData_ == fieldData && worldPos_ == worldPos && mapScale_ == mapScale) return;
  fieldData_ = fieldData;
  worldPos_ = worldPos;
  mapScale_ = mapScale;
  SetPos(fieldData->calcMinimapPosition(worldPos, mapScale));
}

void MinimapMark::setAlignment(LabelAlignment alignment) {
  align_ = alignment;
  if (!alignTarget) return;
  auto has = [&](LabelAlignment flag) { return (int(alignment) & int(flag)) != 0; };
  auto place = alignTarget->anchoredPos();
  if (initPos_ == 0) initPos_ = place.y;
  SceneHelper::setActive(farArrow, false);
  float end = 0;  // of the arrow
  auto turn = [&](float side) {
    place.y = side * initPos_;
    if (!farArrow) return;
    auto& arrow = Rect::of(*farArrow);
    end = side * std::abs(arrow.anchoredPos().y);
    arrow.setAnchoredPos({arrow.anchoredPos().x, end});
    farArrow->setScale({1, side, 1});
  };
  if (has(LabelAlignment::Top)) turn(1);
  if (has(LabelAlignment::Bottom)) turn(-1);
  if (has(LabelAlignment::Far)) {
    SceneHelper::setActive(farArrow, true);
    constexpr float gap = 5;
    float beyond = farArrow ? Rect::of(*farArrow).size().y / 2 + gap + alignTarget->size().y / 2 : 0;
    place.y = end < 0 ? end - beyond : end + beyond;
  }
  alignTarget->setAnchoredPos(place);
}

void MinimapMark::SetLabel(const Text& text) {
  tmp_label->setText(text);
  labelWidth_ = tmp_label->preferredWidth();
}

void MinimapMark::ClipLabel(const Vector2& size) {
  if (!tmp_label || tmp_label->side != TextSide::Centre) return;
  float label = tmp_label->preferredWidth() / 2, map = size.x / 2, x = node().pos().x;
  auto move = [&](float to) { tmp_label->node().setPos({to, tmp_label->node().pos().y, 0}); };
  if (x < 0 && x < label - map) move(label - map - x);
  if (x > 0 && x > map - label) move(map - x - label);
}

void MinimapMark::KeepLabelIn(const Vector2& centre, const Vector2& size) {
  if (!tmp_label || !alignTarget || tmp_label->side != TextSide::Centre) return;
  // Where the label goes, from its mark.
  auto keep = [](float mark, float label, float length, float view, bool mayTurn) {
    float rim = std::clamp(mark, -view / 2, view / 2), most = std::max(0.0f, (view - length) / 2);
    if (mayTurn && std::abs(rim + label) > most && std::abs(rim - label) <= most) return -label;
    return std::clamp(rim + label, -most, most) - rim;
  };
  auto frame = alignTarget->anchoredPos();
  bool isFar = (int(align_) & int(LabelAlignment::Far)) != 0;
  float x = keep(node().pos().x - centre.x, frame.x, labelWidth_, size.x, false);
  float y = keep(node().pos().y - centre.y, frame.y, alignTarget->size().y, size.y, !isFar);
  Vector3 place{x - frame.x, y - frame.y, 0};
  if (tmp_label->node().pos() != place) tmp_label->node().setPos(place);
}

void MinimapMark::SetTowerColor(int teamFlag, float buildingRate) {
  auto flag = MonsterTeamFlagType::getColor(teamFlag), neutral = MonsterTeamFlagType::getColor(-1);
  if (img) img->colour = buildingRate == 1 ? flag : neutral;
  auto fill = buildSlider && buildSlider->fill ? buildSlider->fill->node().get<Graphic>() : nullptr;
  if (!fill) return;
  fill->colour = flag;
  buildSlider->node().setActive(buildingRate > 0 && buildingRate < 1);
  buildSlider->setValue(buildingRate);
}

}  // namespace Kelvo
