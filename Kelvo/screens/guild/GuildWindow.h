#pragma once
#include <functional>

#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "TovakCoreLib/base/Event.h"

namespace Kelvo {

class GuildCreateWidget;
class GuildInfoWindow;
class GuildListWindow;
class GuildManagerWindow;
class GuildUnionWindow;
class TabMenu;
class TabMenuGroup;

// The window of guilds: the player's own, the one to which he has applied, or any other. An id of 0 is that of his own.
class GuildWindow : public WidgetWindow {
 public:
  using Param = Text;  // "raid" or "expdungeon": the page to which the tab of the own guild leads

  // Base of the pages of the guild window.
  class GuildWidget : public WidgetBase {
   public:
    static Live<GuildWindow> window() { return instance; }
    static void coverWindow(WidgetBase& panel);  // for panels that lie over all of the window in which they are
  };

  static inline Live<GuildWindow> instance;
  Live<GuildCreateWidget> create;  // over the list
  Live<GuildListWindow> list;
  Live<GuildInfoWindow> info;
  Live<GuildManagerWindow> manage;
  Live<GuildUnionWindow> unionPage;
  Live<TabMenu> Tab_List, Tab_MyGuild, Tab_Manage, Tab_Union, Tab_OtherInfo;
  FIELDS(base<WidgetWindow>(this), create, list, info, manage, named("union", unionPage), Tab_List, Tab_MyGuild,
         Tab_Manage, Tab_Union, Tab_OtherInfo)
  static void plain(Node& node);

  static void Refresh(bool showList);  // if there is one; else only redraws it

  void showList();
  void showCreate();
  void showUnion();
  // The callback runs with the next guild that arrives, whichever that is; a later one takes its place.
  void showGuild(uint64_t guildId, Callback<> onComplete = {});
  virtual void showGuildByName(const Text& guildName, Callback<> onComplete);
  void showGuildManage(uint64_t guildId);

  // Pages that lead into battle. They open the window, unless the feature is locked.
  virtual void showGuildRaid(uint64_t guildId);
  virtual void showGuildExpDungeon(uint64_t guildId);
  virtual void showGuildCastleBattle(uint64_t guildId);
  virtual void showGuildPvP(uint64_t guildId);

  void Show(bool show) override;
  bool Close() override;  // one step back
  void DoInvalidate() override;
  void onWake() override;

 private:
  void InitTabs();
  void open();
  void showChild(Live<WidgetBase> page, Live<TabMenu> tab);
  void followTab();
  bool followParam();  // false when there is none
  void forgetOther();
  using Then = std::function<void(GuildWindow& self, uint64_t guildId)>;
  void ask(uint64_t guildId, const Text& guildName, Then then);
  void OnGuildInfo(uint64_t guildId);  // once the store knows it
  void showBattlePage(ContentType content, Live<TabMenu> GuildInfoWindow::* tab, uint64_t guildId);
  void OnGuildInfoChanged(bool banned);
  void OnGuildMasterChanged();

  Ref<TabMenuGroup> tabs_;
  uint64_t otherGuildId_ = 0;  // shown beside the own one; 0 for none
  Text otherGuildName_ = "";
  Callback<> onComplete_;
  int asked_ = 0;                             // an answer to an earlier question comes too late
  Subscription infoChanged_, masterChanged_;  // while it is shown
};

}  // namespace Kelvo
