#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class HeroPortraitWidget;

// A monster and its drops, in front of all windows.
class MonsterInfoWindow : public WidgetWindow {
 public:
  Live<HeroPortraitWidget> portrait;
  Live<Label> tmp_name, tmp_level, tmp_tribe, tmp_attproperty, tmp_specialability;
  Live<GridLayout> rewardGrid;
  FIELDS(portrait, tmp_name, tmp_level, tmp_tribe, tmp_attproperty, tmp_specialability, rewardGrid)
  void Set(const Monster& monster);
};

// Name and description of a monster, on the half of the screen that the player isn't touching.
class MonsterDescWindow : public Component {
 public:
  static inline Live<MonsterDescWindow> instance;
  Live<Label> tmp_name, tmp_desc;
  FIELDS(tmp_name, tmp_desc)
  void plain(Node& node);

  static Live<MonsterDescWindow> Show();  // null without a main screen
  static void Hide();
  void Set(RaceType race);
  void Set(const MonsterInfo& monster);
};

}  // namespace Kelvo
