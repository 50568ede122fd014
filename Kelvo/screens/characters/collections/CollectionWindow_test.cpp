/*
 * Plays through the window as a player would, with taps, against a simulated server. The fixture
 * installs its own table of three collections, signs in a character with plenty of gold and
 * answers requests, keeping counts of its own. Tests open the window for a type, press cells and
 * buttons, and then compare the toasts, the requests sent and the character's state. After each
 * press settle() waits for the reply; tests that need a request still under way call the handlers
 * directly instead.
 */
#include "Kelvo/screens/characters/collections/CollectionWindow.h"

#include <gmock/gmock.h>

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "host/Characters.h"
#include "host/World.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/screens/characters/collections/CollectionAutoCompleteWidget.h"
#include "Kelvo/screens/characters/collections/CollectionBuffListWidget.h"
#include "Kelvo/screens/characters/collections/CollectionDetailWidget.h"
#include "Kelvo/screens/characters/collections/CollectionImprintWidget.h"
#include "Kelvo/screens/characters/collections/CollectionListWidget.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"

namespace Kelvo {
namespace {

using testing::ElementsAre;

// A character with pets and vehicles. The server accepts all items that are given, and counts them.
struct Gathering : ScreenTest {
  static constexpr int oneOfEach = 1, twoCubs = 2, ponies = 3;
  Gathering() {
    host::loadWorld("build/world", "data/shields.json");
    // Replaces the loaded table, so only the collections added here exist and the expected prices
    // and tabs stay predictable.
    Data::current()->tables[DataSet::positionOf<CollectionTable>()] = table;
    add(oneOfEach, CollectionType::Pet, {{"wolfcub", 1}, {"littlewisp", 1}});
    add(twoCubs, CollectionType::Pet, {{"wolfcub", 2}});
    add(ponies, CollectionType::Vehicle, {{"pony", 1}});
    hero = host::newCharacter({}, "Ann", RaceType("Crusader"), {}, 7);
    hero->team->gold = 10'000;
    Session::instance->setTeamInfo(hero, nullptr, nullptr, empty, empty);
    // The reply carries the counts of the whole collection, as onImprinted() stores them
    // unchanged. They come from the server's own map, not from the character.
    server.on<CollectionImprint>([this](auto& request) {
      auto& filled = counts[request.collectionId];
      filled.set(request.matIdx, filled.get(request.matIdx) + request.itemIds.size());
      auto reply = make<CollectionImprint::Result>();
      reply->collectionId = request.collectionId;
      reply->counts = filled;
      return reply;
    });
    server.on<CollectionComplete>([](auto&) { return make<CollectionComplete::Result>(); });
  }
  // The tables are reached globally, so they are dropped together with the fixture that changed
  // them.
  ~Gathering() override { Data::use(nullptr); }
  void add(int id, CollectionType type, std::initializer_list<std::pair<const char*, int>> materials) {
    auto row = make<CollectionData>();
    row->id = id;
    row->type = type;
    row->collectCost = 500;
    for (auto& [name, count] : materials) {
      auto material = make<CollectionMaterial>();
      material->matId = name;
      material->count = count;
      material->imprintCost = 100;
      row->materials.add(material);
    }
    table->Add(row);
    // Repeated after every row, because tests also add collections while the window is already
    // open.
    table->OnPostLoadData(true);
  }
  void addPets(const char* kind, std::initializer_list<uint64_t> ids) {
    for (auto id : ids) hero->addPet(make<PetSchema>(id, 7, kind));
  }
  CollectionWindow& open(CollectionType type) {
    window = AssetLoader::Instance->LoadUI<CollectionWindow>(ResourcePath("ui/windows/CollectionWindow"), canvas.node(),
                                                             false);
    // Has to be set before Show(true), which reads it to select the first tab.
    window->param = type;
    window->Show(true);
    settle();
    return *window;
  }
  // Waits for the reply, since input is locked until then.
  void settle() {
    EXPECT_TRUE(wait([] { return !CustomRaycaster::IsLocked(); }));
    // Once input is free again, a few frames let the widgets catch up before the test looks at
    // them.
    for (int i = 0; i < 3; ++i) frame(fingerFrame);
  }
  void press(const Node& node) {
    tap(node);
    settle();
  }
  void pressCell(const Live<SmartGrid>& grid, int i) { press(*grid->Objs()[i]); }
  static std::string toast() {
    // The toast is destroyed once read, so a later call can't mistake an old message for a new
    // one. Without a toast the text is empty.
    auto toast = engine::find<Toast>();
    std::string text = toast ? toast->tmp_msg->text().str() : "";
    if (toast) destroyNow(toast->node());
    return text;
  }
  static std::string textOf(const char* key) { return LocalStringMgr::getString("toasts", key).str(); }

