#include "KelvoBattleLib/model/Schemas.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(SchemaBase, TeamComponentSchemaBase, TeamUniqueElementSchemaBase, TeamCombinedElementSchemaBase,
        TeamCombinedElementSchemaBase_String, GuildComponentSchemaBase, GuildUniqueElementSchemaBase,
        GuildCombinedElementSchemaBase)

}  // namespace KelvoBattleLib
