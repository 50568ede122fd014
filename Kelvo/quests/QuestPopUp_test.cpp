/*
 * Runs the quest card on a test screen with small tables and a fake server, and checks auto
 * progress, the lack of space in the bag and the dropping of a quest. The fixture loads the card
 * and `show` opens it for a fresh quest; the tests then advance time with `frame` or raise button
 * clicks. Replies arrive later, so their effects are awaited with `wait`.
 */
#include "Kelvo/quests/QuestPopUp.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace Kelvo {
namespace {

// Quest 5 gives the reward `gold` and quest 6 gives none. The option for auto progress is switched
// on for each test, because it lives outside the fixture and some tests leave it off.
struct QuestCardTest : ScreenTest {
  QuestCardTest() {
    tables.put<QuestTable>("5,Main,1,,gold\n,,,,,,,Reward\n6,Main,1\n,,,,,,,Reward\n");
    tables.put<RewardTable>("gold,,,,5,5\n");
    tables.put(make<GameParameters>());
    team->quest = make<QuestTotalInfo>();
    team->inventory = make<Inventory>(7);
    OptionManager::options().autoQuestProgress.set(1);
  }
  Ref<QuestInfo> show(int id, QuestPopUp::PopUpType type) {
    auto quest = make<QuestInfo>(id, 0, 0);
    card.Show(quest, type);
    return quest;
  }
  bool isAuto() const { return card.Btn_mainQuestAutoProgress->on(); }

  WithTables tables;
  QuestPopUp& card =
      *AssetLoader::Instance->LoadUI<QuestPopUp>(ResourcePath("ui/popups/QuestPopUp.template"), canvas.node(), false);
};

TEST_F(QuestCardTest, AutoProgressStopsWhenTheRewardIsRefused) {
  server.on<ReceiveQuestReward>([](auto& request) {
    auto error = make<ServerError>();
    // Ties the error to the request, whose error callback then runs.
    error->reqPacketIdx = request.packetIdx;
    return error;
  });
  auto quest = show(5, QuestPopUp::PopUpType::ReceiveReward);
  EXPECT_TRUE(isAuto());
  // One second is less than the delay of 2, so the card is still open. The next step brings the
  // total to 2.5.
  frame(1);
  EXPECT_TRUE(card.isActive());
  frame(1.5f);
  EXPECT_FALSE(card.isActive());
  // The quest counts as completed before the refusal arrives; afterwards `cur` is back at 0.
  EXPECT_TRUE(quest->completed());
  EXPECT_TRUE(wait([&] { return !isAuto(); }));
  EXPECT_EQ(quest->cur, 0);
  EXPECT_EQ(OptionManager::options().autoQuestProgress.get(), 0);
}

TEST_F(QuestCardTest, RewardWaitsForSpaceInTheBag) {
  auto potion = make<ItemData>();
  potion->id = ItemType::HPPotion_01;
  potion->kindCategory = ItemKindCategory::Consumption;
  tables.table<ItemTable>()->Add(potion);
  tables.put<RewardTable>("potion\n,Item,HPPotion_01,1\n");
  tables.put<QuestTable>("7,Main,1,,potion\n,,,,,,,Reward\n");
  auto quest = show(7, QuestPopUp::PopUpType::ReceiveReward);
  frame(3);
  // There is no room for the potion, so auto progress has switched itself off instead of sending a
  // request.
  EXPECT_FALSE(isAuto());
  frame();  // a short one, since the toast would fade out at once after a long one
  card.Btn_Receive->onClick.raise();
  auto toast = engine::find<Toast>();
  ASSERT_TRUE(toast);
  EXPECT_EQ(toast->tmp_msg->text(), "<<toasts>>#inventory.full_quest");
  EXPECT_TRUE(card.isActive());
  EXPECT_FALSE(quest->completed());
  // One slot is enough for the single potion, so the same click now succeeds.
  team->team->maxInventory = 1;
  card.Btn_Receive->onClick.raise();
  EXPECT_TRUE(quest->completed());
  EXPECT_EQ(sent<ReceiveQuestReward>()->questId, 7);
}

// The click on Yes sends the request, and the quest disappears only with the reply, hence the
// `wait`.
TEST_F(QuestCardTest, DroppedQuestLeavesTheList) {
  server.on<DropQuest>([](auto&) { return make<DropQuest::Result>(); });
  team->quest->AddQuest(5, 0, 0);
  show(5, QuestPopUp::PopUpType::DailyQuestDrop);
  card.Btn_Drop->onClick.raise();
  MessageWindow::GetMessageWindow()->Btn_Yes->onClick.raise();
  EXPECT_TRUE(wait([&] { return !team->quest->findQuest(5); }));
}

TEST_F(QuestCardTest, AutoProgressOnlyReceivesRewards) {
  for (auto type : {QuestPopUp::PopUpType::DailyQuestAccept, QuestPopUp::PopUpType::DailyQuestDrop}) {
    show(5, type);
    // Three seconds exceed the delay, so only the type of the pop-up keeps auto progress from
    // acting.
    frame(3);
    EXPECT_TRUE(card.isActive() && isAuto()) << toText(type);
    EXPECT_FALSE(card.Btn_mainQuestAutoProgress->node().active())
        << "the button has no effect here, so it must be hidden";
  }
  show(6, QuestPopUp::PopUpType::ReceiveReward);
  frame(3);
  EXPECT_TRUE(card.isActive()) << "a quest without a reward must not be received automatically";
  EXPECT_FALSE(isAuto());
  EXPECT_TRUE(server.take<ReceiveQuestReward>().empty());
}

}  // namespace
}  // namespace Kelvo
