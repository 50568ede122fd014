/*
 * Shows a guild's mark, name, level and member count in one row. plain() builds the labels, and
 * Set() fills them and makes the row visible.
 */
#include "Kelvo/screens/guild/GuildSimpleInfoWidget.h"

#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildSimpleInfoWidget)

void GuildSimpleInfoWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float side = 40;
  setFixedLayout(node, {look.column, look.line});
  mark = addMark(node, side);
  pin(mark->node(), {0, 0.5f}, {});
  // Both lower labels start right of the mark, the member count 52 further than the level, which
  // leaves the level that much room.
  constexpr float left = side + look.gap, levels = 52;
  guildName = addLine(node, "name", {0, 0.5f}, {1, 1}, left);
  level = addLine(node, "level", {0, 0}, {1, 0.5f}, left);
  memberCount = addLine(node, "members", {0, 0}, {1, 0.5f}, left + levels);
  for (auto& label : {level, memberCount}) label->colour = look.faint;
  // The member count has a localized format text, which Set() must fill in instead of replacing
  // it.
  textsByFormat = true;
  localize(*memberCount, "GuildWindow", "membercount");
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
