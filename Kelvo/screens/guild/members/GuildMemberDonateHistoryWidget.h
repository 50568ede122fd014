/*
 * Declares the window with one member's donations and the row type of its list. The private fields
 * carry the state from the request to the reply.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class GuildMemberItemWidget;
class SmartGrid;

class GuildMemberDonateHistoryItem : public WidgetBase {
 public:
  Live<Label> text, time;
  FIELDS(text, time)
  void plain(Node& node);
  void Set(const Ref<GuildDonateHistory>& history);
};

// A member's donations of this week.
class GuildMemberDonateHistoryWidget : public WidgetWindow {
 public:
  Live<GuildMemberItemWidget> info;
  Live<SmartGrid> grid;
  Live<Node> loading;  // shown until the reply arrives
  FIELDS(base<WidgetWindow>(this), info, grid, loading)
  void plain(Node& node);

  void Set(const Ref<GuildMemberInfo>& member);
  void DoInvalidate() override;

 private:
  void take(uint64_t memberId, const List<Ref<GuildDonateHistory>>& histories);

  // Member whose donations were asked for last; take ignores answers for another id.
  uint64_t memberId_ = 0;
  bool loading_ = false;
  // Keeps the former member's donations until the next answer; loading_ hides them meanwhile.
  List<Ref<GuildDonateHistory>> histories_ = empty;
};

}  // namespace Kelvo
