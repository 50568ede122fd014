/*
 * Draws the connections of the skill tree as thick lines with corners. Create turns a line type
 * and the offset between two icons into points, and builds two lines on them, one per state.
 * DoInvalidate then shows the one that fits the requirements of the icon at the end. When drawn,
 * edgesOf widens the points into pairs of edges, and draw fills the space between neighbouring
 * pairs.
 */
#include "Kelvo/screens/characters/skills/SkillTreeLine2.h"

#include "engine/ui/Pen.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/skills/SkillTreeIcon.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace Kelvo {

// --- CorneredLine

std::vector<std::array<Vector2, 2>> CorneredLine::edgesOf(const List<Vector2>& points, float thickness) {
  // Drops points that coincide with the previous one, because a piece without length has no
  // direction. DownSide between icons in one column yields such a pair, as {0, y} equals the end.
  std::vector<Vector2> way;
  for (auto& point : points)
    if (way.empty() || Vector2::Distance(way.back(), point) > 0.01f) way.push_back(point);
  std::vector<std::array<Vector2, 2>> edges;
  if (way.size() < 2) return edges;
  auto leftOf = [&](size_t i) { return Vector2::Perpendicular((way[i + 1] - way[i]).normalized()); };
  for (size_t i = 0; i < way.size(); ++i) {
    // Ends have one neighbouring piece, which is used twice. With thickness 6 the edges are then 3
    // from the line; at a right angle they are about 4.24 away, which keeps both pieces 6 wide.
    auto before = leftOf(i > 0 ? i - 1 : 0), after = leftOf(std::min(i, way.size() - 2));
    auto sum = before + after;
    // A corner is wider than the line, since its edges meet in a point. A line that turns straight back has no point.
    auto side = sum.sqrMagnitude() > 0.1f ? sum * (thickness / sum.sqrMagnitude()) : after * (thickness / 2);
    edges.push_back({way[i] + side, way[i] - side});
  }
  return edges;
}

void CorneredLine::draw(Pen& pen) {
  auto edges = edgesOf(points, thickness);
  // Neighbouring pieces share a pair of edges, so they join without a gap. Fewer than two pairs
  // draw nothing.
  for (size_t i = 1; i < edges.size(); ++i) {
    auto &a = edges[i - 1], &b = edges[i];
    pen.shape(nullptr, std::array<Pen::Corner, 4>{
                           {{a[0], {}, colour}, {b[0], {}, colour}, {b[1], {}, colour}, {a[1], {}, colour}}});
  }
}

// --- SkillTreeLine2

List<Vector2> SkillTreeLine2::createPoints(LineType type, const Vector2& way, float midRate) {
  using enum LineType;
  auto [x, y] = std::pair(way.x, way.y);
  float midX = x * midRate, midY = y * midRate;
  List<Vector2> points = empty;
  switch (type) {
    case Direct:
      points = {{0, 0}, way};
      break;
    case DownSide:
      points = {{0, 0}, {0, y}, way};
      break;
    case SideDown:
      points = {{0, 0}, {x, 0}, way};
      break;
    case DownSideDown:
      // With an offset of {60, -100} and a rate of 0.5 the line turns at {0, -50} and {60, -50},
      // before the shift below.
      points = {{0, 0}, {0, midY}, {x, midY}, way};
      break;
    case SideDownSide:
      points = {{0, 0}, {midX, 0}, {midX, y}, way};
      break;
    default:
      break;
  }
  constexpr float above = 10;  // shifts lines above the centres, since icons show their level at the lower edge
  for (auto& point : points) point.y += above;
  return points;
}

Live<SkillTreeLine2> SkillTreeLine2::Create(SkillTreeIcon& from, SkillTreeIcon& to, LineType type, float midRate) {
  auto tree = from.node().parent();
  // Both icons need their rows, so they must have been Set before their line is created.
  if (type == LineType::None || !from.skillData() || !to.skillData() || !tree) return nullptr;
  // The pivot is shared by all lines of a tree and made anew when the icons belong to another one.
  if (!linesPivot || linesPivot->parent() != tree) {
    linesPivot = create("linesPivot", tree.get());
    linesPivot->add<Rect>();
    linesPivot->setPos({});
    linesPivot->setIndex(0);
  }
  auto& line = create("line", linesPivot.get()).add<SkillTreeLine2>();
  line.node().setPos(from.node().pos());
  line.childIcon_ = to;
  auto points = createPoints(type, to.node().pos() - from.node().pos(), midRate);
  // Both lines exist from the start, and DoInvalidate has to run before just one of them shows.
  line.offLine_ = line.addLine("off", points, {0.533f, 0.533f, 0.533f, 1});
  line.onLine_ = line.addLine("on", points, to.skillData()->isPassive() ? Colour{0.6f, 0.8f, 0, 1} : Colour());
  return line;
}

Live<CorneredLine> SkillTreeLine2::addLine(const char* name, const List<Vector2>& points, const Colour& colour) {
  auto& line = create(name, &node()).add<CorneredLine>();
  line.points = points;
  line.colour = colour;
  line.hitTarget = false;
  return line;
}

SkillTreeLine2::State SkillTreeLine2::getState() const {
  // Counts as disabled when the icon no longer exists.
  return childIcon_ && childIcon_->meetsRequirements() ? State::Enable : State::Disable;
}

void SkillTreeLine2::DoInvalidate() {
  if (!Session::getTeamInfo()) return;
  bool isOn = getState() == State::Enable;
  SceneHelper::setActive(offLine_, !isOn);
  SceneHelper::setActive(onLine_, isOn);
}

}  // namespace Kelvo
