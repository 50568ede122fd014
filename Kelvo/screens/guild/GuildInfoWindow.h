#pragma once
#include <vector>

#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

class GuildBasicWidget;
class GuildCastleBattleWindow;
class GuildCastleStoreWidget;
class GuildExpDungeonWidget;
class GuildMembersWidget;
class GuildPvPWidget;
class GuildRaidsWidget;
class GuildStoreWidget;
class TabMenu;
class TabMenuGroup;

// The pages of a guild. The first one is open to everyone, the others only to members. A missing page has no tab.
class GuildInfoWindow : public WidgetWindow {
 public:
  Live<GuildBasicWidget> basic;
  Live<GuildMembersWidget> members;
  Live<GuildRaidsWidget> raids;
  Live<GuildStoreWidget> store;
  Live<GuildCastleBattleWindow> castleBattle;
  Live<GuildCastleStoreWidget> castleStore;
  Live<GuildPvPWidget> guildPvP;
  Live<GuildExpDungeonWidget> expDungeon;
  Live<TabMenu> Tab_Basic, Tab_Members, Tab_Raid, Tab_Store, Tab_CastleBattle, Tab_CastleStore, Tab_Farm,
      Tab_GuildBattle, Tab_ExpDungeon;
  FIELDS(base<WidgetWindow>(this), basic, members, raids, store, castleBattle, castleStore, guildPvP, expDungeon,
         Tab_Basic, Tab_Members, Tab_Raid, Tab_Store, Tab_CastleBattle, Tab_CastleStore, Tab_Farm, Tab_GuildBattle,
         Tab_ExpDungeon)
  void plain(Node& node);

  void Set(uint64_t guildId) { guildId_ = guildId; }
  uint64_t guildId() const { return guildId_; }
  Ref<DataStore::Guild> guild() const;  // current data; null if DataStore doesn't have the guild
  // Whether the player has at least this rank in the guild.
  bool checkAuthority(GuildSchema::MemberType memberType) const;

  void InitTabs();
  bool IsSelectedTab(Live<TabMenu> tab) const;
  void selectTab(Live<TabMenu> tab);  // also shows its page; non-members get the first page
  void selectBasic();                 // selects the first tab without showing its page
  void OnJoin();
  void changeMemberType(uint64_t memberId, GuildSchema::MemberType type);

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;

 private:
  struct Page {
    Live<TabMenu> tab;
    Live<WidgetWindow> page;
    ContentType content = ContentType::None;  // set if the page belongs to a battle that may be locked
  };
  std::vector<Page> pages() const;
  bool mayOpen(TabMenu& tab);  // shows a toast if it returns false
  bool checkTab(TabMenu& tab);
  void RefreshInfo(bool isCallFromSelectTab);

  Ref<TabMenuGroup> tabs_;
  uint64_t guildId_ = 0, lastGuildId_ = 0;
};

}  // namespace Kelvo
