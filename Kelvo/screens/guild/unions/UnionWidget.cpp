/*
 * Fills the drop-down with the allies whose data is already cached, then requests the others,
 * whose reply redraws it. The list thus grows as guilds arrive, and the widget hides itself when
 * there are no allies.
 */
#include "Kelvo/screens/guild/unions/UnionWidget.h"

#include "Kelvo/screens/guild/GuildLook.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UnionListItem, UnionWidget)

void UnionListItem::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {260, look.line});
  guildMark = addMark(node, look.line - look.gap);
  pin(guildMark->node(), {0, 0.5f}, {look.gap / 2, 0});
  tmpGuildName = addLine(node, "name", {0, 0}, {1, 1}, look.line + look.gap / 2, look.gap);
}

// Needs a guild that isn't null; DoInvalidate passes just the ones it has found.
void UnionListItem::Set(const Ref<GuildSchema>& guild) {
  if (guildMark) guildMark->Set(guild->Id, guild->mark);
  if (tmpGuildName) tmpGuildName->setText(guild->guildName);
}

void UnionWidget::plain(Node& node) {
  using namespace PlainParts;
  auto& panel = addPlainPanel(node, {280, 200}, {0.7f, 1});  // below the button, within the screen
  auto& grid = addPlain<SmartGrid>(panel, "allies");
  stretch(grid.scroll->node(), {0, 0}, {1, 1}, {4, 4}, {4, 4});
  node.get<UnionWidget>()->unionSmartGrid = grid;
}

void UnionWidget::DoInvalidate() {
  auto allies = AlliedGuilds::ids();
  List<Ref<GuildSchema>> known = empty;
  for (auto id : allies)
    if (auto guild = guilds_->find(id)) known.add(guild);
  guilds_->load(*this, allies);
  if (unionSmartGrid) {
    unionSmartGrid->show<UnionListItem>(known);
    unionSmartGrid->setPos(0);
  }
  // Tests the ids, not the drawn rows, so the list stays open while its guilds are still loading.
  if (allies.isEmpty()) Hide();
}

}  // namespace Kelvo
