#pragma once
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/battle/Link.h"

namespace Kelvo {

class AvatarWidget;
class HeroPortraitWidget;
class SmartGrid;

using TargetSelectOption = ClientSaveData::TargetSelectOption;

// A nearby unit in the target list. Tapping an enemy makes it the hero's target.
class TargetSelectListItem : public Component {
 public:
  Live<AvatarWidget> avt;
  Live<Label> distance;
  Live<Node> enemy;
  Live<HeroPortraitWidget> monsterIcon;
  Live<Label> monsterName;
  FIELDS(avt, distance, enemy, monsterIcon, monsterName)
  void plain(Node& node);

  void Set(Monster& hero, Monster& monster);
  void OnClick();
  void onWake() override;

 private:
  Ref<MonsterLink> monster_;
};

// Lists players and field bosses near the hero, nearest first. Updated every five seconds.
class TargetSelectWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<Button> Btn_Refresh, Btn_Option;
  Live<Slider> refreshSlider;  // fills up until the next update
  FIELDS(grid, Btn_Refresh, Btn_Option, refreshSlider)
  void plain(Node& node);

  static inline Live<TargetSelectWidget> instance;
  void Refresh();
  static bool CheckFilter(Monster& hero, Monster& monster);  // whether the player's options include this unit
  const List<Ref<Monster>>& filtered() const { return filtered_; }

  void onWake() override;
  void onFrame() override;

 private:
  int64_t lastRefreshTick_ = 0;
  Ref<Monster> hero_;
  List<Ref<Monster>> filtered_ = empty;
};

class TargetSelectOptionTabMenu : public TabMenu {
 public:
  FIELDS(base<TabMenu>(this))
  void Set(TargetSelectOption option);
  void onWake() override;

 private:
  TargetSelectOption option_{};
};

// Options for the types of players and monsters in the target list.
class TargetSelectOptionWindow : public WidgetWindow {
 public:
  Live<SmartGrid> playerGrid, monsterGrid;
  FIELDS(base<WidgetWindow>(this), playerGrid, monsterGrid)
  bool closeOthers() const override { return false; }
  void plain(Node& node);
  void DoInvalidate() override;
};

}  // namespace Kelvo
