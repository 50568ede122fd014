#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/screens/tower/BattleStatusTimes.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"

namespace Kelvo {

class SmartGrid;

// A row of the timetable.
class BattleStatusTimeItem : public Component {
 public:
  Live<Label> nameTxt, timeTxt;
  Live<Image> icon;
  Live<ContentsButton> contentBtn;
  Colour colorBase{1, 1, 1, 1}, colorDeadline{1, 0, 0, 1};
  FIELDS(nameTxt, timeTxt, icon, contentBtn, colorBase, colorDeadline)
  void plain(Node& node);

  void Set(const BattleStatusTime::Info& info);
  void showPhase(GuildPvPSeasonPhase phase, uint32_t end);  // phase of the guild war
  void OnClick();                                           // opens the window of the content
  static Text GetStatusTimeType(ContentType content, int phase);
  void onWake() override;

 private:
  void showHours(const Text& fieldId);
  ContentType contentType_{};
};

// Timetable of contents that begin or end soon. The rows are also counted while the window is closed.
class BattleStatusTimeWindow : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  FIELDS(base<WidgetWindow>(this), grid)
  void plain(Node& node);

  Callback<const Text&> updateCountFunc;
  int GetCount() const { return times_.rows().size(); }
  void AddTimeInfo(const Ref<BattleStatusTime::Info>& info) { times_.setServerRow(info); }
  void Refresh();    // called when a boss has appeared or died
  void UpdateAll();  // can be called each frame

  bool closeOthers() const override { return false; }
  void Show(bool show) override;

 private:
  void RequestServerInfo();
  void UpdateRequestInfo();
  void UpdateGrid();
  void askSeason(const BattleStatusTime::Info& info);

  BattleStatusTimes times_;
  double lastRequestedTime_ = 0, oldTime_ = 0;  // seconds since the start of the program
  Ref<const BattleStatusTime::Info> askedSeason_;
  Ref<GetGuildPvPRanking::Result> season_;  // the reply for that phase
};

}  // namespace Kelvo
