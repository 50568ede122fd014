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

// Unit nearby in the list of targets. A tap on an enemy makes him the hero's target.
class TargetSelectListItem : public Component {
 public:
  Live<AvatarWidget> avt;
  Live<Label> distance;
  Live<Node> enemy;
  Live<HeroPortraitWidget> monsterIcon;
  Live<Label> monsterName;
  FIELDS(avt, distance, enemy, monsterIcon, monsterName)
  static void plain(Node& node);

  void Set(Monster& hero, Monster& monster);
  void OnClick();
  void onWake() override;

 private:
  Ref<MonsterLink> monster_;
};

// Players and field bosses around the hero, the nearest first; looks every five seconds.
class TargetSelectWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<Button> Btn_Refresh, Btn_Option;
  Live<Slider> refreshSlider;  // runs up to the next look
  FIELDS(grid, Btn_Refresh, Btn_Option, refreshSlider)
  static void plain(Node& node);

  static inline Live<TargetSelectWidget> instance;
  void Refresh();
  static bool CheckFilter(Monster& hero, Monster& monster);  // the player's options decide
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

// Options for the kinds of players and monsters that a tap may select.
class TargetSelectOptionWindow : public WidgetWindow {
 public:
  Live<SmartGrid> playerGrid, monsterGrid;
  FIELDS(base<WidgetWindow>(this), playerGrid, monsterGrid)
  bool closeOthers() const override { return false; }
  static void plain(Node& node);
  void DoInvalidate() override;
};

}  // namespace Kelvo
