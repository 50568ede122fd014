/*
 * Registers the records for pets, vehicles and pet searches.
 */
#include "KelvoBattleLib/model/PetRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(PetSchema, VehicleSchema, SearchEndTime)

}  // namespace KelvoBattleLib
