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

// Window of any guild with all its pages. Everybody may see the first of them, members the others. A page that isn't
// there has no tab.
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
  static void plain(Node& node);

  void Set(uint64_t guildId) { guildId_ = guildId; }
  uint64_t guildId() const { return guildId_; }
  Ref<DataStore::Guild> guild() const;                            // as the store has it now; none when it has left that
  bool checkAuthority(GuildSchema::MemberType memberType) const;  // whether the player has that rank in it

  void InitTabs();
  bool IsSelectedTab(Live<TabMenu> tab) const;
  void selectTab(Live<TabMenu> tab);  // and shows its page; outsiders get the first one
  void selectBasic();                 // for whenever it is shown next
  void OnJoin();
  void changeMemberType(uint64_t memberId, GuildSchema::MemberType type);

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;

 private:
  struct Page {
    Live<TabMenu> tab;
    Live<WidgetWindow> page;
    ContentType content = ContentType::None;  // of a battle that may be locked
  };
  std::vector<Page> pages() const;
  bool mayOpen(TabMenu& tab);  // tells why not
  bool checkTab(TabMenu& tab);
  void RefreshInfo(bool isCallFromSelectTab);

  Ref<TabMenuGroup> tabs_;
  uint64_t guildId_ = 0, lastGuildId_ = 0;
};

}  // namespace Kelvo
