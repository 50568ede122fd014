#pragma once
#include <map>

#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"

namespace Kelvo {

class AchievementNotifierWidget;
class SmartGrid;

// The tab of a category, on the same node as a TabMenu.
class AchievementTab : public Component {
 public:
  List<Live<PlainLabel>> tmp_text = empty;
  Live<AchievementNotifierWidget> notifier;
  FIELDS(tmp_text, notifier)
  void plain(Node& node);

  void Set(AchievementCategory category, bool selected, Callback<AchievementCategory> callback);

 private:
  void OnSelected();
  AchievementCategory category_{};
  Callback<AchievementCategory> callback_;
};

// Achievements or daily missions by category. Opens the category of the first claimable reward, or else the one passed
// by the caller.
class AchievementWindowBase : public WidgetWindow {
 public:
  using Param = AchievementCategory;
  using Rows = AchievementTable::Rows;

  Live<SmartGrid> tabGrid, achievementGrid;
  Live<Button> Btn_ReceiveAll;
  FIELDS(base<WidgetWindow>(this), tabGrid, achievementGrid, Btn_ReceiveAll)

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

  void onReceiveReward();  // also sorts the lists again, which otherwise keep their order while the window is open
  void selectCategory(AchievementCategory category);
  AchievementCategory selectedCategory() const { return selectedCategory_; }
  Rows getList(AchievementCategory category) const;

 protected:
  explicit AchievementWindowBase(AchievementType type) : type_(type) {}
  static void plain(Node& node, AchievementType type);

 private:
  const Rows& getAllList() const;
  void refreshList();
  void showFirst();
  bool checkRewardAble() const;
  void OnReceiveAll();

  const AchievementType type_;
  AchievementCategory selectedCategory_ = AchievementCategory::Battle;
  std::map<AchievementCategory, Rows> tables_;  // only categories that have goals
};

class AchievementWindow : public AchievementWindowBase {
 public:
  AchievementWindow() : AchievementWindowBase(AchievementType::Achievement) {}
  FIELDS(base<AchievementWindowBase>(this))
  static void plain(Node& node) { AchievementWindowBase::plain(node, AchievementType::Achievement); }
};

class DailyMissionWindow : public AchievementWindowBase {
 public:
  DailyMissionWindow() : AchievementWindowBase(AchievementType::DailyMission) {}
  FIELDS(base<AchievementWindowBase>(this))
  static void plain(Node& node) { AchievementWindowBase::plain(node, AchievementType::DailyMission); }
};

}  // namespace Kelvo
