#pragma once
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/tables/units/MasteryTable.h"

namespace Kelvo {

class SmartGrid;

// A mastery in the list.
class MasteryElement : public WidgetBase {
 public:
  Live<Image> icon;
  Live<Label> tmp_txt, tmp_lv;
  Live<Node> selected;
  Live<Node> obj_fx_ui_skill_lvup, obj_fx_ui_skill_reset;  // samples for LevelEffects
  FIELDS(icon, tmp_txt, tmp_lv, selected, obj_fx_ui_skill_lvup, obj_fx_ui_skill_reset)
  void plain(Node& node);

  void Set(Ptr<const MasteryData> data, int level);

 private:
  Ptr<const MasteryData> data_;
  LevelEffects effects_;
};

// Lists the masteries of the hero's race, of which one is selected.
class MasteryWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void plain(Node& node);

  static bool isUpgradable(const TeamInfo& team, const MasteryData& mastery);  // ignores the price in gold
  static bool hasUpgradable(const TeamInfo& team, const List<Ptr<const MasteryData>>& masteries);

  Event<> onSelected;
  const Ptr<const MasteryData>& selected() const { return selected_; }

  void Set(const TeamInfo& team);
  void OnSelected(Ptr<const MasteryData> data);
  void DoInvalidate() override;
  void onEnable() override;

 private:
  List<Ptr<const MasteryData>> datas_;
  Ptr<const MasteryData> selected_;
};

// Badge shown while a mastery can be raised.
struct MasteryNotifier : Notifier {
  int check() override;
};

}  // namespace Kelvo
