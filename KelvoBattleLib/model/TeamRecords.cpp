#include "KelvoBattleLib/model/TeamRecords.h"

#include "KelvoBattleLib/battle/MonsterInfo.h"
#include "KelvoBattleLib/model/GuildRecords.h"
#include "KelvoBattleLib/model/SocialRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(TeamTable, OptionSchema, ShortcutSchema, AvatarGuildSchema, SimpleTeamInfo, DetailTeamInfo,
        DetailTeamInfo::AvataFamilyStatus)

}  // namespace KelvoBattleLib
