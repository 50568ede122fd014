#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class GuildMemberChangeWidget;
class GuildMemberDonateHistoryWidget;
class SmartGrid;

// The members of the player's guild. The master changes their ranks here; other members may replace a leader who has
// been absent for long.
class GuildMembersWidget : public WidgetWindow {
 public:
  Live<SmartGrid> memberGrid;
  Live<GuildMemberChangeWidget> change;
  Live<Dropdown> sortMethod;
  Live<GuildMemberDonateHistoryWidget> donateHistory;
  FIELDS(base<WidgetWindow>(this), memberGrid, change, sortMethod, donateHistory)
  void plain(Node& node);

  void Set(const List<Ref<GuildMemberInfo>>& all, bool hasAuthority, bool isCallFromSelectTab);
  void Show(bool show) override;
  bool Close() override;  // closes an open rank panel first
  void DoInvalidate() override;
  void onWake() override;
  void onFrame() override;

 private:
  void showChange(const Ref<GuildMemberInfo>& member);
  void showDonateHistory(const Ref<GuildMemberInfo>& member);
  void onDegrade(const Ref<GuildMemberInfo>& member);
  Callback<> redraw();

  List<Ref<GuildMemberInfo>> members_ = empty;  // without applicants
  bool hasAuthority_ = false;
  int week_ = 0;  // game week of the displayed contributions
};

}  // namespace Kelvo
