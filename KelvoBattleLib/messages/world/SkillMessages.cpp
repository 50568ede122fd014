/*
 * Lists the skill and experience messages for the macro, and includes the reward records because
 * the header only declares GainExpInfo.
 */
#include "KelvoBattleLib/messages/world/SkillMessages.h"

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(skillMessages, LevelUpSkill, LevelUpSkill::Result, LevelUpMastery, LevelUpMastery::Result, LevelUpJob,
         LevelUpJob::Result, ResetSkillPoints, ResetSkillPoints::Result, ChangeSkillPreset, ChangeSkillPreset::Result,
         ConsumeExp, ConsumeExp::Result)

}  // namespace KelvoBattleLib
