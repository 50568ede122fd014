/*
 * Builds the points of the world map and the whole minimap in code. WorldPoints copies a sample
 * node for each field of the table and gives it one place for wide screens and one for high ones,
 * while MapPage divides a page between a square map and its side panel. MinimapWidget::plain()
 * creates the nodes of the minimap and passes each row of markLooks to addMark(), which makes the
 * template stored in resrc. The templates draw themselves with MapMarkShape and MapMarkLabel, so
 * they need no images.
 */
#include "Kelvo/world/maps/PlainMaps.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Pen.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/parts/PositionByOrientation.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/maps/WorldMapWidget.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MapMarkShape, MapMarkLabel, MapPage, WorldPoints)

void MapMarkShape::draw(Pen& pen) {
  // A sprite, once set, takes the place of the polygon.
  if (sprite()) return Image::draw(pen);
  auto paint = [&](float radius, const Colour& shown) {
    std::vector<Pen::Corner> shape;
    shape.reserve(size_t(std::max(corners, 0)));
    for (int i = 0; i < corners; ++i) {
      // `turn` is in degrees, and the first corner of an unturned shape points up. Four corners
      // with turn 0 give a diamond, with 45 an upright square; three corners with 180 give a
      // triangle pointing down.
      float angle = (turn / 180 + 2 * float(i) / float(corners)) * std::numbers::pi_v<float>;
      shape.push_back({rect().box().centre() + Vector2{std::sin(angle), std::cos(angle)} * radius, {}, shown});
    }
    pen.shape(nullptr, shape);
  };
  constexpr float border = 2;
  // The border is a larger dark shape, so it must be painted first. Its opacity follows the
  // mark's, so both fade together.
  paint(size / 2 + border, {0, 0, 0, 0.7f * colour.a});
  // The colours are multiplied. A mark whose `bare` is white, such as a tower, therefore shows
  // exactly the colour set from outside, for example that of its team.
  paint(size / 2, colour * bare);
}

void MapMarkLabel::draw(Pen& pen) {
  constexpr float margin = 3, height = 1.3f;
  // A text 50 wide at size 10 gets a box of 56 x 13 around the centre. It is painted before the
  // text, which would otherwise be covered.
  Vector2 size{preferredWidth() + 2 * margin, height * this->size()}, corner = rect().box().centre() - size / 2;
  pen.box({corner.x, corner.y, size.x, size.y}, {0.05f, 0.07f, 0.1f, 0.7f * colour.a});
  Label::draw(pen);
}

void MapPage::place(Axis axis) {
  constexpr float minWidth = 400, minHeight = 230;  // minimum size of the side panel
  auto& size = Rect::of(node()).size();
  bool wide = size.x > size.y;
  // The side panel's minimum is reserved even if the panel is hidden. On a page of 1200 x 600 with
  // a gap below 200, the height is the limit: the map is 600 wide, and the panel gets the rest
  // after the gap.
  float square =
      wide ? std::min(size.y, size.x - minWidth - look.gap) : std::min(size.x, size.y - minHeight - look.gap);
  bool along = wide == (axis == Axis::Horizontal);  // whether map and side panel are arranged along this axis
  float whole = axis == Axis::Horizontal ? size.x : size.y, start = square + look.gap;
  // onFrame() compares the panel with this value, so it has to be stored with each layout.
  hasSide_ = side && side->node().active();
  if (map && isOfWorld() && !hasSide_)
    map->put(axis, 0, whole);
  else if (map)
    map->put(axis, along && hasSide_ ? 0 : (whole - square) / 2, square);
  if (hasSide_ && !isOfWorld()) side->put(axis, along ? start : 0, along ? whole - start : whole);
}

void MapPage::onFrame() {
  // Showing or hiding the panel requires a new layout. That updates hasSide_, which ends the
  // requests.
  if (side && side->node().active() != hasSide_) markDirty(Rect::of(node()));
}

