/*
 * Tests selling and combining by pressing buttons in the real windows while a scripted server
 * answers. The tests fill the team before they open a window, then compare the requests that were
 * sent, the team's lists and what the widgets show. Template helpers run the same steps for pets
 * and vehicles, so both traits types are covered. Handlers set with server.on decide the replies,
 * and server.take empties the record of requests, which lets a test count those of a single step.
 */
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/screens/items/filters/ItemFilterOptionWidget.h"
#include "Kelvo/screens/pets/CompanionTest.h"
#include "Kelvo/screens/pets/PetCombineWidget.h"
#include "Kelvo/screens/pets/PetSellWidget.h"
#include "Kelvo/screens/pets/PetWindow.h"
#include "Kelvo/screens/pets/SummonWindows.h"
#include "Kelvo/screens/pets/VehicleWindow.h"
#include "Kelvo/screens/store/StoreResultWindow.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/text/UILabel.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"

namespace Kelvo {
namespace {

struct Trade : CompanionTest {
  // Carries the packet index of the request that it refuses.
  static Ref<NetMsgResult> refusalOf(const NetMsgBase& request) {
    auto refusal = make<ServerError>();
    refusal->msg = "unknownerror";
    refusal->reqPacketIdx = request.packetIdx;
    return refusal;
  }
  // Sells 45 pets or vehicles. The server accepts the first request, refuses the second, and accepts the rest at the
  // next attempt.
  template <class T>
  void sellAll(typename T::Window& window) {
    // Atomic, so that the server may call the handler on another thread. Requests 1 and 2 belong
    // to the first attempt, 3 and 4 to the second.
    std::atomic<int> asked = 0;
    server.on<typename T::Sell>([&](auto& request) -> Ref<NetMsgResult> {
      return ++asked == 2 ? refusalOf(request) : make<typename T::Sell::Result>();
    });
    window.OnSell();
    // Gets one number per attempt, not per request.
    std::vector<int> sold;
    window.sell->onSoldCallback = [&](auto& gone) { sold.push_back(gone.size()); };
    // Adds without redrawing, so the panel is invalidated once by hand before its label is read.
    for (auto& owned : List(T::ownedBy(*team))) window.sell->Add(owned, false, true);
    window.sell->Invalidate();
    frame();
    EXPECT_EQ(window.sell->tmp_sellcount->text(), "( 45/20 )");
    press(window.sell->Btn_Sell->node());
    ASSERT_TRUE(wait([&] { return !sold.empty(); }));
    // The first page of 20 went through and the second was refused, so 45 - 20 = 25 stay owned and
    // selected, and the panel stays open.
    EXPECT_EQ(sold, std::vector{20});
    EXPECT_EQ(window.sell->selecteds().size(), 25);
    EXPECT_EQ(T::ownedBy(*team).size(), 25);
    EXPECT_TRUE(window.sell->isActive());

    // Drops the two requests of the first attempt, so that `pages` below counts only the second.
    server.take<typename T::Sell>();
    settle();
    press(window.sell->Btn_Sell->node());
    ASSERT_TRUE(wait([&] { return sold.size() > 1; }));
    EXPECT_EQ(sold, (std::vector{20, 25}));
    std::vector<int> pages;
    for (auto& request : server.take<typename T::Sell>()) pages.push_back(((*request).*T::soldIds).size());
    // The remaining 25 are split into pages again, starting from the first one left.
    EXPECT_EQ(pages, (std::vector{20, 5}));
    EXPECT_TRUE(T::ownedBy(*team).isEmpty());
    EXPECT_FALSE(window.sell->isActive());
  }
};

TEST_F(Trade, RefusedRequestKeepsTheOthersSelected) {
  for (int i = 0; i < 45; ++i) addPet(100 + i);
  for (int i = 0; i < 45; ++i) addVehicle(200 + i);
  sellAll<PetTraits>(open<PetWindow>());
  // Opened while the vehicles are still owned, so the window for summoning can only come from the
  // sale that follows.
  auto& vehicles = open<VehicleWindow>();
  EXPECT_FALSE(WindowManager::isOpened<VehicleSummonWindow>(true));
  sellAll<VehicleTraits>(vehicles);
  EXPECT_TRUE(WindowManager::isOpened<VehicleSummonWindow>(true))
      << "the window for summoning must open when none is left";
}

TEST_F(Trade, SplitsIdsIntoPages) {
  // Each case holds the first index, the page size, the expected ids and the expected return
  // value. They cover a full page, a short last page, a page that ends exactly at the end of the
  // list, and indices past the end and below 0, which add nothing.
  const std::tuple<int, int, List<uint64_t>, int> cases[] = {
      {0, 2, {1, 2}, 2}, {2, 2, {3}, 3}, {0, 3, {1, 2, 3}, 3}, {3, 2, {}, -1}, {-1, 2, {}, -1}};
  for (auto& [first, maxCount, ids, next] : cases) {
    List<uint64_t> page = empty;
    EXPECT_EQ(PetSellWidget::Pack({1, 2, 3}, page, first, maxCount), next);
    EXPECT_EQ(page.size(), ids.size());
    for (int i = 0; i < ids.size(); ++i) EXPECT_EQ(page[i], ids[i]);
  }
}

TEST_F(Trade, RulesSelectOnlyPetsThatCanBeSold) {
  ClientSaveData::HeroDependency::Set(7, "ItemFilterOptionWidget", "Pet/C;RS;\n", "PetSell");
  // Pet 11 will be equipped, 12 searching and 16 locked, and 13 doesn't match the rule. That
  // leaves 14 and 15.
  for (auto& [id, type] : {std::pair(11, "wolfcub"),
                           {12, "wolfcub"},
                           {13, "littlewisp"},
                           {14, "moonwolf"},
                           {15, "wolfcub"},
                           {16, "wolfcub"}})
    addPet(id, type);
  team->team->selectedPetId = 11;
  team->findPet(12)->searchEndTime = future;
  team->findPet(16)->SetFlag(PetVehicleFlag::Locked);
  auto& pets = open<PetWindow>();
  pets.OnSell();
  settle();
  auto& sale = *pets.sell;
  // Without these components the labels hold the bare number, which the comparisons below expect.
  for (auto& price : {sale.tmp_price_gold, sale.tmp_price_topaz}) destroyNow(*price->node().get<LabelLocalFormat>());
  EXPECT_FALSE(sale.Btn_Sell->node().get<ButtonHandler>()->interactable());
  press(sale.filterWidget->btn_autoTake->node());
  EXPECT_EQ(sale.selecteds(), (List{team->findPet(14), team->findPet(15)}));
  // Pets 11 and 12 were passed over silently; the same two raise a toast below when they are
  // tapped by hand.
  EXPECT_EQ(toast(), "");
  // One of the two sells for gold and the other for topaz, so neither sum contains both.
  EXPECT_EQ(sale.tmp_price_gold->text(), "100");
  EXPECT_EQ(sale.tmp_price_topaz->text(), "5");
  pressEntry(pets, 11);
  EXPECT_EQ(toast(), textOf("sellpet.cantsellselected"));
  pressEntry(pets, 12);
  EXPECT_EQ(toast(), textOf("sellpet.searching"));

  press(sale.Btn_Sell->node());
  EXPECT_TRUE(server.take<SellPet>().empty()) << "must ask for confirmation, since one of the pets is rare";
  // Declining must keep the selection, since the next step takes the rare pet 14 out of it by
  // tapping the first entry. Pet 15 is then sold without a question.
  press(MessageWindow::GetMessageWindow()->Btn_No->node());
  press(*sale.grid->Objs()[0]);
  tap(sale.Btn_Sell->node());
  EXPECT_EQ(sent<SellPet>()->petIds, List<uint64_t>{15});
}

// --- combining

struct Combining : Trade {
  // Answers each request with one new pet or vehicle, however many were used up. The ids are
  // raised by 1000 to stay apart from those that the tests hand out.
  template <class T>
  void answer() {
    server.on<typename T::Combine>([this](auto&) {
      auto reply = make<typename T::Combine::Result>();
      reply->reward = make<RewardInfo>();
      auto won = make<typename T::Schema>(++lastId + 1000, 7, std::is_same_v<T, PetTraits> ? "littlewisp" : "stag");
      if constexpr (std::is_same_v<T, PetTraits>)
        reply->reward->pets.add(won);
      else
        reply->reward->vehicles.add(won);
      reply->mailId = isSentByMail;
      return reply;
    });
  }
  // Selects six, of which one combination uses four, so the last two must stay selected. The page
  // hides while the result is shown and comes back when that window is closed.
  template <class T>
  void combine(typename T::Window& window) {
    answer<T>();
    int before = T::ownedBy(*team).size();
    press(window.Btn_Combine->node());
    auto& page = *window.combineWidget;
    EXPECT_FALSE(page.btn_combine->node().template get<ButtonHandler>()->interactable());
    for (int i = 0; i < 6; ++i) press(*page.selectGrid->listGrid->Objs()[size_t(i)]);
    EXPECT_EQ(page.selectGrid->GetSelectedCount(), 6);
    auto rest = page.selectGrid->GetSelectedItemIds().tail(2);
    press(page.btn_combine->node());
    auto request = sent<typename T::Combine>();
    ASSERT_TRUE(request);
    EXPECT_EQ(((*request).*T::combinedIds).size(), 4);
    // Of 9 owned, 4 are used up. The new one makes it 6, or it stays at 5 if the prize goes to the
    // mailbox.
    ASSERT_TRUE(wait([&] { return T::ownedBy(*team).size() == before - 4 + !isSentByMail; }));
    EXPECT_EQ(page.selectGrid->GetSelectedItemIds(), rest) << "must leave the rest selected";
    EXPECT_FALSE(page.isActive());
    auto cards = engine::find<StoreResultWindow>();
    ASSERT_TRUE(cards);
    cards->Close();
    EXPECT_TRUE(page.isActive());
    page.Close();
  }
  // Used as the mail id of the reply; 0 means that the prize goes straight to the team.
  uint64_t isSentByMail = 0;
};

TEST_F(Combining, LeftoversStaySelected) {
  for (int i = 0; i < 9; ++i) addPet(100 + i);
  for (int i = 0; i < 9; ++i) addVehicle(200 + i);
  auto& pets = open<PetWindow>();
  pets.Select(team->findPet(100));
  combine<PetTraits>(pets);
  settle();
  EXPECT_EQ(pets.selected(), team->petList[0]) << "must select another pet, since the selected one is used up";
  isSentByMail = 5;
  combine<VehicleTraits>(open<VehicleWindow>());
}

TEST_F(Combining, OffersOnlySparePetsOfTheGrade) {
  for (int i = 0; i < 60; ++i) addPet(100 + i);
  addPet(11, "littlewisp");
  addPet(12, "moonwolf");
  team->findPet(100)->SetFlag(PetVehicleFlag::Locked);
  team->findPet(101)->periodEndTime = future;
  // Back from a search, but their finds haven't been collected.
  for (int id : {158, 159}) team->findPet(id)->searchEndTime = 1;
  team->team->selectedPetId = 102;
  auto& pets = open<PetWindow>();
  pets.OnCombine();
  settle();
  auto& page = *pets.combineWidget;
  EXPECT_EQ(page.GetGrade(), GradeType::C);
  // Of the 60 pets, the locked 100, the limited 101, the equipped 102 and the uncollected 158 and
  // 159 are left out. The other 55 make 13 combinations of four, with 3 to spare.
  EXPECT_EQ(page.GetCombineableCount(), 55 / 4);
  page.RemoveSelected(team->findPet(103));
  page.selectGrid->AddSelecteds({105, 150});
  press(page.Btn_AutoSelect->node());
  // The limit of 40 includes those selected beforehand. In order of id, 103 to 141 are 39 pets,
  // and 150 is the fortieth, so 142 no longer fits.
  EXPECT_EQ(page.selectGrid->GetSelectedCount(), 40);
  EXPECT_FALSE(page.selectGrid->isSelected(142)) << "must select only from the first 40";
  EXPECT_FLOAT_EQ(std::stof(page.probDist->text()->text().str()), 30);

  // Only pets 11 and 12 differ from the other 60, too few for a combination of four in any other
  // grade.
  page.SelectGrade(GradeType::B);
  settle();
  EXPECT_EQ(page.GetCombineableCount(), 0);
  page.SelectGrade(GradeType::RS);  // can't be combined
  settle();
  EXPECT_EQ(page.GetCombineableCount(), 0);
  EXPECT_FALSE(page.tmp_reqnum->node().active());
  // For this grade a tap must select nothing, and DoRecombine must send nothing.
  press(*page.selectGrid->listGrid->Objs()[0]);
  page.DoRecombine();
  EXPECT_EQ(page.selectGrid->GetSelectedCount(), 0);
  EXPECT_TRUE(server.take<CombinePet>().empty());
  page.Close();
  pets.OnCombine();
  // The page remembers the grade across closing and opening.
  EXPECT_EQ(page.GetGrade(), GradeType::RS);
}

TEST_F(Combining, ResultOffersAnotherCombination) {
  for (int i = 0; i < 80; ++i) addPet(100 + i);
  answer<PetTraits>();
  auto& pets = open<PetWindow>();
  pets.OnCombine();
  auto& page = *pets.combineWidget;
  page.DoRecombine();
  // Nothing is selected by hand, so DoRecombine has to pick by itself. The first round uses 40 of
  // 80 and wins one, which leaves 41. The second uses the 40 old ones that remain, which leaves
  // the two prizes.
  for (int left : {41, 2}) {
    ASSERT_TRUE(wait([&] { return team->petList.size() == left; }));
    if (left == 41) page.DoRecombine();
  }
}

}  // namespace
}  // namespace Kelvo
