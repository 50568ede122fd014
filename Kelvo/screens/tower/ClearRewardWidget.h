#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct RewardPoint;
}

namespace Kelvo {

class SmartGrid;

using RewardItems = List<Ref<const RewardItem>>;
using RewardStep = std::pair<int, RewardItems>;  // a floor, rank or tier, and what it gives

// A step of such a ladder.
class ClearRewardItem : public Component {
 public:
  Live<Node> cleared, notclear;
  Live<Label> tmp_title;
  Live<SmartGrid> grid;
  FIELDS(cleared, notclear, tmp_title, grid)
  static void plain(Node& node);

  // The title has the step in its place; steps up to `clearIdx` count as cleared.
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
  virtual int getInitPos() = 0;  // the row that is seen first
  virtual int getCleared() = 0;  // the last step that counts as cleared
  virtual Text getStringFmt(int val) = 0;
  virtual void InvalidateGrid();

  // Reward as it can be shown: no groups, and points as things.
  static RewardItems rewardValidate(const RewardItems& items, const List<Ref<const RewardPoint>>& points);
};

// The floors of the tower, and first of all the next one.
class ClearRewardWidget_InfTower : public ClearRewardWidget {
 public:
  Live<ClearRewardItem> myReward;
  FIELDS(base<ClearRewardWidget>(this), myReward)
  static void plain(Node& node);

  void Set(int lastCleared) { lastStage_ = lastCleared; }  // before it is shown
  void Show(bool show) override;
  const List<RewardStep>& getRewards() override { return rewards_; }
  int getInitPos() override { return 0; }
  int getCleared() override { return lastStage_; }
  Text getStringFmt(int val) override;
  void onWake() override { buildRewards(); }

 private:
  void buildRewards();
  int lastStage_ = 0;
  List<RewardStep> rewards_ = empty;  // by floor
};

}  // namespace Kelvo