void WorldPoints::onWake() {
  auto table = Data::table<FieldTable>();
  if (!table || !sample) return;
  auto fields = table->fields;
  std::ranges::stable_sort(fields, [](auto& x, auto& y) { return FieldTable::DoCompareOrder(*x, *y); });
  // The map opens with the hero's field in the middle. In a small world, all others are visible then, too: a wide
  // screen has twice as many columns as rows, a high one the reverse.
  int count = fields.size(), columns = int(std::ceil(std::sqrt(2 * float(count))));
  constexpr Vector2 maxStep{101, 89};  // small enough to keep neighbouring points visible, even next to a list
  // Six columns need 606 units. On a node 303 wide, the step is halved in both directions.
  auto step = maxStep * std::min(1.0f, Rect::of(node()).size().x / (maxStep.x * float(columns)));
  // Centres the grid on the origin and shifts alternate rows by a tenth of a step to either side.
  // With 6 columns and 3 rows, point 0 is at 2.6 steps in x and 1 step in y.
  auto placeOf = [&](int i, int columns) {
    int row = i / columns, lastRow = (count - 1) / columns;
    float column = float(i % columns) + (row % 2 ? 0.1f : -0.1f);
    // The image of the world is mirrored, but its points aren't.
    return Vector2{(float(columns - 1) / 2 - column) * step.x, (float(lastRow) / 2 - float(row)) * step.y};
  };
  auto pictures = Data::table<ImgTable>();
  for (int i = 0; i < count; ++i) {
    auto& point = copy(sample->node(), &node());
    point.name = fields[i]->id.str();
    if (pictures)
      GUIHelper::setSprite(point.get<WorldMapPointWidget>()->open->get<Image>(), pictures->getFieldImg(fields[i]->id));
    auto& places = point.add<PositionByOrientation>();
    places.landscape = placeOf(i, columns);
    places.portrait = placeOf(i, (count + columns - 1) / columns);
    point.setScale({-1, 1, 1});
    point.setActive(true);
  }
}

// --- minimap

