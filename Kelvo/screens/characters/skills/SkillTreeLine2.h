#pragma once
#include <array>

#include "engine/ui/Canvas.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"

namespace Kelvo {

class SkillTreeIcon;

// A line with corners. Its points are relative to the pivot.
class CorneredLine : public Graphic {
 public:
  List<Vector2> points = empty;
  float thickness = 6;

  // Returns the left and the right edge at each corner and end.
  static std::vector<std::array<Vector2, 2>> edgesOf(const List<Vector2>& points, float thickness);
  void draw(Pen& pen) override;
};

// Line from a skill to one that requires it. Lights up once the latter can be learned.
class SkillTreeLine2 : public WidgetBase {
 public:
  using LineType = SkillTreeData::LineType;
  ENUM(State, Disable, Enable);

  // Returns null if there is no line between the two.
  static Live<SkillTreeLine2> Create(SkillTreeIcon& from, SkillTreeIcon& to, LineType type, float midRate);
  // Points relative to the centre of the first icon; `way` is the offset to the centre of the second one.
  static List<Vector2> createPoints(LineType type, const Vector2& way, float midRate);

  const Live<SkillTreeIcon>& childIcon() const { return childIcon_; }  // icon at the end of the line
  State getState() const;
  void DoInvalidate() override;

 private:
  Live<CorneredLine> addLine(const char* name, const List<Vector2>& points, const Colour& colour);

  static inline Live<Node> linesPivot;  // parent of all lines, drawn behind the icons
  Live<SkillTreeIcon> childIcon_;
  Live<CorneredLine> offLine_, onLine_;
};

}  // namespace Kelvo
