/*
 * Fills two small widgets, one with the computed battle power of a monster and one with the
 * portrait and level of a guild member.
 */
#include "Kelvo/screens/characters/TeamStatsWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TeamStatsWidget, TeamIconWidget)

void TeamStatsWidget::Set(const Ref<Monster>& who) {
  // Without a monster the label keeps its previous number.
  if (who)
    GUIHelper::setInt(tmp_powerVal,
                      Data::table<BattleParameter>()->calcMonsterBattlePower(*who->info(), who->abilities()));
}

void TeamIconWidget::Set(const AvatarGuildSchema& avatar) {
  // A race without a table row leaves the old portrait in place, while the level is still updated.
  if (auto row = Data::row<ChrTable>(avatar.raceType); row && sprite)
    GUIHelper::setSprite(sprite, row->model().chricon);
  GUIHelper::setInt(tmp_level, avatar.level);
}

}  // namespace Kelvo
