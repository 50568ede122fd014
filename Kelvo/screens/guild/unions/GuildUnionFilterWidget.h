#pragma once
#include "Kelvo/screens/guild/unions/AlliedGuilds.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class GuildMarkWidget;
class SmartGrid;

// An ally in the list, selected while the player hears it.
class GuildUnionFilterListItem : public TabMenu {
 public:
  Live<GuildMarkWidget> mark;
  Live<Label> tmp_guildname;
  FIELDS(base<TabMenu>(this), mark, tmp_guildname)
  static void plain(Node& node);

  void Set(uint64_t guildId, const Ref<GuildSchema>& guild);  // none while nothing is known of it
  void OnClick() override;

 private:
  uint64_t guildId_ = 0;
};

// Filter for the allies whose chat the player wants to read.
class GuildUnionFilterWidget : public WidgetBase {
 public:
  Live<SmartGrid> unionListGrid;
  FIELDS(unionListGrid)
  static void plain(Node& node);

  void DoInvalidate() override;

 private:
  const Ref<AlliedGuilds> guilds_ = make<AlliedGuilds>();
};

}  // namespace Kelvo
