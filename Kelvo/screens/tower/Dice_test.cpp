/*
 * Tests the dice list from server message to visible row. The fixture pushes start, roll and
 * result messages through the test server, and the tests read the labels, buttons and gold that
 * follow from them. Pushed messages need a wait before their effect can be checked, while direct
 * calls to the manager take effect at once.
 */
#include "Kelvo/screens/tower/DiceListWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ScreenTest.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

struct DiceTest : ScreenTest {
  DiceTest() {
    // Rolls under this name count as the player's own, because DiceManager compares team names.
    team->team->teamName = "Ann";
    team->inventory = make<Inventory>(7);
    team->cash = make<CashSchema>();
    DiceManager::init();
    DiceManager::instance->OnLogIn();
    DiceManager::instance->OnLogIn();  // a reconnect may use the same client
  }
  // The manager is kept across scenes, so it has to be destroyed here or it would reach the next
  // test.
  ~DiceTest() override { destroy(DiceManager::instance->node()); }
  DiceListWidget& addList() {
    auto holder = make<Node>("");
    auto& drawn = addPlain<DiceListWidget>(*holder, "dice").node();
    // The widget under test is the copy on the canvas, not the one built under the loose holder.
    return *copy(drawn, &canvas.node()).get<DiceListWidget>();
  }
  void start(uint64_t id) {
    auto news = make<DiceStartNotify>();
    news->diceId = id;
    news->reward = make<RewardInfo>();
    news->reward->points->Add(RewardType::Gold, 100);
    news->endTime = TimeUtil::GetCurrentUSec() + 60;
    server.push(news);
  }
  void roll(uint64_t id, const char* name, int value) {
    auto news = make<DiceRollReq::Result>();
    news->diceId = id;
    news->teamName = name;
    news->diceVal = value;
    server.push(news);
  }
  void end(uint64_t id, uint64_t winner) {
    auto news = make<DiceResultNotify>();
    news->diceId = id;
    news->teamId = winner;
    news->reward = make<RewardInfo>();
    news->reward->points->Add(RewardType::Gold, 100);
    server.push(news);
  }
  // Returns the visible rows.
  std::vector<Live<DiceListItem>> rows() {
    std::vector<Live<DiceListItem>> seen;
    // Inactive rows are left out, so the size of the result is the number of dice on display.
    for (auto& row : findAll<DiceListItem>())
      if (row->isActiveAndEnabled()) seen.push_back(row);
    return seen;
  }
};

TEST_F(DiceTest, FirstPlayerWithTheHighestRollLeads) {
  auto& list = addList();
  EXPECT_FALSE(list.node().active());
  start(1);
  start(2);
  ASSERT_TRUE(wait([&] { return rows().size() == 2; }));
  auto row = rows()[0];
  EXPECT_EQ(row->tmp_highestName->text(), "-");
  row->OnRoll();
  EXPECT_EQ(sent<DiceRollReq>()->diceId, 1u);
  roll(1, "Aria", 42);
  // No dice has the id 9, so this 99 must not appear anywhere.
  roll(9, "Aria", 99);
  ASSERT_TRUE(wait([&] { return rows()[0]->tmp_highestName->text() == "Aria"; }));
  // A roll by another team leaves the player's button in place.
  EXPECT_TRUE(rows()[0]->Btn_Roll->node().active());
  roll(1, "Ann", 87);
  // Equals Ann's 87 but comes later, so Ann must stay in the lead.
  roll(1, "Brun", 87);
  roll(2, "Brun", 5);
  // This roll was pushed last, so once its 5 is visible the earlier ones have been handled too.
  ASSERT_TRUE(wait([&] { return rows()[1]->tmp_highestDice->text() == "5"; }));
  row = rows()[0];
  EXPECT_EQ(row->tmp_highestName->text(), "Ann");
  EXPECT_EQ(row->tmp_myDice->text(), "87");
  EXPECT_FALSE(row->Btn_Roll->node().active());

  // Team 5 is not the player's, so the dice goes away without a change in gold.
  end(1, 5);
  ASSERT_TRUE(wait([&] { return rows().size() == 1; }));
  EXPECT_EQ(team->getPoint(RewardType::Gold), 0);
  // Team 7 is the player's own. onResult raises the list before it applies the reward, but within
  // one call, so the gold is there when the wait ends.
  end(2, 7);
  ASSERT_TRUE(wait([&] { return !list.node().active(); }));
  EXPECT_EQ(team->getPoint(RewardType::Gold), 100);
}

TEST_F(DiceTest, NewListsShowExistingDiceUntilTheyAreCleared) {
  start(1);
  int count = -1;
  auto listening = DiceManager::instance->Subscribe([&](auto& dices) { count = dices.size(); });
  EXPECT_TRUE(wait([&] { return count == 1; }));
  // Subscribing passes the existing dice on immediately, so the row is expected without a wait.
  auto& list = addList();
  EXPECT_EQ(rows().size(), 1u);
  DiceManager::instance->Clear();
  EXPECT_EQ(count, 0);
  EXPECT_FALSE(list.node().active());
}

}  // namespace
}  // namespace Kelvo
