/*
 * Extends the plain tab, which TabMenu builds first, with a badge and connects it to the grade
 * field.
 */
#include "Kelvo/ui/game/TabMenuGrade.h"

#include "engine/ui/Look.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TabMenuGrade)

void TabMenuGrade::plain(Node& node) {
  TabMenu::plain(node);
  auto& badge = PlainParts::addPicture(node, "grade", {}, {32, 32}, {0, 0, 0, 0});
  PlainParts::pin(badge.node(), {0, 0.5f}, {look.gap, 0});
  auto& widget = badge.node().add<ItemGradeWidget>();
  widget.img = badge;
  // Keeps the badge at 32 by 32 whatever the size of its picture.
  widget.setNativeSize = false;
  node.get<TabMenuGrade>()->grade = widget;
}

}  // namespace Kelvo
