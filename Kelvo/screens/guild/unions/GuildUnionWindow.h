#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/screens/guild/GuildListWindow.h"
#include "Kelvo/screens/guild/unions/AlliedGuilds.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"

namespace Kelvo {

class GuildBasicWidget;

// A union request that was sent or received, with the buttons for it.
class GuildUnionItemWidget : public GuildListItemWidget {
 public:
  Live<Button> btnDestroy, btnComplete, btnReject, btnCancel;  // each one has a parent node that is shown or hidden
  FIELDS(base<GuildListItemWidget>(this), btnDestroy, btnComplete, btnReject, btnCancel)
  void plain(Node& node);

  void Set(const Ref<GuildSchema>& guild, int memberCount, const Ref<GuildUnionSchema>& one);
  void onWake() override;

 private:
  template <class M>
  void order(const Ref<M>& request, DataStore::UnionAction action, GuildNewsType answer);

  Ref<GuildUnionSchema> guildUnion_;
  uint64_t orderedUid_ = 0;  // union of the last request, which isn't sent twice
};

// The union requests that the player's guild has sent and received.
class GuildUnionWidget : public WidgetBase {
 public:
  ENUM(SortType, All, Send, Receive);
  struct Entry {
    Ref<GuildUnionSchema> guildUnion;
    Ref<GuildSchema> guild;  // the other guild
    int memberCount = 0;
  };
  // Returns all entries in their given order, or only the sent or received ones, oldest first.
  static List<Entry> sorted(List<Entry> entries, SortType type, uint64_t ownGuildId);

  Live<SmartGrid> grid;
  Live<Dropdown> sortMethod;
  Live<Node> emptyIcon;
  FIELDS(grid, sortMethod, emptyIcon)
  void plain(Node& node);

  void Set(const List<uint64_t>& unionIds);
  void UnionDataClear();  // called when the player has no guild any more
  void DoInvalidate() override;
  void onWake() override;

 private:
  bool isKnown(const List<uint64_t>& unionIds) const;
  void take(const List<uint64_t>& unionIds, const GuildUnionReuqestInfo::Result& reply);

  List<Entry> entries_ = empty;
  List<uint64_t> requestedIds_;  // the open request, or absent
};

// The allies of the player's guild, one tab each, and for leaders also the union requests. If there are more allies
// than tabs, the oldest unions are shown.
class GuildUnionWindow : public WidgetWindow {
 public:
  Live<GuildUnionWidget> unionList;
  Live<GuildBasicWidget> basic;
  List<Live<TabMenu>> Tab_UnionGuildList = empty;
  Live<TabMenu> Tab_Union;
  FIELDS(base<WidgetWindow>(this), named("union", unionList), basic, Tab_UnionGuildList, Tab_Union)
  void plain(Node& node);

  void InitTabs();
  // If the page of an ally is visible, shows a message that the union has ended, and runs the action once it is closed.
  // Otherwise runs the action at once.
  void PopupUnionDestroy(uint64_t byGuildId, const Ref<GuildUnionSchema>& ended, Callback<> action = {});

  void onWake() override;
  void Show(bool show) override;
  void DoInvalidate() override;

 private:
  void showTab(TabMenu& tab);
  void showGuild(uint64_t guildId);

  Ref<TabMenuGroup> tabs_;
  const Ref<AlliedGuilds> guilds_ = make<AlliedGuilds>();
  uint64_t requestedId_ = 0;  // the requested guild, or 0
};

}  // namespace Kelvo
