#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct RewardPoint;
}

namespace Kelvo {

class SmartGrid;

using RewardItems = List<Ref<const RewardItem>>;
using RewardStep = std::pair<int, RewardItems>;  // a floor, rank or tier, and its rewards

// A row with the rewards of one step.
class ClearRewardItem : public Component {
 public:
  Live<Node> cleared, notclear;
  Live<Label> tmp_title;
  Live<SmartGrid> grid;
  FIELDS(cleared, notclear, tmp_title, grid)
  void plain(Node& node);

  // The title `fmt` has a placeholder for the step. Steps up to `clearIdx` are shown as cleared.
  void Set(const RewardStep& step, const Text& fmt, int clearIdx) { Set(step.first, step.second, fmt, clearIdx); }
  void Set(int rank, const RewardItems& reward, const Text& fmt, int clearIdx);
};

// Base of lists of rewards for each step, from the first to the last.
class ClearRewardWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)

  void DoInvalidate() override;
  virtual const List<RewardStep>& getRewards() = 0;
  virtual int getInitPos() = 0;  // the row to scroll to
  virtual int getCleared() = 0;  // the last cleared step
  virtual Text getStringFmt(int val) = 0;
  virtual void InvalidateGrid();

  // Converts a reward for this list: omits groups, and converts points to items.
  static RewardItems rewardValidate(const RewardItems& items, const List<Ref<const RewardPoint>>& points);
};

// The rewards of all floors of the tower, with that of the next floor at the top.
class ClearRewardWidget_InfTower : public ClearRewardWidget {
 public:
  Live<ClearRewardItem> myReward;
  FIELDS(base<ClearRewardWidget>(this), myReward)
  void plain(Node& node);

  void Set(int lastCleared) { lastStage_ = lastCleared; }  // call it before Show()
  void Show(bool show) override;
  const List<RewardStep>& getRewards() override { return rewards_; }
  int getInitPos() override { return 0; }
  int getCleared() override { return lastStage_; }
  Text getStringFmt(int val) override;
  void onWake() override { buildRewards(); }

 private:
  void buildRewards();
  int lastStage_ = 0;
  List<RewardStep> rewards_ = empty;  // sorted by floor
};

}  // namespace Kelvo
