#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"

namespace Kelvo {

class SmartGrid;

// A boss that all players of a server wear down together.
class WorldBossStageBtn : public Component {
 public:
  ENUM(State, Locked, Open, Cleared);
  Live<Node> locked, open, cleared;
  FIELDS(locked, open, cleared)

  Callback<State> callback;
  State state() const { return state_; }
  void Set(const Ref<WorldBossStateSchema>& boss);  // none for a locked one
  void onWake() override;

 private:
  State state_{};
};

// All of them, with what the player has done against each.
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

// World boss to fight.
class WorldBossBattleWidget : public WidgetWindow {
 public:
  Live<Button> Btn_Start;  // does nothing
  FIELDS(base<WidgetWindow>(this), Btn_Start)

  Ref<WorldBossStateSchema> state;
  Ref<WorldBossPersonalSchema> personal();  // the player's own record, a new one if need be
};

}  // namespace Kelvo
