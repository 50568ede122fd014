#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/screens/dungeons/BattleWindow.h"
#include "Kelvo/screens/guild/battles/GuildPvPWidget.h"

namespace KelvoBattleLib {
struct DungeonRoomInfo;
struct GuildPvPData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Gathers players for a battle between two guilds. Closes when the season's battle phase ends.
class GuildPvPWindow : public BattleWindow {
 public:
  Live<Label> tmp_guildAndRank, tmp_phase, tmp_season;
  Live<Label> tmp_win, tmp_draw, tmp_lose, tmp_point;
  Live<SmartGrid> roomList;
  Live<Button> Btn_Create, Btn_Join;
  FIELDS(base<BattleWindow>(this), tmp_guildAndRank, tmp_phase, tmp_season, tmp_win, tmp_draw, tmp_lose, tmp_point,
         roomList, Btn_Create, Btn_Join)
  void plain(Node& node);

  // Sets the ranking that is shown until the window has received its own.
  static void Set(const GuildPvPWidget::Result& result) { result_ = result; }
  void RefreshRankingInfo();
  void RefreshRoomList();
  void OnCreate();
  void OnJoin();
  void OnRoomListClicked(const DungeonRoomInfo& room);

  using BattleWindow::SelectField;
  void SelectField(Ptr<const FieldData> data) override;
  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void OnStateChanged(GuildPvPSeasonPhase phase);
  template <class M>
  void enter(const Ref<M>& request);

  static inline GuildPvPWidget::Result& result_ = resetAtStart();
  Ptr<const GuildPvPData> selected_;
  Subscription listening_;
};

}  // namespace Kelvo
