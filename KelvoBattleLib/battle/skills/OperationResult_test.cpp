#include "KelvoBattleLib/battle/skills/OperationResult.h"

#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/skills/SkillChecks.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace KelvoBattleLib {
namespace {

using States = WithTables;

TEST_F(States, ArriveWithTheLevelOfTheirSkill) {
  put<SkillLevelValueTable>("Wolf,3\n" + line({{3, "5"}, {4, "7.5"}}));
  auto skills = put<SkillTable>(line({{1, "Wolf"}, {2, "3"}, {62, "Stun"}, {65, "9"}, {101, "EEE"}}) +
                                line({{43, "1"}, {62, "Sleep"}, {65, "9"}, {101, "EEE"}}));
  auto row = skills->GetSkillByLevel("Wolf.3", 5);
  // A pet has a copy of its own.
  for (Ref<const SkillData> skill : {row, Ref<const SkillData>(row->Clone())}) {
    AbnormalStateInfo sent;
    sent.keepTime = 4;
    sent.skillData = skill;
    sent.skillOperation = skill->oper1;
    AbnormalStateInfo state;
    fromBytes(toBytes(sent), state);
    EXPECT_EQ(state.keepTime, 4);
    EXPECT_EQ(state.skillData, row);
    EXPECT_EQ(state.skillData->getSkillLevel(), 5);
    EXPECT_EQ(state.skillData->cooltime, 7.5f);
    EXPECT_EQ(state.skillOperation->abnormalStateOp->abnormalStateType2, MonsterStateType::Sleep);
  }
}

TEST_F(States, OfUnknownSkillsDoNothing) {
  AbnormalStateInfo state;
  fromBytes(toBytes(AbnormalStateInfo()), state);
  EXPECT_FALSE(state.skillData);
  EXPECT_TRUE(state.skillOperation->abnormalStateOp->isEmptyEffect());
}

}  // namespace
}  // namespace KelvoBattleLib
