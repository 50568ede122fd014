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

// The guild window. Shows the player's own guild, the one he has applied to, or any other guild. Id 0 stands for his
// own.
class GuildWindow : public WidgetWindow {
 public:
  using Param = Text;  // "raid" or "expdungeon": opens this page of the player's guild

  // Base of the guild window's pages.
  class GuildWidget : public WidgetBase {
   public:
    static Live<GuildWindow> window() { return instance; }
    static void coverWindow(WidgetBase& panel);  // makes the panel cover the whole guild window
  };

  static inline Live<GuildWindow> instance;
  Live<GuildCreateWidget> create;  // covers the list
  Live<GuildListWindow> list;
  Live<GuildInfoWindow> info;
  Live<GuildManagerWindow> manage;
  Live<GuildUnionWindow> unionPage;
  Live<TabMenu> Tab_List, Tab_MyGuild, Tab_Manage, Tab_Union, Tab_OtherInfo;
  FIELDS(base<WidgetWindow>(this), create, list, info, manage, named("union", unionPage), Tab_List, Tab_MyGuild,
         Tab_Manage, Tab_Union, Tab_OtherInfo)
  void plain(Node& node);

  static void Refresh(bool showList);  // shows the list, or only redraws the window; no-op if there is none

  void showList();
  void showCreate();
  void showUnion();
  // Calls onComplete when the next guild arrives, even if it is another one. A later call replaces the callback.
  void showGuild(uint64_t guildId, Callback<> onComplete = {});
  virtual void showGuildByName(const Text& guildName, Callback<> onComplete);
  void showGuildManage(uint64_t guildId);

  // Show the page of a battle, and open the window if necessary. If the feature is locked, they only show a toast.
  virtual void showGuildRaid(uint64_t guildId);
  virtual void showGuildExpDungeon(uint64_t guildId);
  virtual void showGuildCastleBattle(uint64_t guildId);
  virtual void showGuildPvP(uint64_t guildId);

  void Show(bool show) override;
  bool Close() override;  // goes back to the previous page, if there is one
  void DoInvalidate() override;
  void onWake() override;

 private:
  void InitTabs();
  void open();
  void showChild(Live<WidgetBase> page, Live<TabMenu> tab);
  void followTab();
  bool followParam();  // opens the page named by Param; returns false if there is none
  void closeOtherGuild();
  using Then = std::function<void(GuildWindow& self, uint64_t guildId)>;
  void requestGuild(uint64_t guildId, const Text& guildName, Then then);
  void OnGuildInfo(uint64_t guildId);  // called once DataStore has the guild
  void showBattlePage(ContentType content, Live<TabMenu> GuildInfoWindow::* tab, uint64_t guildId);
  void OnGuildInfoChanged(bool banned);
  void OnGuildMasterChanged();

  Ref<TabMenuGroup> tabs_;
  uint64_t otherGuildId_ = 0;  // another guild with its own tab; 0 if there is none
  Text otherGuildName_ = "";
  Callback<> onComplete_;
  int requestNumber_ = 0;                     // number of the latest request; replies to earlier ones are ignored
  Subscription infoChanged_, masterChanged_;  // active while the window is shown
};

}  // namespace Kelvo
