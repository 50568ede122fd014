/*
 * Applies the record and table macros to sounds and voice clip volumes.
 */
#include "KelvoBattleLib/tables/presentation/SoundTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(SoundData, VoiceClipVolumeData)
TABLES(SoundTable, VoiceClipVolumeTable)

}  // namespace KelvoBattleLib
