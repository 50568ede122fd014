/*
 * Declares the drop-down of allied guilds and its rows, which show a guild's mark and name. The
 * drop-down keeps its own guild cache, so data loaded once is reused when it is redrawn.
 */
#pragma once
#include "Kelvo/screens/guild/unions/AlliedGuilds.h"
#include "Kelvo/ui/mainscreen/MenuDropDown.h"

namespace Kelvo {

class GuildMarkWidget;
class SmartGrid;

class UnionListItem : public Component {
 public:
  Live<GuildMarkWidget> guildMark;
  Live<Label> tmpGuildName;
  FIELDS(guildMark, tmpGuildName)
  void plain(Node& node);
  void Set(const Ref<GuildSchema>& guild);
};

// Drop-down list of allied guilds on the main screen.
class UnionWidget : public MenuDropDown {
 public:
  Live<SmartGrid> unionSmartGrid;
  FIELDS(base<MenuDropDown>(this), unionSmartGrid)
  void plain(Node& node);

  void DoInvalidate() override;

 private:
  const Ref<AlliedGuilds> guilds_ = make<AlliedGuilds>();
};

}  // namespace Kelvo
