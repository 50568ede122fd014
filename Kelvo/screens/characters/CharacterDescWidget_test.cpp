/*
 * Tests the gauge that changes colour when it is full, the character sheet, and the row for a
 * craft's progress. The sheet test shows the same hero twice, first as the player's own character
 * and then under another team id, to tell session values from passed ones.
 */
#include "Kelvo/screens/characters/CharacterDescWidget.h"

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "host/Characters.h"
#include "host/World.h"
#include "Kelvo/screens/characters/CharacterStatsWidget.h"
#include "Kelvo/screens/characters/UpbringingWidget.h"
#include "Kelvo/ui/game/ChaoMarkWidget.h"
#include "Kelvo/ui/game/SkillIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/UiTest.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/tables/items/JobTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace Kelvo {
namespace {

// With a maximum of 10, the value 11 is 0.1 into the second colour. An exact multiple stays full,
// so 20 gives a share of 1 in colour 1, not 0 in colour 2. After three colours it starts over: 31
// is 0.1 into colour 0. Negative values and a maximum of 0 give an empty gauge.
TEST(SetStateColor, StartsOverInTheNextColourWhenFull) {
  SetStateColor gauge{.maxGauge = 10, .stateColors = {{}, {}, {}}};
  struct {
    float value, share;
    int colour;
  } cases[] = {{0, 0, 0}, {-5, 0, 0}, {10, 1, 0}, {11, 0.1f, 1}, {20, 1, 1}, {25, 0.5f, 2}, {31, 0.1f, 0}};
  for (auto& [value, share, colour] : cases) {
    auto lap = gauge.lapOf(value);
    EXPECT_FLOAT_EQ(lap.share, share) << value;
    EXPECT_EQ(lap.colour, colour) << value;
  }
  gauge.maxGauge = 0;
  EXPECT_EQ(gauge.lapOf(5).share, 0);
}

struct Descriptions : UiTest {
  Descriptions() {
    host::loadWorld("build/world", "data/shields.json");
    withTexts({{"etcmsg", "begun", "{0}"}, {"chao_name", "grade_2", "Brigand"}});
  }
  // Unsets the table data, so that the next test doesn't run on this one's world.
  ~Descriptions() override { Data::use(nullptr); }
  static Ref<TeamInfo> heroOf(int level) {
    auto team = host::newCharacter({}, "Ann", RaceType("Crusader"), {});
    team->team->level = level;
    return team;
  }
};

// The player's own values are current, those of others are the ones passed to Set().
TEST_F(Descriptions, DistinguishOwnCharacterFromOthers) {
  auto ann = heroOf(30);
  Session::init();
  Session::instance->setTeamInfo(ann, nullptr, nullptr, empty, empty);
  auto& desc = addPlainCopy<CharacterDescWidget>(canvas.node());
  auto hero = ann->CreateHero(nullptr);
  auto guild = make<GuildJoinStateSchema>();
  // The id stays 0, so the sheet must report no guild although the record has a name.
  guild->guildName = "Lanterns";
  desc.Set(hero, guild);
  EXPECT_EQ(desc.tmp_name->text(), "Ann");
  EXPECT_TRUE(desc.noGuildPanel->active() && !desc.guildPanel->active());
  EXPECT_FALSE(desc.chaoMark->isActive());
  EXPECT_EQ(desc.tmp_createdate->text(), TimeStringUtil::ConvertToDateString(ann->team->created));
  auto strong = desc.tmp_battlepower->text();
  // Only the session's team drops to level 1; `hero` was created earlier and keeps level 30. The
  // battle power can change only if the sheet asks the session.
  ann->team->level = 1;
  desc.DoInvalidate();
  EXPECT_NE(desc.tmp_battlepower->text(), strong);

  auto& other = addPlainCopy<CharacterDescWidget>(canvas.node());
  // With a foreign team id the sheet must use the hero as passed, so it shows the level 30 power
  // again while the session is at level 1.
  hero->teamId = 99;
  hero->chaoGrade = ChaoticDefinition::ChaoGrade::Step_2;
  guild->guildId = 5;
  other.Set(hero, guild);
  EXPECT_EQ(other.tmp_battlepower->text(), strong);
  EXPECT_EQ(other.tmp_createdate->text(), "");
  EXPECT_EQ(other.tmp_guildName->text(), "Lanterns");
  EXPECT_EQ(other.tmp_chaoName->text(), "Brigand");
  EXPECT_TRUE(other.chaoMark->isActive());

  for (auto& icon : other.skills->node().getBelow<SkillIconWidget>(false))
    EXPECT_FALSE(icon->skillData()->isDefault) << "the basic attack isn't a skill to show";
  Text played;
  other.onSkillClicked = [&](auto& skill) { played = skill.GetId(); };
  frame(fingerFrame);
  tap(*other.skills->getFirstActivated());
  EXPECT_FALSE(played.isEmpty());
  // The type is spelled out because a bare nullptr would fit both the Monster and the MonsterInfo
  // overload.
  other.Set(Ref<MonsterInfo>(), nullptr);
  EXPECT_EQ(other.tmp_attack->text(), "0");
}

TEST_F(Descriptions, CraftAtItsLastLevelShowsMax) {
  auto ann = heroOf(1);
  auto& row = addPlainCopy<UpbringingElement>(canvas.node());
  auto& mining = *Data::row<JobTable>(JobType::Mining);
  auto levels = Data::table<LevelTable>();
  int first = int(levels->GetReqExp("job", 1, GradeType::None));
  ann->team->SetJobExp(JobType::Mining, first / 2);
  row.Set(mining, *ann);
  EXPECT_EQ(row.tmp_Exp->text(), format("{0} / {1}", first / 2, first));
  // The tolerance covers the integer division: if 101 points were needed, half would be 50 and the
  // gauge at about 0.495.
  EXPECT_NEAR(row.slider->value(), 0.5f, 0.02f);
  // Far more than the craft's levels require, so the row has no next level to count towards.
  ann->team->SetJobExp(JobType::Mining, 1'000'000'000);
  row.Set(mining, *ann);
  EXPECT_EQ(row.tmp_Exp->text(), "MAX / MAX");
  EXPECT_EQ(row.slider->value(), 1);
}

}  // namespace
}  // namespace Kelvo