  Ref<CollectionTable> table = make<CollectionTable>();
  Ref<TeamInfo> hero;
  Live<CollectionWindow> window;
  std::map<int, List<int>> counts;  // the server's counts
};

TEST_F(Gathering, SlotIsFilledBySelectingItems) {
  addPets("wolfcub", {11, 12, 13});
  // Character and server both have to start at 1 of 2. If the server began at 0, its reply would
  // set the count to 1 and the slot would stay open.
  hero->setCollectionImprinteds(twoCubs, {1});
  counts[twoCubs] = {1};
  auto& detail = *open(CollectionType::Pet).detail;
  auto& pane = *detail.imprintWidget;
  // The slot still lacks a cub, so completing is refused with a message.
  press(detail.Btn_Complete->node());
  EXPECT_EQ(toast(), textOf("completecollection.notallimprinted"));

  pressCell(detail.matGrid, 0);
  ASSERT_TRUE(pane.isActive());
  // Confirming without a choice only shows a message, and the pane stays open for the selection
  // below.
  press(pane.Btn_Confirm->node());
  EXPECT_EQ(toast(), textOf("collection.imprint"));
  // One cub at 100 is missing. Choosing the first cell and then the third must leave just the
  // third selected, which is pet 13; two chosen cubs would show 200.
  pressCell(pane.itemSelectGrid->listGrid, 0);
  pressCell(pane.itemSelectGrid->listGrid, 2);
  EXPECT_EQ(pane.tmp_price->text(), "100") << "only one item is missing, so the second choice must replace the first";

  press(pane.Btn_Confirm->node());
  EXPECT_THAT(sent<CollectionImprint>()->itemIds, ElementsAre(13));
  EXPECT_FALSE(hero->findPet(13));
  // The server adds the one item to the 1 it already had, and the character takes over the 2.
  EXPECT_THAT(hero->getCollectionImprinteds(twoCubs), ElementsAre(2));
  EXPECT_FALSE(pane.isActive());
  EXPECT_EQ(toast(), textOf("collection.imprintsuccess"));

  window->InvalidateNow();
  // Now that 2 of 2 are given, the slot answers with a message, and completing the collection
  // succeeds once. A further press is refused as already done.
  pressCell(detail.matGrid, 0);
  EXPECT_EQ(toast(), textOf("collection.alreadyimprinted"));
  press(detail.Btn_Complete->node());
  EXPECT_TRUE(hero->isCollectionCompleted(twoCubs));
  EXPECT_EQ(toast(), textOf("collection.obtainsuccess"));
  press(detail.Btn_Complete->node());
  EXPECT_EQ(toast(), textOf("completecollection.already"));
}

TEST_F(Gathering, RefusedRequestCanBeRepeated) {
  addPets("wolfcub", {11});
  auto& pane = *open(CollectionType::Pet).detail->imprintWidget;
  server.on<CollectionImprint>([](auto& request) {
    auto error = make<ServerError>();
    // The error names the packet it answers, so that it is matched to the request that is waiting.
    error->reqPacketIdx = request.packetIdx;
    return error;
  });
  pressCell(window->detail->matGrid, 0);
  pressCell(pane.itemSelectGrid->listGrid, 0);
  // The second round passes only if a refusal releases the pane and keeps the chosen pet, since
  // nothing is selected again in between.
  for (int i = 0; i < 2; ++i) {
    press(pane.Btn_Confirm->node());
    EXPECT_TRUE(sent<CollectionImprint>());
  }
  // The pet is removed only by a successful reply, so it is still there after two refusals.
  EXPECT_TRUE(hero->findPet(11));
  pane.Close();

  press(window->Btn_AutoComplete->node());
  auto& all = *window->autoComplete;
  for (int i = 0; i < 2; ++i) {
    press(all.Btn_Confirm->node());
    EXPECT_TRUE(sent<CollectionImprint>());
    // The block covers the pane while its requests run. It must go away after a refusal too, or
    // the second press would have no effect.
    EXPECT_TRUE(wait([&] { return !all.block->active(); }));
  }
}

// The first collection takes one of the cubs, so the second one finds only one of the two it needs.
TEST_F(Gathering, OneClickGivesAllAvailableItems) {
  addPets("wolfcub", {11, 12});
  addPets("littlewisp", {21});
  hero->addVehicle(make<VehicleSchema>(31, 7, "pony"));
  constexpr int asksForNothing = 4;
  add(asksForNothing, CollectionType::Monster, {});
  // Costume has no collections here, which shows that filling all of them doesn't depend on the
  // selected tab.
  open(CollectionType::Costume);
  press(window->Btn_AutoComplete->node());
  auto& all = *window->autoComplete;
  // Collection 1 needs two pets at 100 each, and collection 2 counts both cubs although one is
  // needed by the first. The pony costs 100, the last collection has no slots, and each of the
  // four adds 500 for completion: 2500 in total, more than is really spent.
  EXPECT_EQ(all.totalPrice(), 200 + 500 + 200 + 500 + 100 + 500 + 500);
  press(all.Btn_Confirm->node());
  ASSERT_TRUE(wait([&] { return !all.block->active(); }));
  std::vector<std::string> requests;
  for (auto& request : server.take<CollectionImprint>())
    requests.push_back(format("{0}.{1}: {2}", request->collectionId, request->matIdx, request->itemIds[0]));
  // Slots are served in order of collection and index. Cub 11 goes to the first collection, so
  // only 12 is left for the second.
  EXPECT_THAT(requests, ElementsAre("1.0: 11", "1.1: 21", "2.0: 12", "3.0: 31"));
  // The second collection stays open with 1 of 2 cubs. The one without slots is completed without
  // any request to give items.
  EXPECT_THAT(hero->collection->GetCollected(), ElementsAre(oneOfEach, ponies, asksForNothing));
  EXPECT_FALSE(hero->hasPet() || hero->hasVehicle());
}

// The open request is still applied, and onModifiedInventory is raised.
TEST_F(Gathering, ClosedWidgetSendsNoMoreRequests) {
  addPets("wolfcub", {11});
  addPets("littlewisp", {21});
  open(CollectionType::Pet);
  bool isTold = false;
  auto heard = Session::onModifiedInventory.listen([&] { isTold = true; });
  // Called directly, since press() would wait for the reply. This way the widget closes while its
  // first request is still open.
  window->OnAutoComplete();
  window->autoComplete->OnConfirm();
  window->Close();
  ASSERT_TRUE(wait([&] { return isTold; }));
  EXPECT_FALSE(hero->findPet(11));
  // Gives a second request the time to appear, if one were sent by mistake. The wisp for the next
  // slot must still be there.
  settle();
  EXPECT_EQ(server.take<CollectionImprint>().size(), 1u);
  EXPECT_TRUE(hero->findPet(21));

  isTold = false;
  // The same for the pane of a single slot, this time by hiding the whole window. Slot 1 is the
  // one that takes the wisp.
  auto& pane = *window->detail->imprintWidget;
  pressCell(window->detail->matGrid, 1);
  pressCell(pane.itemSelectGrid->listGrid, 0);
  pane.OnConfirm();
  window->Show(false);
  EXPECT_TRUE(wait([&] { return isTold; }));
  EXPECT_FALSE(hero->findPet(21));
  EXPECT_EQ(server.take<CollectionImprint>().back()->matIdx, 1);
}

TEST_F(Gathering, ClosesOneLayerAtATime) {
  addPets("wolfcub", {11});
  open(CollectionType::Pet);
  pressCell(window->detail->matGrid, 0);
  window->OnShowBuffList();
  window->OnAutoComplete();
  // The order in which they must close, from top to bottom. They are opened in the reverse order
  // above.
  const std::vector<Live<WidgetBase>> layers{window->autoComplete, window->detail->imprintWidget,
                                             window->buffDetailList, window};
  for (size_t i = 0; i < layers.size(); ++i) {
    EXPECT_TRUE(layers[i]->isActive()) << i;
    // Only the last of the four calls closes the window and returns true. The check before each
    // call makes sure that the previous one didn't close two layers at once.
    EXPECT_EQ(window->Close(), i + 1 == layers.size());
    EXPECT_FALSE(layers[i]->isActive()) << i;
  }
}

TEST_F(Gathering, HasTabsOnlyForTypesWithCollections) {
  auto tabs = [&] {
    std::string names;
    for (auto& data : window->tabs->GetDatas())
      names += format("{0}{1} ", toText(data.as<CollectionWindow::TabData>()->type),
                      data == window->tabs->GetSelected() ? "!" : "");
    return names;
  };
  open(CollectionType::Vehicle);
  // The table has no Item or Monster collections at first, so just the three permanent tabs
  // appear. The exclamation mark stands for the selected one.
  EXPECT_EQ(tabs(), "Costume Pet Vehicle! ");
  EXPECT_EQ(window->list->selected()->id, ponies);
  window->param = CollectionType::Monster;
  window->Show(true);
  // Monster is asked for but has no tab, so the first one is selected.
  EXPECT_EQ(tabs(), "Costume! Pet Vehicle ");
  add(4, CollectionType::Monster, {});
  // The parameter is still Monster. Showing the window again is enough to add its tab and select
  // it, without hiding it in between.
  window->Show(true);
  EXPECT_EQ(tabs(), "Costume Pet Vehicle Monster! ");
}

// Holding down an ability shows the collections that raise it.
TEST_F(Gathering, ListTheBonusesOfCompletedCollections) {
  for (int id : {oneOfEach, ponies}) {
    auto buff = make<CollectionBuff>();
    buff->abilityType = MonsterAbilityType::MaxHp;
    buff->amount = Amount::Point(10);
    // The table hands out its rows as const, but this one belongs to the fixture, and its rows
    // were created as mutable objects.
    const_cast<CollectionData&>(*table->Get(id)).buffs.add(buff);
    hero->addCollectionsCompleted(id);
  }
  open(CollectionType::Pet);
  press(window->Btn_ShowBuffList->node());
  auto& effects = *window->buffDetailList;
  // The finger stays down for many frames, as a tap would be released before it counts as holding.
  input().fingerDown(0, screenPlace(*effects.grid->Objs()[0]));
  for (int i = 0; i < 40; ++i) frame(fingerFrame);
  EXPECT_TRUE(effects.tooltip->node().active());
  // Both collections raise MaxHp by points, so they share one entry, and its tooltip lists the two
  // of them.
  EXPECT_EQ(effects.tooltip->grid->Objs().size(), 2u);
  input().fingerUp(0, {});
  for (int i = 0; i < 3; ++i) frame(fingerFrame);
  EXPECT_FALSE(effects.tooltip->node().active());
}

// Three quick clicks on its name complete a collection.
TEST_F(Gathering, ManagersCompleteACollectionWithoutItems) {
  server.on<CheatCollection>([](auto&) { return make<CheatCollection::Result>(); });
  // The ordinary player goes first, while the collection is still open; the manager's round then
  // completes it and resets it again.
  for (bool isManager : {false, true}) {
    Session::SetManager(isManager);
    open(CollectionType::Pet);
    for (bool add : {true, false}) {
      for (int i = 0; i < 3; ++i) tap(window->detail->tmp_title->node());
      // Waits for the state, not for a request, as nothing is sent for an ordinary player. In that
      // case the first wait runs out after its limit, and the second succeeds at once because the
      // collection was never completed.
      bool isDone = wait([&] { return hero->isCollectionCompleted(oneOfEach) == add; }, 0.5f);
      EXPECT_EQ(isDone, isManager || !add);
    }
    // Each round opens a window of its own, so the old one must not remain underneath.
    destroyNow(window->node());
  }
}

}  // namespace
}  // namespace Kelvo
