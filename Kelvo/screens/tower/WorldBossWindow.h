#pragma once
#include "Kelvo/screens/dungeons/BattleWindow.h"
#include "Kelvo/ui/lists/SmartGrid.h"

namespace KelvoBattleLib {
struct WorldBossData;
}

namespace Kelvo {

class RewardPreviewPanel;

// A world boss with its opening hours.
class WorldBossTimeStage : public Component {
 public:
  Live<Image> bossImg;
  Live<Node> selected;
  Live<Label> bossName, openTime;
  Live<Node> bosslock;
  FIELDS(bossImg, selected, bossName, openTime, bosslock)
  void plain(Node& node);

  void Set(Ref<const WorldBossData> data, int idx, bool isSelected, Callback<int> callback);
  void OnClick();  // locked bosses can be selected, too
  void onWake() override;

 private:
  Ref<const WorldBossData> data_;
  int index_ = 0;
  Callback<int> callback_;
};

// Entry to the fight against a world boss, together with other players. A redraw has no effect unless another boss was
// selected.
class WorldBossWindow : public BattleWindow {
 public:
  Live<Image> imgWindowBg;
  Live<SmartGrid> m_timeStageGrid;
  Live<Label> m_countOfUserAllowed, m_stateOfUserAllowed;
  Live<Button> m_viewReward, m_enterPlay;
  Live<RewardPreviewPanel> rewardInfo;
  FIELDS(base<BattleWindow>(this), imgWindowBg, m_timeStageGrid, m_countOfUserAllowed, m_stateOfUserAllowed,
         m_viewReward, m_enterPlay, rewardInfo)
  void plain(Node& node);

  struct TimeStageProvider : SmartGrid::IDataProvider {
    int index = -1;  // of the selected boss
    Callback<int> OnSelected;
    List<Ref<const WorldBossData>> sortedDatas = empty;
    int count() override { return sortedDatas.size(); }
    void Set(int idx, Node& cell) override;
  };

  const Ref<const WorldBossData>& selected() const { return selected_; }  // null if there are no bosses
  void OnSelectedTimeStage(int index);
  void OnEnterPlay();
  void OnViewReward();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  bool ApplySelectedTimeStage();
  void showRewards();
  void EnterPlay(const Text& fieldId);
  Routine UpdateUserAllowed();

  Ref<TimeStageProvider> stages_;
  int selectedIndex_ = -1;
  Ref<const WorldBossData> selected_;
  Handle updating_;
};

}  // namespace Kelvo
