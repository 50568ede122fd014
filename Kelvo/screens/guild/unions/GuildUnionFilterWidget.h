#pragma once
#include "Kelvo/screens/guild/unions/AlliedGuilds.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class GuildMarkWidget;
class SmartGrid;

// An allied guild in the filter, selected if its chat is shown.
class GuildUnionFilterListItem : public TabMenu {
 public:
  Live<GuildMarkWidget> mark;
  Live<Label> tmp_guildname;
  FIELDS(base<TabMenu>(this), mark, tmp_guildname)
  void plain(Node& node);

  void Set(uint64_t guildId, const Ref<GuildSchema>& guild);  // null while its data isn't loaded
  void OnClick() override;

 private:
  uint64_t guildId_ = 0;
};

// Filter that selects the allied guilds whose chat is shown.
class GuildUnionFilterWidget : public WidgetBase {
 public:
  Live<SmartGrid> unionListGrid;
  FIELDS(unionListGrid)
  void plain(Node& node);

  void DoInvalidate() override;

 private:
  const Ref<AlliedGuilds> guilds_ = make<AlliedGuilds>();
};

}  // namespace Kelvo
