/*
 * Positions a single mark on a map and finds a place for its label. SetPos() turns a world
 * position into a map position, and the label is then placed relative to the mark: setAlignment()
 * chooses its usual side, ClipLabel() pushes it back into the map, and PlaceLabel() looks for a
 * free spot among other labels. PlaceLabel() relies on the width measured by SetLabel() and on the
 * frame set by setAlignment(), so both come first.
 */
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
  // Looks again on each call until the NPC exists, because the point is known before its NPC is
  // created.
  if (!lobbyNpc_ && npc && WorldProxy::instance) lobbyNpc_ = WorldProxy::instance->findNpc(npc->id);
  return lobbyNpc_;
}

void MinimapMark::SetPos(Ptr<const FieldData> fieldData, const Vector3& worldPos, float mapScale) {
  if (!fieldData) return SetPos(Vector3::zero);
  // Marks are placed again and again, mostly with the same values, so an unchanged position costs
  // no conversion.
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
  float end = 0;  // position of the arrow's end
  // Puts the label's frame and the arrow above the mark for side 1 and below it for -1. It starts
  // from the default height and an absolute value, so repeated calls don't flip them back.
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
    // The label's centre goes beyond the arrow by half of both heights and the gap. An arrow end
    // at -30 with heights of 20 and 16 gives -30 - (10 + 5 + 8) = -53.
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
  // Example: on a map 400 wide, a label 100 wide at a mark at x = -180 would reach -230. It moves
  // by 50 - 200 + 180 = 30, so its left edge is at -200.
  float label = tmp_label->preferredWidth() / 2, map = size.x / 2, x = node().pos().x;
  auto move = [&](float to) { tmp_label->node().setPos({to, tmp_label->node().pos().y, 0}); };
  if (x < 0 && x < label - map) move(label - map - x);
  if (x > 0 && x > map - label) move(map - x - label);
}

std::optional<Box> MinimapMark::PlaceLabel(const Box& view, std::span<const Box> taken) {
  constexpr float margin = 3;
  Vector2 mark = node().pos(), usual = alignTarget->anchoredPos(), centre = view.centre();
  auto away = mark - centre;
  if (std::abs(away.x) > view.width / 2 || std::abs(away.y) > view.height / 2) return {};
  Vector2 size{labelWidth_ + 2 * margin, alignTarget->size().y};
  // `beside` leaves half of the usual height free between mark and label. `x` and `y` are how far
  // the label's centre may be from the centre of the view.
  float beside = (size.x + std::abs(usual.y)) / 2, x = (view.width - size.x) / 2, y = (view.height - size.y) / 2;
  bool mayMove = (int(align_) & int(LabelAlignment::Far)) == 0 && tmp_label->side == TextSide::Centre;
  // Tries the usual side, the opposite one, then right and left of the mark.
  for (auto& place : {usual, Vector2{usual.x, -usual.y}, {beside, 0}, {-beside, 0}}) {
    auto middle = away + place;
    // A label wider or higher than the view makes `x` or `y` negative. Both limits then become 0,
    // which centres the label and keeps the range valid for std::clamp.
    middle = centre + Vector2{std::clamp(middle.x, std::min(-x, 0.f), std::max(x, 0.f)),
                              std::clamp(middle.y, std::min(-y, 0.f), std::max(y, 0.f))};
    Box box{middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
    auto liesOver = [&](const Box& other) {
      return box.x < other.max().x && other.x < box.max().x && box.y < other.max().y && other.y < box.max().y;
    };
    if (std::ranges::none_of(taken, liesOver)) {
      // The frame stays at its usual place and only the text inside it moves, so the position of
      // both mark and frame is subtracted.
      if (tmp_label->side == TextSide::Centre) tmp_label->node().setPos(middle - mark - usual);
      return box;
    }
    if (!mayMove) break;
  }
  return {};
}

void MinimapMark::SetTowerColor(int teamFlag, float buildingRate) {
  auto flag = MonsterTeamFlagType::getColor(teamFlag), neutral = MonsterTeamFlagType::getColor(-1);
  // The icon takes the team's colour only when the tower is complete. Until then the slider
  // carries it, and at exactly 0 or 1 the slider is hidden.
  if (img) img->colour = buildingRate == 1 ? flag : neutral;
  auto fill = buildSlider && buildSlider->fill ? buildSlider->fill->node().get<Graphic>() : nullptr;
  if (!fill) return;
  fill->colour = flag;
  buildSlider->node().setActive(buildingRate > 0 && buildingRate < 1);
  buildSlider->setValue(buildingRate);
}

}  // namespace Kelvo
