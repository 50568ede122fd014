/*
 * Draws the list of allied guilds and lets a click on a row mute or unmute that guild's chat.
 * DoInvalidate shows a row for each ally id with whatever guild data is cached, then asks for the
 * rest, whose reply redraws the widget. A row's selection mirrors the mute flag in DataStore,
 * inverted: selected means not muted.
 */
#include "Kelvo/screens/guild/unions/GuildUnionFilterWidget.h"

#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildUnionFilterListItem, GuildUnionFilterWidget)

void GuildUnionFilterListItem::plain(Node& node) {
  using namespace PlainParts;
  TabMenu::plain(node);
  mark = addMark(node, look.line - look.gap);
  pin(mark->node(), {0, 0.5f}, {look.gap / 2, 0});
  // Reuses the label that TabMenu::plain created, so that call has to come first.
  tmp_guildname = node.getBelow<Label>(true).front();
  tmp_guildname->rect().fill({look.line + look.gap, 0});
  tmp_guildname->side = TextSide::Left;
  tmp_guildname->setSize(look.small);
  skipPlainFields(node, {"notifier"});
}

void GuildUnionFilterListItem::Set(uint64_t guildId, const Ref<GuildSchema>& guild) {
  guildId_ = guildId;
  setSelected(!DataStore::instance->IsUnionChatMuted(guildId));
  // A row without loaded data gets an empty name and no mark, so nothing from an earlier guild
  // stays in it.
  if (tmp_guildname) tmp_guildname->setText(guild ? guild->guildName : Text(""));
  SceneHelper::setActive(mark, bool(guild));
  if (mark && guild) mark->Set(guild->Id, guild->mark);
}

void GuildUnionFilterListItem::OnClick() {
  setSelected(!selected());
  // Reads the selection after the flip: a click on a shown guild makes selected() false and stores
  // muted as true.
  DataStore::instance->SetUnionChatMuted(guildId_, !selected());
}

void GuildUnionFilterWidget::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {260, 220}, look.panel);
  auto& grid = addPlain<SmartGrid>(node, "allies");
  stretch(grid.scroll->node(), {0, 0}, {1, 1}, {4, 4}, {4, 4});
  auto& cells = *grid.node().get<GridLayout>();
  cells.setCell({240, look.line});
  cells.setSpacing({4, 4});
  node.get<GuildUnionFilterWidget>()->unionListGrid = grid;
}

void GuildUnionFilterWidget::DoInvalidate() {
  auto allies = AlliedGuilds::ids();
  if (unionListGrid)
    unionListGrid->show<GuildUnionFilterListItem>(
        allies, [known = guilds_](uint64_t id, GuildUnionFilterListItem& item) { item.Set(id, known->find(id)); });
  guilds_->load(*this, allies);
}

}  // namespace Kelvo
