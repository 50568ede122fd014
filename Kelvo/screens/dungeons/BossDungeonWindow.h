#pragma once
#include "Kelvo/screens/dungeons/BattleWindow.h"

namespace KelvoBattleLib {
struct BossDungeonData;
}

namespace Kelvo {

struct LimitLevelProvider;
class RewardPreviewPanel;
class SmartGrid;

// A boss dungeon with its picture.
class BossDungeonStage : public Component {
 public:
  Live<Label> tmp_title;
  Live<Image> img;
  Live<Node> selected;
  FIELDS(tmp_title, img, selected)
  void plain(Node& node);

  Callback<BossDungeonStage&> callback;
  Ptr<const BossDungeonData> data;
  void Set(Ptr<const BossDungeonData> stage, bool isSelected);
  void onWake() override;
};

// A difficulty with its dots and the required level.
class BossDungeonDifficulty : public Component {
 public:
  Live<Label> tmp_title, tmp_limitLevel;
  List<Live<Image>> areaDots;
  Live<Node> selected;
  FIELDS(tmp_title, tmp_limitLevel, areaDots, selected)

  Callback<BossDungeonDifficulty&> callback;
  int difficulty = 0;
  void Set(const BossDungeonData& data, int idx, bool isSelected);
  void onWake() override;
};

// Lobby for the boss of the day: creates a room, or joins one that is waiting for players.
class BossDungeonWindow : public BattleWindow {
 public:
  Live<BossDungeonStage> stage;
  Live<SmartGrid> levelGrid;
  Live<Button> Btn_Create, Btn_Join;
  Live<Label> fieldName, bossName, title, remainTime, maxMemberCount, remainTickets;
  Live<Button> m_viewReward;
  Live<RewardPreviewPanel> rewardInfo;
  FIELDS(base<BattleWindow>(this), stage, levelGrid, Btn_Create, Btn_Join, fieldName, bossName, title, remainTime,
         maxMemberCount, remainTickets, m_viewReward, rewardInfo)
  void plain(Node& node);

  Ptr<const BossDungeonData> selectedStage() const { return selectedStage_; }  // null on a day without a boss
  void OnStageSelected(const BossDungeonData& stage);                          // shows its rules until the next redraw
  void OnLevelSelected(int idx);                                               // saved on this device
  void OnCreate();
  void OnJoin();
  void OnViewReward();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  template <class M>
  void enter(const Ref<M>& request);
  void showRewards();

  Ptr<const BossDungeonData> selectedStage_;
  int selectedDifficulty_ = 0;
  Ref<LimitLevelProvider> limitLevelProvider_;
};

// List of all boss dungeons, to select one.
class BossDungeonStageListWindow : public WidgetWindow {
 public:
  Live<SmartGrid> stageList;
  FIELDS(base<WidgetWindow>(this), stageList)

  Callback<Ptr<const BossDungeonData>> OnSelected;
  Ptr<const BossDungeonData> selected;
  void Show(bool show) override;

 private:
  void OnStageSelected(Ptr<const BossDungeonData> stage);
};

}  // namespace Kelvo
