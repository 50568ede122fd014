#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class HeroPortraitWidget;

// A monster and its spoils, over all windows.
class MonsterInfoWindow : public WidgetWindow {
 public:
  Live<HeroPortraitWidget> portrait;
  Live<Label> tmp_name, tmp_level, tmp_tribe, tmp_attproperty, tmp_specialability;
  Live<GridLayout> rewardGrid;
  FIELDS(portrait, tmp_name, tmp_level, tmp_tribe, tmp_attproperty, tmp_specialability, rewardGrid)
  void Set(const Monster& monster);
};

// Name and description of a monster, on the half of the screen where no finger is.
class MonsterDescWindow : public Component {
 public:
  static inline Live<MonsterDescWindow> instance;
  Live<Label> tmp_name, tmp_desc;
  FIELDS(tmp_name, tmp_desc)
  static void plain(Node& node);

  static Live<MonsterDescWindow> Show();  // none without a main screen
  static void Hide();
  void Set(RaceType race);
  void Set(const MonsterInfo& monster);
};

}  // namespace Kelvo
