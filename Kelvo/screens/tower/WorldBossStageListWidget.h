#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"

namespace Kelvo {

class SmartGrid;

// A boss that all players of a server fight together.
class WorldBossStageBtn : public Component {
 public:
  ENUM(State, Locked, Open, Cleared);
  Live<Node> locked, open, cleared;
  FIELDS(locked, open, cleared)

  Callback<State> callback;
  State state() const { return state_; }
  void Set(const Ref<WorldBossStateSchema>& boss);  // null for a locked boss
  void onWake() override;

 private:
  State state_{};
};

// List of world bosses, with the player's progress against each.
class WorldBossStageListWidget : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  FIELDS(base<WidgetWindow>(this), grid)

  List<Ref<WorldBossStateSchema>> stages = empty;
  Callback<const Ref<WorldBossStateSchema>&, const Ref<WorldBossPersonalSchema>&> stageSelected;
  void DoInvalidate() override;

 private:
  void select(const Ref<WorldBossStateSchema>& stage);
};

// The selected world boss.
class WorldBossBattleWidget : public WidgetWindow {
 public:
  Live<Button> Btn_Start;  // has no function
  FIELDS(base<WidgetWindow>(this), Btn_Start)

  Ref<WorldBossStateSchema> state;
  Ref<WorldBossPersonalSchema> personal();  // returns the player's record, and creates it if necessary
};

}  // namespace Kelvo
