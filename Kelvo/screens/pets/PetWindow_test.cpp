/*
 * Checks the pet and vehicle windows through their buttons and handlers, from list order and sales
 * to searches and summons. The fixture supplies the team, a test server and helpers that open
 * windows and press nodes. Handlers given to server.on answer the requests, take and sent read
 * what was sent, and wait or settle let replies and refreshes arrive before the checks. shown()
 * writes the listed entries as ids in list order, with brackets round the marked ones.
 */
#include "Kelvo/screens/pets/PetWindow.h"

#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/contents/PeriodItemManager.h"
#include "Kelvo/screens/pets/CompanionNotifier.h"
#include "Kelvo/screens/pets/CompanionTest.h"
#include "Kelvo/screens/pets/PetDescPanel.h"
#include "Kelvo/screens/pets/PetDescTool.h"
#include "Kelvo/screens/pets/PetDescWidget.h"
#include "Kelvo/screens/pets/PetSearchWidget.h"
#include "Kelvo/screens/pets/PetSellWidget.h"
#include "Kelvo/screens/pets/SummonWindow.h"
#include "Kelvo/screens/pets/SummonWindows.h"
#include "Kelvo/screens/pets/VehicleWindow.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/controls/InputBoxWidget.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/units/PetAbilityTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace Kelvo {
namespace {

// --- the list

TEST_F(CompanionTest, SortToggleReversesGradeAndTypeButNotAge) {
  // Ids 11 and 15 share a type, so only age separates them: 11 stays ahead of 15 in both
  // directions, while 12, 13 and 14 turn round and move behind them. Id 15, added first, is the
  // marked one throughout.
  for (auto& [id, type] :
       {std::pair(15, "wolfcub"), {11, "wolfcub"}, {12, "moonwolf"}, {13, "emberwisp"}, {14, "littlewisp"}})
    addPet(id, type);
  for (auto& [id, type] : {std::pair(25, "pony"), {21, "pony"}, {22, "snowstag"}, {23, "nightpony"}, {24, "stag"}})
    addVehicle(id, type);
  auto& pets = open<PetWindow>();
  EXPECT_EQ(shown(pets), "12 13 14 11 [15] ");
  press(pets.Tab_SortDesc->node());
  EXPECT_EQ(shown(pets), "11 [15] 14 13 12 ");
  auto& vehicles = open<VehicleWindow>();
  EXPECT_EQ(shown(vehicles), "22 23 24 21 [25] ");
  press(vehicles.Tab_SortDesc->node());
  EXPECT_EQ(shown(vehicles), "21 [25] 24 23 22 ");
}

TEST_F(CompanionTest, TapsInTheListSelectForAnOpenSale) {
  for (uint64_t id : {11, 12, 13}) addPet(id);
  for (uint64_t id : {21, 22, 23}) addVehicle(id);
  // Locks the second entries, 12 and 22, which must be missing from the lists during a sale.
  team->petList[1]->SetFlag(PetVehicleFlag::Locked);
  team->vehicleList[1]->SetFlag(PetVehicleFlag::Locked);

  auto& pets = open<PetWindow>();
  EXPECT_EQ(shown(pets), "[11] 12 13 ");
  press(pets.Btn_Sell->node());
  EXPECT_EQ(shown(pets), "11 13 ") << "must hide locked pets while selling";
  pressEntry(pets, 13);
  // A pet picked for sale leaves the list and counts in the panel's selection instead, so only 11
  // remains.
  EXPECT_EQ(shown(pets), "11 ");
  EXPECT_EQ(pets.sell->selecteds().size(), 1);
  // This second press closes the panel, so the next tap on 13 selects it in the usual way and the
  // locked 12 is listed again.
  press(pets.Btn_Sell->node());
  pressEntry(pets, 13);
  EXPECT_EQ(shown(pets), "11 12 [13] ");

  auto& vehicles = open<VehicleWindow>();
  press(vehicles.Btn_Sell->node());
  // The vehicle window keeps its selected entry marked during a sale, whereas the pet window takes
  // its marks from the sell panel.
  EXPECT_EQ(shown(vehicles), "[21] 23 ");
  pressEntry(vehicles, 23);
  EXPECT_EQ(vehicles.sell->selecteds().size(), 1);
}

TEST_F(CompanionTest, SelectsAnotherPetAfterASale) {
  addPet(11);
  addPet(12);
  auto& pets = open<PetWindow>();
  pressEntry(pets, 12);
  // The list is filled before the removal, because findPet() looks in the team.
  auto sold = List{team->findPet(12)};
  team->removePet(12);
  // Calls the handler directly, so the test needs no sale request or reply.
  pets.onSoldMany(sold);
  settle();
  EXPECT_EQ(shown(pets), "[11] ");
  EXPECT_FALSE(WindowManager::isOpened<PetSummonWindow>(true));
  sold = {team->findPet(11)};
  team->removePet(11);
  pets.onSoldMany(sold);
  EXPECT_TRUE(WindowManager::isOpened<PetSummonWindow>(true));
}

TEST_F(CompanionTest, PetWindowClosesOnePanelAtATimeAndVehicleWindowAll) {
  addPet(11);
  addVehicle(21);
  auto& pets = open<PetWindow>();
  pets.OnSearch();
  pets.searchResult->Show(true);
  // The layers are in the order in which Close() must take them. Only the call that closes the
  // window itself returns true.
  for (Live<WidgetBase> layer : std::initializer_list<Live<WidgetBase>>{pets.search, pets.searchResult, pets}) {
    EXPECT_TRUE(layer->isActive());
    EXPECT_EQ(pets.Close(), layer == Live<WidgetBase>(pets));
    EXPECT_FALSE(layer->isActive());
  }
  auto& vehicles = open<VehicleWindow>();
  vehicles.OnSell();
  // One call is enough here, although the sell panel is open.
  EXPECT_TRUE(vehicles.Close());
  EXPECT_FALSE(vehicles.sell->isActive() || vehicles.isActive());
}

TEST_F(CompanionTest, UpdatesWhenTemporaryPetsAndVehiclesExpire) {
  auto& periods = module<PeriodItemManager>();
  addPet(11);
  addVehicle(21);
  auto& pets = open<PetWindow>();
  auto& vehicles = open<VehicleWindow>();
  pets.Show(true);
  // Both are removed before the events are raised, so the windows find an empty team when they
  // react.
  team->removePet(11);
  team->removeVehicle(21);
  periods.processEndPeriod_Pet.raise();
  periods.processEndPeriod_Vehicle.raise();
  settle();
  // The pet window stays open without pets, but has no selection and hides the details.
  EXPECT_TRUE(pets.isActive());
  EXPECT_FALSE(pets.selected() || pets.desc->isActive());
  EXPECT_FALSE(vehicles.isActive()) << "must close when no mount is left";
}

TEST_F(CompanionTest, BadgeCountsNewPetsAndVehicles) {
  PetNotifier pets;
  VehicleNotifier vehicles;
  EXPECT_EQ(pets.check(), 0);
  constexpr uint64_t first = 0x8000'0000'0000'0001;  // ids may use all 64 bits
  addPet(first);
  addVehicle(first);
  EXPECT_EQ(pets.check() + vehicles.check(), 2);
  // Opening the window once makes its pets count as seen. The vehicle badge keeps its 1, so the
  // two are tracked apart.
  open<PetWindow>().Close();
  EXPECT_EQ(pets.check(), 0);
  EXPECT_EQ(vehicles.check(), 1);
  addPet(first + 1);
  EXPECT_EQ(pets.check(), 1);
}

// --- buttons

TEST_F(CompanionTest, ButtonShowsTheStateOfAPet) {
  // A row holds a change to a fresh pet, the marks expected from it, each followed by a space, and
  // the type of the pet, a wolfcub unless another is named.
  struct Case {
    std::function<void(PetSchema&)> change;
    const char* marks;
    const char* type = "wolfcub";
  };
  auto& pets = open<PetWindow>();
  auto& button = create("button", &pets.node()).add<PetBtn>();
  PetBtn::plain(button.node());
  // Pet 11 isn't the ridden one until a case changes its id to 12.
  team->team->selectedPetId = 12;
  for (auto& [change, marks, type] : {
           // A moonwolf shows rebuyable until SetRebought() is called, while a plain wolfcub shows
           // nothing. A search shows searching or back, depending on whether its end time has
           // passed. The expired mark is expected while the end of the period still lies ahead.
           Case{[](auto&) {}, ""},
           {[](auto& pet) { pet.Id = 12; }, "riding "},
           {[](auto& pet) { pet.SetFlag(PetVehicleFlag::Locked); }, "locked "},
           {[](auto&) {}, "rebuyable ", "moonwolf"},
           {[](auto& pet) { pet.SetRebought(); }, "", "moonwolf"},
           {[](auto& pet) { pet.searchEndTime = future; }, "searching "},
           {[](auto& pet) { pet.searchEndTime = past; }, "back "},
           {[](auto& pet) { pet.periodEndTime = future; }, "expired "},
       }) {
    auto pet = make<PetSchema>(11, 7, type);
    change(*pet);
    button.Set(pet);
    std::string seen;
    // The marks are read in a fixed order, so the result can be compared as one string.
    for (auto* mark : {"riding", "locked", "rebuyable", "expired", "searching", "back"})
      if (button.node().findBelow(mark)->active()) seen += std::string(mark) + ' ';
    EXPECT_EQ(seen, marks) << type;
  }
}

TEST_F(CompanionTest, ButtonShowsTheRemainingStrengthOfAVehicle) {
  auto& window = open<VehicleWindow>();
  auto& button = create("button", &window.node()).add<VehicleBtn>();
  VehicleBtn::plain(button.node());
  auto pony = addVehicle(21);  // its full strength is 200
  // Fatigue counts the strength used up: 200 - 60 leaves 140, and 140 / 200 puts the gauge at 0.7.
  // The label gives the remaining strength first and then the fatigue.
  pony->fatigue = 60;
  button.Set(pony);
  EXPECT_FLOAT_EQ(button.fatigueGauge->value(), 0.7f);
  EXPECT_EQ(button.tmp_fatigueLabel->text(), "140 / 60");
  // With a maximum of 0 the share can't be worked out by division, so the gauge must read 0. The
  // row is constant table data, hence the cast.
  const_cast<VehicleData&>(*pony->data()).maxFatigue = 0;
  button.Set(pony);
  EXPECT_EQ(button.fatigueGauge->value(), 0);
}

// --- details and actions

TEST_F(CompanionTest, NamesPetsAfterTheirOwnerUnlessRenamed) {
  auto pet = make<PetSchema>(11, 7, "wolfcub");
  auto kind = "<size=18>" + PetDescTool::buildName("wolfcub").str() + "</size>";
  // Without an owner only the kind is shown. An owner adds a line above it, and a custom name
  // takes the place of that line.
  EXPECT_EQ(PetDescTool::buildFullName(*pet, {}), kind);
  EXPECT_EQ(PetDescTool::buildFullName(*pet, "Ann"),
            LocalStringMgr::getFormat("petnames", "default", {"Ann"}).str() + "\n" + kind);
  pet->customName = "Rex";
  EXPECT_EQ(PetDescTool::buildFullName(*pet, {}), "Rex\n" + kind);
}

TEST_F(CompanionTest, ShowsTheAbilitiesOfTheTenthLevel) {
  // Joins the values of the active rows, so rows that aren't in use don't count.
  auto values = [](PetDescWidget& widget) {
    std::string text;
    for (auto* row : widget.statusItems->children())
      if (row->active()) text += row->get<PetVehicleWidget>()->tmp_val->text().str() + ' ';
    return text;
  };
  addPet(11, "moonwolf");
  auto& widget = *open<PetWindow>().desc->desc;
  auto& buffs = Data::row<PetAbilityTable>("moonwolf")->getData(10)->buffs;
  // Turns the third ability into an immunity given in points. Its 0.04 must appear as 4.0%, so the
  // display has to treat points of this type as a share.
  const_cast<MonsterAbilityType&>(buffs[2]->abilityType) = MonsterAbilityType::ImmuneToAbnormalState;
  auto& immunity = const_cast<Amount&>(*buffs[2]->amount);
  immunity = Amount(Amount::Type::POINT, 0.04f);
  widget.InvalidateNow();
  EXPECT_EQ(values(widget), "500.0 5.0% 4.0% ");
  EXPECT_EQ(immunity.type, Amount::Type::POINT) << "displaying it must not change the data";

  auto& units = const_cast<PetAbilityData&>(*Data::row<PetAbilityTable>("moonwolf")).units;
  // With levels 4 to 30 gone there is no tenth level to read, yet values must still appear: 150.0,
  // 1.5% and 1.2%, three tenths of those above.
  for (int level = 4; level <= 30; ++level) units.remove(level);
  widget.InvalidateNow();
  EXPECT_EQ(values(widget), "150.0 1.5% 1.2% ");
}

TEST_F(CompanionTest, LocksTheRequestedPetEvenIfAnotherIsSelected) {
  // Echoes the requested state, so one handler serves both locking and unlocking.
  server.on<LockPet>([](auto& request) {
    auto reply = make<LockPet::Result>();
    reply->islocked = request.islocked;
    return reply;
  });
  auto asked = addPet(11), other = addPet(12);
  auto isLocked = [](auto& pet) { return pet->GetFlag(PetVehicleFlag::Locked); };
  auto& pets = open<PetWindow>();
  // Pet 11 is selected when the request is made. Selecting 12 before the reply is handled must not
  // move the lock to 12.
  pets.OnLockToggle();
  pets.Select(other);
  ASSERT_TRUE(wait([&] { return isLocked(asked); }));
  EXPECT_FALSE(isLocked(other));
  pets.Select(asked);
  settle();
  EXPECT_TRUE(pets.Tab_Lock->selected());

  // Clears the earlier request from the record, so the check after the press sees only what that
  // press sent.
  server.take<LockPet>();
  press(pets.Tab_Lock->node());
  EXPECT_TRUE(server.take<LockPet>().empty()) << "must ask for confirmation before unlocking";
  press(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  EXPECT_TRUE(wait([&] { return !isLocked(asked); }));
  pets.desc->OnLock();
  EXPECT_TRUE(wait([&] { return isLocked(asked); }));
  pets.desc->OnLock();
  EXPECT_TRUE(wait([&] { return !isLocked(asked); })) << "the panel must unlock without confirmation";
}

TEST_F(CompanionTest, SearchingPetCantBeEquippedUntilItsFindsAreCollected) {
  auto pet = addPet(11);
  auto& about = *open<PetWindow>().desc;
  // The first round is a search still running, the second one that is over but not collected. In
  // both, searchEndTime is still set and equipping must be refused.
  for (uint32_t end : {future, past}) {
    pet->searchEndTime = end;
    about.InvalidateNow();
    press(about.Btn_Equip->node());
    EXPECT_EQ(toast(), textOf("equippet.searching"));
  }
  // Checked after the loop, so it covers the presses of both rounds.
  EXPECT_TRUE(server.take<ChangePet>().empty());
}

TEST_F(CompanionTest, RenamingUsesUpARenameItem) {
  server.on<ChangePetName>([](auto&) { return make<ChangePetName::Result>(); });
  auto pet = addPet(11);
  pet->customName = "Rex";
  addStack("Pet_Rename", 2);
  auto& about = *open<PetWindow>().desc;
  about.OnRename();
  auto& box = *about.nameChangeWidget;
  ASSERT_TRUE(box.node().active());
  auto confirm = [&](const char* name) {
    about.OnRename();
    box.input->setText(name);
    press(*box.Btn_Confirm);
  };
  // The current name is refused with a toast and costs nothing. Only the change to Bello uses an
  // item, so 1 of the 2 is left.
  confirm("Rex");
  EXPECT_EQ(toast(), textOf("name.equals"));
  confirm("Bello");
  EXPECT_TRUE(wait([&] { return pet->customName == "Bello"; }));
  EXPECT_EQ(team->inventory->countMaterial(typeOf("Pet_Rename")), 1);
}

TEST_F(CompanionTest, ExchangesOnlyRarePetsAndOnlyOnce) {
  // Each row gives a type, whether its exchange button is there and the toast expected on a press.
  // A wolfcub has no button and therefore no toast.
  const std::tuple<const char*, bool, const char*> cases[] = {{"wolfcub", false, nullptr},
                                                              {"moonwolf", true, "rebuy.alreadyrebought"}};
  for (auto& [type, isThere, refusal] : cases) {
    team->petList = {make<PetSchema>(11, 7, type)};
    // Both pets count as already exchanged. The moonwolf's button must be there all the same, and
    // only the press is refused.
    team->petList[0]->SetRebought();
    auto& about = *open<PetWindow>().desc;
    EXPECT_EQ(about.Btn_Rebuy->node().active(), isThere);
    if (!isThere) continue;
    press(about.Btn_Rebuy->node());
    EXPECT_EQ(toast(), textOf(refusal));
  }
}

// --- searches

TEST_F(CompanionTest, SendsPetsOnASearchAndCollectsTheirFinds) {
  // Gives each requested pet an end time in the future, so the reply starts all the searches asked
  // for.
  server.on<SendSearchPet>([](auto& request) {
    auto reply = make<SendSearchPet::Result>();
    reply->searchEndTimes = empty;
    for (auto id : request.petIds) {
      auto end = make<SearchEndTime>();
      end->petId = id;
      end->searchEndTime = future;
      reply->searchEndTimes.add(end);
    }
    return reply;
  });
  for (uint64_t id : {11, 12, 13, 14}) addPet(id);
  // Pet 11 is equipped and 14 is already searching, so taps on them must be refused; 12 and 13 are
  // free to go.
  team->team->selectedPetId = 11;
  team->findPet(14)->searchEndTime = future;
  auto& pets = open<PetWindow>();
  pets.OnSearch();
  settle();
  auto& search = *pets.search;
  // Nothing is picked yet, so there is no search to send.
  EXPECT_FALSE(search.Btn_Search->node().get<ButtonHandler>()->interactable());
  pressEntry(pets, 11);
  EXPECT_EQ(toast(), textOf("searchpet.equipped"));
  pressEntry(pets, 14);
  EXPECT_EQ(toast(), textOf("searchpet.searching"));
  // The second tap on 13 must leave it selected: a tap in the list adds a pet but doesn't take it
  // out.
  for (uint64_t id : {13, 12, 13}) pressEntry(pets, id);
  EXPECT_EQ(shown(pets), "11 [12] [13] 14 ") << "selected pets must stay in the list";
  // Pets are taken out in the panel's own grid. It holds them in the order of the taps, 13 and
  // then 12, so entry 1 is pet 12.
  press(*search.grid->Objs()[1]);
  EXPECT_EQ(shown(pets), "11 12 [13] 14 ");
  press(search.Btn_Search->node());
  ASSERT_TRUE(wait([&] { return team->findPet(13)->isSearching(); }));
  EXPECT_EQ(sent<SendSearchPet>()->petIds, List<uint64_t>{13});
  settle();
  EXPECT_FALSE(search.isActive());
  // Once the panel has closed, the mark shows the window's own selection again.
  EXPECT_EQ(shown(pets), "[11] 12 13 14 ");

  // A tap on a pet that is back collects its finds, whichever panel is open.
  bool findsAny = false;
  // The handler captures findsAny by reference and reads it at each request, so it serves both
  // rounds: first a null reward, then one with 1,500 gold.
  server.on<RecvSearchPet>([&](auto&) {
    auto reply = make<RecvSearchPet::Result>();
    if (findsAny) reply->reward = make<RewardInfo>();
    if (findsAny) reply->reward->points->Add(RewardType::Gold, 1'500);
    return reply;
  });
  for (bool finds : {false, true}) {
    findsAny = finds;
    team->findPet(13)->searchEndTime = past;
    pets.OnSearch();
    settle();
    pressEntry(pets, 13);
    ASSERT_TRUE(wait([&] { return !team->findPet(13)->isSearching(); }));
    EXPECT_EQ(pets.searchResult->isActive(), finds);
    // Comparing two truth values covers both rounds: the toast must appear without finds and must
    // not be the one seen with them.
    EXPECT_EQ(toast() == textOf("petsearch.noreward"), !finds);
  }
  EXPECT_TRUE(pets.searchResult->goldReward->active());
  // A reward of gold alone shows the gold together with the empty part, and not the success part.
  EXPECT_TRUE(pets.searchResult->empty->active());
  EXPECT_FALSE(pets.searchResult->success->active());
  EXPECT_EQ(team->getPoint(RewardType::Gold), 1'500);
}

// --- summons

TEST_F(CompanionTest, SummoningCostsStones) {
  auto& window = open<PetSummonWindow>();
  // Looks the button up at each use, so no reference is kept across a refresh that may rebuild the
  // grid.
  auto button = [&]() -> PetSummonBtn& { return *window.grid->Objs()[0]->get<PetSummonBtn>(); };
  addStack("Pet_SummonStone", 3);
  window.InvalidateNow();
  // With 3 of the 10 stones the two numbers are coloured; 3 + 9 = 12 is enough, and the label is
  // plain.
  EXPECT_EQ(button().stoneLabel->text(), "<color=#ff3366>3</color><color=#cc6600>/10</color>");
  press(button().Btn_Summon->node());
  EXPECT_EQ(toast(), textOf("summonpet.needmorestone"));
  addStack("Pet_SummonStone", 9);
  window.InvalidateNow();
  EXPECT_EQ(button().stoneLabel->text(), "12/10");

  int maxCount = Data::table<GameParameters>()->MaxPetCount;
  // Fills the team to its limit while there are enough stones, so the refusal must come from the
  // number of pets. Ids start at 100, so removing 100 frees one place.
  for (int i = 0; i < maxCount; ++i) addPet(100 + i);
  press(button().Btn_Summon->node());
  EXPECT_EQ(toast(), LocalStringMgr::getString("errormsgs", "store.petfull").str());
  // Covers both refused presses, the one without enough stones and the one with a full team.
  EXPECT_TRUE(server.take<BuyItem>().empty());
  team->removePet(100);
  tap(button().Btn_Summon->node());
  EXPECT_EQ(sent<BuyItem>()->storeId, "summonpet_1");
}

TEST_F(CompanionTest, ClosingTheSummonWindowWithoutPetsClosesBothWindows) {
  // The round without a pet comes first, because the pet added in the second stays in the team.
  for (bool hasOne : {false, true}) {
    if (hasOne) addPet(11);
    auto& pets = open<PetWindow>();
    open<PetSummonWindow>().Close();
    EXPECT_EQ(pets.isOpened(false), hasOne);
  }
}

TEST_F(CompanionTest, SummonEffectCantBeSkipped) {
  auto& window = open<SummonWindow>();
  window.Set(*MonsterGenerator::generatePet(7, "Ann", addPet(11)));
  auto& stage = *engine::find<SummonEffect>();
  // The effect is still playing, so this click must do nothing.
  window.OnClick();
  EXPECT_TRUE(window.isActive());
  // Runs at most 100 frames of 0.1 each and stops as soon as the message appears, so an effect
  // that doesn't end fails the test instead of hanging it.
  for (int i = 0; i < 100 && !window.msg->active(); ++i) frame(0.1f);
  EXPECT_TRUE(window.msg->active());
  window.OnClick();
  EXPECT_FALSE(window.isActive() || stage.node().active());
}

}  // namespace
}  // namespace Kelvo
