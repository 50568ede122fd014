/*
 * Builds the world map and its field points, and handles scrolling, pinching and clicks. The zoom
 * is kept in zoomRate. doUpdateZoom() turns it into the size of the contents and the mirrored
 * scale of the picture, then clampScroll() limits the position. Select() looks up a point by the
 * name of its node, zooms in fully and centres it. A click goes from the point to the map, which
 * passes it on to onPointClicked without selecting anything itself.
 */
#include "Kelvo/world/maps/WorldMapWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/ScrollView.h"
#include "engine/view/Screen.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "Kelvo/world/maps/PlainMaps.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/EaseValue.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(WorldMapPointWidget, WorldMapWidget)

// --- WorldMapPointWidget

void WorldMapPointWidget::plain(Node& node) {
  constexpr float size = 44, border = 3;
  node.add<FitContent>();
  Rect::of(node).setSize({100, 86});  // smaller than the distance to the next point
  auto square = [&](const char* name, const Colour& colour, float width) -> Node& {
    return PlainParts::addPicture(node, name, {}, {width, width}, colour, look.round).node();
  };
  // The frame is 44 + 2 * 3 = 50 wide, so 3 units of it stick out on each side of the 44 wide
  // squares.
  selected = square("selected", look.title, size + 2 * border);
  selected->setActive(false);
  open = square("open", look.button, size);  // WorldPoints adds a picture of the field
  closed = square("closed", look.disabled, size);
  quest = square("quest", look.title, size / 2);
  pkMark = HudLook::addIcon(node, "pk", {size / 2, size / 2}, 24);
  auto& label = create("tmp_areaname", &node).add<Label>();
  PlainParts::stretch(label.node(), {0, 0}, {1, 0}, {0, -26}, {0, -18});  // room for two lines
  label.side = TextSide::Centre;
  label.setSize(16);  // small, since the map is scaled up
  label.setWraps(true);
  PlainParts::shrinkToFit(label);
  label.hitTarget = false;
  tmp_areaname = label;
}

void WorldMapPointWidget::onBegin() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &WorldMapPointWidget::OnClick);
}

WorldMapPointWidget::StateType WorldMapPointWidget::GetCurrentState() const {
  return Session::getTeamInfo() ? StateType::Open : StateType::Closed;
}

void WorldMapPointWidget::Invalidate() {
  auto state = GetCurrentState();
  if (tmp_areaname) tmp_areaname->setText(FieldDescTool::buildFieldName(fieldId()));
  SceneHelper::setActive(open, state == StateType::Open);
  SceneHelper::setActive(closed, state == StateType::Closed);
  SceneHelper::setActive(quest, false);
  // If the table has no row for the field, the mark stays as it was.
  if (auto field = Data::row<FieldTable>(fieldId())) SceneHelper::setActive(pkMark, field->isPKArea());
}

// A closed point ignores the click. An open one hands itself to the map above it, which holds the
// callback.
void WorldMapPointWidget::OnClick() {
  if (GetCurrentState() == StateType::Closed) return;
  if (auto map = getParent<WorldMapWidget>()) map->OnPointClicked(*this);
}

void WorldMapPointWidget::mark(bool on) {
  SceneHelper::setActive(selected, on);
  if (tmp_areaname) tmp_areaname->colour = on ? Colour{1, 1, 0, 1} : Colour{1, 1, 1, 1};
}

// --- WorldMapWidget

void WorldMapWidget::plain(Node& node) {
  constexpr float size = 1200;  // about the width of the screen in landscape
  node.add<FitContent>();
  node.add<Image>().bare = look.field;
  node.add<Mask>();
  auto& contents = create("contents", &node);
  auto& picture = create("bg", &contents).add<Image>();
  picture.rect().setSize({size, size});
  picture.bare = look.row;
  picture.round = size / 4;
  this->contents = Rect::of(contents);
  bg = picture.rect();
  auto& scroll = node.add<ScrollView>();
  scroll.content = this->contents;
  scroll.horizontal = true;
  scroll.ends = ScrollEnds::Clamped;
  this->scroll = scroll;
  zoomSpeedRate = 0;  // 0 makes it depend on the size of the screen
  auto& points = picture.node().add<WorldPoints>();
  points.sample = addPlain<WorldMapPointWidget>(picture.node(), "sample");
  // The sample is inactive, so that it doesn't show up as a field of its own.
  points.sample->node().setActive(false);
}

