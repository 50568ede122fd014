#include "Kelvo/battle/modes/DungeonModes.h"

#include "Kelvo/battle/modes/DuelModes.h"
#include "Kelvo/battle/modes/InfTowerBattleSceneParam.h"
#include "Kelvo/battle/modes/ModeTest.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/battle/widgets/DungeonUI.h"
#include "Kelvo/screens/dungeons/NormalDungeonResult.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/people/DatingMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"

namespace Kelvo {
namespace {

struct DungeonModesTest : ModeTest {
  template <class Result>
  Ref<Result> result(int winner) {
    auto push = make<Result>();
    push->winTeamFlag = winner;
    push->reward = make<RewardInfo>();
    return push;
  }
};

// --- dungeons with the shared result window

template <class M, class D, class P, class R, BattleType battleType>
struct Kind {
  using Mode = M;
  using Data = D;
  using Param = P;
  using Result = R;
  static constexpr auto type = battleType;
};
using Boss = Kind<BossDungeonBattleSceneParam, BossDungeonData, BossDungeonBattleParam, BossDungeon_Result,
                  BattleType::BossDungeon>;
using Chaos = Kind<ChaosDungeonBattleSceneParam, ChaosDungeonData, ChaosDungeonBattleParam, ChaosDungeon_Result::Result,
                   BattleType::ChaosDungeon>;
using Exp = Kind<ExpDungeonBattleSceneParam, ExpDungeonData, ExpDungeonBattleParam, ExpDungeon_Result::Result,
                 BattleType::ExpDungeon>;
using Daily = Kind<DailyDungeonBattleSceneParam, DailyDungeonData, DailyDungeonBattleParam, DailyDungeon_Result::Result,
                   BattleType::DailyDungeon>;
using Dating = Kind<DatingDungeonBattleSceneParam, DatingDungeonData, DatingDungeonBattleParam, DatingDungeon_Result,
                    BattleType::DatingDungeon>;

template <class K>
struct SharedEnding : DungeonModesTest {};
using Kinds = testing::Types<Boss, Chaos, Exp, Daily, Dating>;
TYPED_TEST_SUITE(SharedEnding, Kinds);

TYPED_TEST(SharedEnding, ShowsWhetherThePlayerHasWon) {
  for (int winner : {0, 1}) {
    this->template inField<typename TypeParam::Data>(TypeParam::type);
    this->template begin<typename TypeParam::Mode>(make<typename TypeParam::Param>());
    EXPECT_TRUE(this->mode->getUI());
    this->enter(this->me);
    EXPECT_EQ(this->ending(this->template result<typename TypeParam::Result>(winner)), winner == 0 ? "won" : "lost");
    WindowManager::close();
  }
}

// --- individual modes

TEST_F(DungeonModesTest, ChaosGateCostsTheOpenerOneTicket) {
  constexpr auto ticket = ItemType(5603);
  struct {
    const char* what;
    uint64_t master;
    int area, left;
  } cases[] = {{"another's gate", 7, -1, 2}, {"his own", me, -1, 1}, {"after a lost link", me, 0, 1}};
  inField<ChaosDungeonData>(BattleType::ChaosDungeon).ticketType = ticket;
  team->inventory->addMaterial(ticket, 2);
  for (auto& [what, master, area, left] : cases) {
    auto param = make<ChaosDungeonBattleParam>();
    param->masterId = master;
    param->curArea = area;
    begin<ChaosDungeonBattleSceneParam>(param);
    EXPECT_EQ(team->inventory->countMaterial(ticket), left) << what;
  }
  team->inventory->removeMaterial(ticket, 1);
  begin<ChaosDungeonBattleSceneParam>([] {
    auto param = make<ChaosDungeonBattleParam>();
    param->masterId = me;
    return param;
  }());
  EXPECT_TRUE(mode->getUI());  // also without a ticket
}

TEST_F(DungeonModesTest, NormalDungeonAddsUpTheRewardsWonByDice) {
  inField<NormalDungeonData>(BattleType::NormalDungeon);
  auto& rules = begin<NormalDungeonBattleSceneParam>(make<NormalDungeonBattleParam>());
  enter(me);
  for (uint64_t winner : {me, uint64_t(7), me}) {
    auto dice = make<DiceResultNotify>();
    dice->teamId = winner;
    dice->reward = make<RewardInfo>();
    dice->reward->points = make<PointReward>();
    dice->reward->points->vals.add(make<PointElem>(RewardType::Gold, 10));
    controller->OnMsg(dice);
  }
  EXPECT_EQ(rules.accumedReward()->points->vals.sum([](auto& one) { return one->point; }), 20);
  dies(me);
  advanceTime(3.5f);
  EXPECT_TRUE(MainUI::popups.dungeonDie->isActive());
  auto end = make<NormalDungeon_Result::Result>();
  end->reward = make<RewardInfo>();
  controller->OnMsg(end);
  EXPECT_TRUE(MainUI::instance->hudTextRoot->active());
  advanceTime(9);
  EXPECT_TRUE(WindowManager::isOpened<NormalDungeonResult>(false));
  EXPECT_FALSE(MainUI::popups.dungeonDie->isActive());
}

TEST_F(DungeonModesTest, TowerHealsWeakUnitsAndStoresTheRecord) {
  using Rules = InfTowerBattleSceneParam;
  inField<InfTowerDungeonData>(BattleType::InfTowerDungeon);
  for (int stage : {1, 2}) battle.put<InfTowerTable>(format("{0},goal,1,1,1\n", stage));
  begin<Rules>(make<InfTowerBattleParam>());
  auto hurt = enter(me), well = enter(7);
  hurt->monster()->setCurHp(0.1f * hurt->monster()->getMaxHp());
  well->monster()->setCurHp(0.5f * well->monster()->getMaxHp());
  auto prepared = make<AreaPreparedNotify>();
  for (uint64_t uid : {me, uint64_t(7), uint64_t(99)})
    prepared->positions.add(make<PosRotByTeamId>())->monsterUid = uid;
  controller->OnMsg(prepared);
  advanceTime(0.2f);
  EXPECT_FLOAT_EQ(hurt->monster()->getCurHpRatio(), 0.3f);
  EXPECT_FLOAT_EQ(well->monster()->getCurHpRatio(), 0.5f);

  auto end = make<InfTower_Result::Result>();
  end->stageRecord = 3;
  end->reward = make<RewardInfo>();
  controller->OnMsg(end);
  EXPECT_EQ(team->infTower->GetCleared(), 3);
}

TEST_F(DungeonModesTest, ArenaFindsTheSideAndTheRecordOfThePlayer) {
  inField<ArenaFieldData>(BattleType::Arena);
  auto param = make<ArenaBattleParam>();
  param->redInfo = make<ArenaOpponentInfo>();
  param->blueInfo = make<ArenaOpponentInfo>();
  param->redInfo->teamId = 7;
  param->blueInfo->teamId = me;
  team->arena = make<ArenaTeamSchema>(me);
  begin<ArenaBattleSceneParam>(param);
  enter(me, 1);
  EXPECT_EQ(mode->myTeamFlag(), 1);
  auto end = make<Arena_EndBattle::Result>();
  end->winTeamFlag = 0;
  end->winnerArenaTeam = make<ArenaTeamSchema>(7);
  end->loserArenaTeam = make<ArenaTeamSchema>(me);
  end->loserArenaTeam->rating = 985;
  controller->OnMsg(end);
  EXPECT_EQ(team->arena->rating, 985);
}

}  // namespace
}  // namespace Kelvo
