#include "Kelvo/ui/game/SkillIconWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SkillIconWidget)

void SkillIconWidget::Set(const SkillData& skill, int level, bool showMaxLevel) {
  GUIHelper::setSprite(icon, skill.skillicon);
  auto levels = Data::table<SkillLevelValueTable>();
  if (showMaxLevel && levels)
    GUIHelper::setRate(tmp_level, int64_t(level), int64_t(levels->getMaxLevel(skill.raceType, skill.skillType)), false);
  else
    GUIHelper::setInt(tmp_level, level);
}

}  // namespace Kelvo
