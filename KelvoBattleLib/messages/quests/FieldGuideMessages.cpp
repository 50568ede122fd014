#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

RECORDS(FieldguideStateNotify::Info)
MESSAGES(fieldGuideMessages, FieldGuide_GetSpecialReward, FieldGuide_GetSpecialReward::Result,
         FieldGuide_SubmitCompleted, FieldGuide_SubmitCompleted::Result, FieldGuide_UpdateCompletingCount,
         FieldguideStateNotify, CollectionComplete, CollectionComplete::Result, CollectionImprint,
         CollectionImprint::Result)

std::string toText(const FieldGuide_UpdateCompletingCount& message) {
  return format("FieldGuide_UpdateCompletingCount: type={0}, tid={1}, addCount={2}, reset={3}", message.type,
                message.tid, message.addCount, message.reset);
}

}  // namespace KelvoBattleLib
