#include "Kelvo/screens/guild/GuildSimpleInfoWidget.h"

#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildSimpleInfoWidget)

void GuildSimpleInfoWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float side = 40;
  standFree(node, {look.column, look.line});
  auto& row = *node.get<GuildSimpleInfoWidget>();
  row.mark = addMark(node, side);
  pin(row.mark->node(), {0, 0.5f}, {});
  row.guildName = addLine(node, "name", {0, 0}, {0.7f, 1}, side + look.gap, 0);
  row.level = addLine(node, "level", {0.7f, 0}, {0.85f, 1}, 0, 0, TextSide::Right);
  row.memberCount = addLine(node, "members", {0.85f, 0}, {1, 1}, 0, look.gap, TextSide::Right);
}

void GuildSimpleInfoWidget::Set(const Ref<GuildSimpleInfo>& shown) {
  info = shown;
  if (mark) mark->Set(shown->id, shown->mark);
  GUIHelper::setLevel(level, shown->level);
  if (textsByFormat) {
    GUIHelper::setFormat(guildName, {shown->name});
    GUIHelper::setFormat(memberCount, {shown->memberCount});
  } else {
    if (guildName) guildName->setText(shown->name);
    GUIHelper::setInt(memberCount, shown->memberCount);
  }
  node().setActive(true);
}

}  // namespace Kelvo
