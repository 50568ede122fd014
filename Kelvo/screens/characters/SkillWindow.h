#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct SkillData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Skills and masteries of the hero.
class SkillWindow : public WidgetWindow {
 public:
  void SelectSkill(const SkillData& /*skill*/) {}
};

}  // namespace Kelvo
