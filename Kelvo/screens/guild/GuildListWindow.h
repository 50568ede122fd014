#pragma once
#include "Kelvo/screens/guild/GuildWindow.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace KelvoBattleLib {
struct GuildGetList;
}

namespace Kelvo {

class AvatarWidget;
class GuildMarkWidget;
class SmartGrid;

// A guild in the list.
class GuildListItemWidget : public WidgetBase {
 public:
  Live<GuildMarkWidget> mark;
  Live<Label> tmp_lv, tmp_guildname, tmp_master, tmp_members, tmp_ranking, tmp_point, tmp_joinTypeText;
  Live<AvatarWidget> masterAvatar;
  Live<Button> Btn_Open;
  FIELDS(mark, tmp_lv, tmp_guildname, tmp_master, masterAvatar, tmp_members, tmp_ranking, tmp_point, tmp_joinTypeText,
         Btn_Open)
  static constexpr float plainHeight = 84;
  void plain(Node& node);

  Callback<GuildListItemWidget&> callback;  // called when the player opens the guild
  Ref<GuildSchema> info;
  void Set(const Ref<GuildSchema>& guild, int memberCount, bool showRanking);
  void onWake() override;
};

// The list of guilds, loaded page by page, or the results of a search.
class GuildListWindow : public GuildWindow::GuildWidget {
 public:
  Live<SmartGrid> grid;
  Live<TextInput> search;
  Live<Button> Btn_Search, Btn_Create;
  Live<TabMenu> tab_guildlv, tab_guildname, tab_guildmember, tab_guildmaster, tab_jointype, tab_activity;
  FIELDS(grid, search, Btn_Search, Btn_Create, tab_guildlv, tab_guildname, tab_guildmember, tab_guildmaster,
         tab_jointype, tab_activity)
  void plain(Node& node);

  struct Entry {
    Ref<GuildSchema> guild;
    int memberCount = 0;
  };
  List<Entry> guildList = empty;
  Callback<> onComplete;  // called once, when the next page has arrived

  void Search();
  void GetNextPage();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void GetGuildList();
  void addPage(const List<Ref<GuildSchema>>& guilds, const List<int>& memberCounts);
  void RefreshList();
  bool comesBefore(const Entry& a, const Entry& b) const;

  Ref<TabMenuGroup> tabs_;
  Ref<GuildGetList> openRequest_;  // null if there is none
  int curpage_ = 0;
  bool hasMore_ = false;
};

}  // namespace Kelvo
