#pragma once
#include <array>

#include "engine/ui/Canvas.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"

namespace Kelvo {

class SkillTreeIcon;

// A line with corners, seen from its pivot.
class CorneredLine : public Graphic {
 public:
  List<Vector2> points = empty;
  float thickness = 6;

  // For each corner and end the places left and right of it.
  static std::vector<std::array<Vector2, 2>> edgesOf(const List<Vector2>& points, float thickness);
  void draw(Pen& pen) override;
};

// Line from a skill to one that requires it. It lights up once that can be learned.
class SkillTreeLine2 : public WidgetBase {
 public:
  using LineType = SkillTreeData::LineType;
  ENUM(State, Disable, Enable);

  // None for two icons without a line.
  static Live<SkillTreeLine2> Create(SkillTreeIcon& from, SkillTreeIcon& to, LineType type, float midRate);
  // From the middle of the first icon; `way` leads to that of the second.
  static List<Vector2> createPoints(LineType type, const Vector2& way, float midRate);

  const Live<SkillTreeIcon>& childIcon() const { return childIcon_; }  // that it leads to
  State getState() const;
  void DoInvalidate() override;

 private:
  Live<CorneredLine> addLine(const char* name, const List<Vector2>& points, const Colour& colour);

  static inline Live<Node> linesPivot;  // below it stand all lines, behind the icons
  Live<SkillTreeIcon> childIcon_;
  Live<CorneredLine> offLine_, onLine_;
};

}  // namespace Kelvo
