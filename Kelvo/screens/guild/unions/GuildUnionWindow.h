#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/screens/guild/GuildListWindow.h"
#include "Kelvo/screens/guild/unions/AlliedGuilds.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"

namespace Kelvo {

class GuildBasicWidget;

// A guild that is asked for a union or has asked for one, with what its leaders may do.
class GuildUnionItemWidget : public GuildListItemWidget {
 public:
  Live<Button> btnDestroy, btnComplete, btnReject, btnCancel;  // each in a group, which is seen or not
  FIELDS(base<GuildListItemWidget>(this), btnDestroy, btnComplete, btnReject, btnCancel)
  static void plain(Node& node);

  void Set(const Ref<GuildSchema>& guild, int memberCount, const Ref<GuildUnionSchema>& one);
  void onWake() override;

 private:
  template <class M>
  void order(const Ref<M>& request, DataStore::UnionPress press, GuildNewsType answer);

  Ref<GuildUnionSchema> guildUnion_;
  uint64_t orderedUid_ = 0;  // of the union about which the server was asked last
};

// The requests of the player's guild, and those that it got.
class GuildUnionWidget : public WidgetBase {
 public:
  ENUM(SortType, All, Send, Receive);
  struct Entry {
    Ref<GuildUnionSchema> guildUnion;
    Ref<GuildSchema> guild;  // the other one
    int memberCount = 0;
  };
  // In their order for all of them, else the oldest first.
  static List<Entry> sorted(List<Entry> entries, SortType type, uint64_t ownGuildId);

  Live<SmartGrid> grid;
  Live<Dropdown> sortMethod;
  Live<Node> emptyIcon;
  FIELDS(grid, sortMethod, emptyIcon)
  static void plain(Node& node);

  void Set(const List<uint64_t>& unionIds);
  void UnionDataClear();  // the player has no guild any more
  void DoInvalidate() override;
  void onWake() override;

 private:
  bool isKnown(const List<uint64_t>& unionIds) const;
  void take(const List<uint64_t>& unionIds, const GuildUnionReuqestInfo::Result& reply);

  List<Entry> entries_ = empty;
  List<uint64_t> asked_;  // absent when no answer is awaited
};

// The allies of the player's guild, each with a tab and its page, and for leaders the requests. With more allies than
// tabs the oldest show.
class GuildUnionWindow : public WidgetWindow {
 public:
  Live<GuildUnionWidget> unionList;
  Live<GuildBasicWidget> basic;
  List<Live<TabMenu>> Tab_UnionGuildList = empty;
  Live<TabMenu> Tab_Union;
  FIELDS(base<WidgetWindow>(this), named("union", unionList), basic, Tab_UnionGuildList, Tab_Union)
  static void plain(Node& node);

  void InitTabs();
  // Tells who looks at an ally that a union has ended, and by whom. The action runs when he has read it.
  void PopupUnionDestroy(uint64_t byGuildId, const Ref<GuildUnionSchema>& ended, Callback<> action = {});

  void onWake() override;
  void Show(bool show) override;
  void DoInvalidate() override;

 private:
  void showTab(TabMenu& tab);
  void showGuild(uint64_t guildId);

  Ref<TabMenuGroup> tabs_;
  const Ref<AlliedGuilds> guilds_ = make<AlliedGuilds>();
  uint64_t askedId_ = 0;  // of the guild for whose page it waits
};

}  // namespace Kelvo
