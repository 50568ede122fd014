/*
 * Declares a list of a character's crafts and the cell that shows one of them, with the list
 * refilled from the team last given to it.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct JobData;
}

namespace Kelvo {

class SmartGrid;

// Progress of a character in one craft.
class UpbringingElement : public WidgetBase {
 public:
  Live<Image> icon;
  Live<Label> tmp_txt, tmp_lv, tmp_Exp;
  Live<Slider> slider;
  FIELDS(icon, tmp_txt, tmp_lv, tmp_Exp, slider)
  void plain(Node& node);
  void Set(const JobData& job, const TeamInfo& team);
};

// List of all crafts.
class UpbringingWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void plain(Node& node);
  void Set(const Ref<TeamInfo>& team);
  void DoInvalidate() override;
  void onEnable() override;

 private:
  // Null until Set(); kept so that DoInvalidate() can fill the cells again without a new argument.
  Ref<TeamInfo> teamInfo_;
};

}  // namespace Kelvo