namespace {

using Type = MinimapMark::MarkType;
constexpr Colour white{1, 1, 1, 1}, red{0.9f, 0.25f, 0.2f, 1}, dark{0.65f, 0.1f, 0.15f, 1}, gold{1, 0.8f, 0.25f, 1},
    blue{0.35f, 0.6f, 1, 1}, green{0.4f, 0.85f, 0.4f, 1}, cyan{0.35f, 0.85f, 0.9f, 1}, violet{0.7f, 0.45f, 0.95f, 1},
    brown{0.7f, 0.55f, 0.4f, 1}, orange{1, 0.55f, 0.15f, 1};

// The look of one type of mark. `turn` is in degrees and `size` is the diameter without the
// border.
struct MarkLook {
  Type type;
  Colour colour;
  int corners;  // 24 for a circle
  float turn, size;
  bool takesTaps = false, hasLabel = false, hasGauge = false;
};
constexpr MarkLook markLooks[] = {
    {Type::Hero, white, 3, 0, 24},
    {Type::Enemy, red, 4, 0, 11},  // not a circle like friends, since many people see red and green alike
    {Type::QuestTarget, gold, 3, 180, 24},
    {Type::WarpPointIn, blue, 4, 0, 20, true, true},
    {Type::Npc, green, 24, 0, 12, true},
    {Type::FieldBoss, dark, 6, 0, 24, false, true},
    {Type::TmpTarget, orange, 3, 180, 42},
    {Type::Chaos, violet, 6, 0, 20},
    {Type::CastleBattleTowerPoint, white, 4, 45, 22, true, false, true},
    {Type::NpcShop, gold, 4, 45, 18, true},
    {Type::Resource_Harvest, green, 5, 0, 15, true},
    {Type::Resource_Fishing, cyan, 5, 0, 15, true},
    {Type::Resource_Mining, brown, 5, 0, 15, true},
    {Type::Flag, white, 4, 0, 20},
    {Type::TeamMember, blue, 24, 0, 13},
    {Type::EventShop, orange, 4, 45, 18, true},
    {Type::Storm, violet, 24, 0, 18},
    {Type::DropBox, brown, 4, 45, 15},
    {Type::SkyLightTower, gold, 8, 0, 20, false, false, true},
    {Type::Identify, violet, 4, 45, 18, true},
    {Type::Sell, green, 4, 45, 18, true},
    {Type::NpcFamilyShop, cyan, 4, 45, 18, true},
    {Type::DungeonBoss, red, 6, 0, 24},
};

MinimapMark& addMark(Node& marks, const MarkLook& row) {
  using namespace PlainParts;
  constexpr float finger = 36;
  // The node has the same size for all types, so a mark drawn only 15 wide can still be hit with a
  // finger. A larger drawing just extends beyond it.
  auto& node = addPart(marks, toText(row.type).c_str(), {}, Vector2::one * finger);
  auto& mark = node.add<MinimapMark>();
  mark.type = row.type;
  auto& shape = addPart(node, "img", {}, Vector2::one * finger).add<MapMarkShape>();
  shape.bare = row.colour;
  shape.corners = row.corners;
  shape.turn = row.turn;
  shape.size = row.size;
  shape.hitTarget = row.takesTaps;
  mark.img = shape;
  if (row.hasLabel) {
    auto& frame = addPart(node, "alignTarget", {0, 24}, {180, 22});
    auto& label = addPart(frame, "tmp_label", {}, {180, 22}).add<MapMarkLabel>();
    label.side = TextSide::Centre;
    label.setWraps(false);
    label.setSize(look.small);
    // Labels are much wider than their marks and would take clicks meant for what lies next to
    // them.
    label.hitTarget = false;
    shrinkToFit(label);
    mark.alignTarget = frame.rect();
    mark.tmp_label = label;
    auto& arrow = addPicture(node, "farArrow", {0, 26}, {2, 20}, look.faint);
    arrow.node().setActive(false);
    mark.farArrow = arrow.node();
  }
  if (row.hasGauge) {
    auto& gauge = addPicture(node, "buildSlider", {0, -18}, {36, 6}, look.field).node();
    auto& slider = gauge.add<Slider>();
    slider.interactable = false;
    slider.fill = addPlate(gauge, "Fill", white).rect();
    mark.buildSlider = slider;
    // Hidden until a state with a building rate between none and full is set.
    gauge.setActive(false);
  }
  return mark;
}

}  // namespace

void MinimapWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float size = HudLook::map;
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  skipPlainFields(node, {"mapViewport", "channelNumber", "linkWidge", "linkArea"});
  auto& rect = Rect::of(node);
  rect.setAnchors({1, 1}, {1, 1});
  // Anchors and pivot are all in the upper right corner, so the negative position moves the map
  // inwards from both edges.
  rect.setPivot({1, 1});
  rect.setSize({size, size});
  rect.setAnchoredPos({-HudLook::edge, -HudLook::edge});

  auto& frame = addPlate(node, "root", look.field);
  root = frame.node();
  constexpr float nameHeight = 26;
  auto& view = create("view", &frame.node());  // ends above the name, which would cover the hero
  stretch(view, {0, 0}, {1, 1}, {0, nameHeight});
  // Cuts off the map and marks that extend beyond the view as the map moves with the hero.
  view.add<Mask>();
  map = addPicture(view, "map", {}, {size, size}, look.field);
  // Added after the map, so that the marks are drawn above it.
  iconPivot = addPart(view, "iconPivot", {}, {size, size}).rect();
  auto& surface = addPlate(frame.node(), "clicktarget", {0, 0, 0, 0});
  surface.hitTarget = true;
  clicktarget = surface.node();
  // Fills the strip at the lower edge that the view leaves free.
  auto& plate = stretch(addPlate(frame.node(), "namePlate", look.panel), {0, 0}, {1, 0}, {}, {0, -nameHeight});
  tmp_fieldName = addText(plate.node(), "tmp_fieldName", look.small);
  shrinkToFit(*tmp_fieldName);
  tmp_fieldName->colour = look.title;

  auto& marks = create("marks", &node);
  marks.setActive(false);  // these are templates
  for (auto& row : markLooks) resrc.add(addMark(marks, row));
}

}  // namespace Kelvo