void WorldMapWidget::onFrame() {
  // centred_ is the position used for the last centring. A difference means that the layout has
  // moved the point since then.
  if (selected_ && selected_->node().pos() != centred_) centreSelected();  // the device was rotated
  float closed = gesture_.step();
  if (!gesture_.running()) return;
  // Spreading two fingers zooms in. A drawn template may choose another speed and direction.
  float perPixel = zoomSpeedRate != 0 ? zoomSpeedRate : -3 / std::min(screen.size().x, screen.size().y);
  // If the shorter side of the screen is 1080, spreading the fingers by 360 pixels gives -360 *
  // (-3 / 1080) = 1, which is the whole range.
  zoomRate = MathHelper::Clamp01(zoomRate + closed * perPixel);
  doUpdateZoom();
}

Live<WorldMapPointWidget> WorldMapWidget::FindPointByStageId(const Text& fieldId) const {
  auto found = fieldId.isEmpty() ? nullptr : node().findBelow(fieldId);
  return found ? found->get<WorldMapPointWidget>() : nullptr;
}

void WorldMapWidget::Select(const Text& fieldId) {
  // selected_ is emptied before the search, so an empty or unknown id leaves no point selected and
  // the map where it was.
  if (auto before = std::exchange(selected_, {})) before->Unselect();
  selected_ = FindPointByStageId(fieldId);
  if (!selected_) return;
  selected_->Select();
  zoomRate = 1;
  // The zoom must come before the centring, which reads the scale of bg and clamps against the
  // size of the contents.
  doUpdateZoom();
  centreSelected();
}

void WorldMapWidget::centreSelected() {
  centred_ = selected_->node().pos();
  auto& scale = bg->node().scale();
  // The contents move against the scaled position of the point. For a point at (100, 50) and zoom
  // 1.6 the scale is (-1.6, 1.6), so the contents go to (160, -80).
  contents->node().setPos({-centred_.x * scale.x, -centred_.y * scale.y, 0});
  clampScroll();
}

void WorldMapWidget::doUpdateZoom() {
  float zoom = MathHelper::Lerp(minZoom, maxZoom, zoomRate);
  // The contents must grow with the picture, since clampScroll() measures them. With the default
  // limits, zoomRate 0.5 gives zoom 1.3, and a picture of 1200 needs contents of 1560.
  contents->setSize(bg->size() * zoom);
  bg->node().setScale({-zoom, zoom, 1});
  clampScroll();
}

void WorldMapWidget::clampScroll() {
  // The contents may move by half of what sticks out of the view. Contents of 1920 in a view of
  // 1200 can go 360 to either side.
  auto maxOffset = (contents->size() - Rect::of(scroll->node()).size()) / 2;
  auto within = [](float place, float end) { return place < -end ? -end : place > end ? end : place; };
  auto& place = contents->node().pos();
  contents->node().setPos({within(place.x, maxOffset.x), within(place.y, maxOffset.y), place.z});
}

void WorldMapWidget::OnPointClicked(WorldMapPointWidget& point) {
  if (onPointClicked) onPointClicked(point.fieldId(), false, point.node().worldPos());
}

Routine WorldMapWidget::doFocus(Vector2 npos) {
  auto from = scroll->normalized();
  float elapsed = 0, rate = 0;
  while (rate < 1) {
    // Each step is computed from the starting position and the elapsed time, so the duration is
    // zoomInTime at any frame rate.
    elapsed += frameTime.delta;
    rate = EaseValue::GetEaseVal(MathHelper::Clamp01(elapsed / zoomInTime), EaseValue::Method::EaseInOut, false);
    scroll->setNormalized(from + (npos - from) * rate);
    co_await nextFrame();
  }
}

}  // namespace Kelvo
