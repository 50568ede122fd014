/*
 * Plays the storage window from login to purchase with real button presses, while a server runs in
 * the same test. Each step waits until the client's own team shows the result, and then compares a
 * text summary of that team with the server's. A second test checks that automatic mining raises
 * the job level. Server objects are read and changed inside the server's loop.
 */
#include "host/ClientSession.h"
#include "host/fields/Field.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/items/storage/StoragePanes.h"
#include "Kelvo/screens/items/storage/StorageWindow.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/StorageRules.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"

namespace Kelvo {
namespace {

struct StorageJourney : PlayTest {
  StorageJourney() : PlayTest({.fullBags = true}) {}
  static TeamInfo& team() { return *Session::getTeamInfo(); }

  // Both sides are reduced to the same text, so a failed comparison prints the two states next to
  // each other.
  static std::string stateOf(const TeamInfo& team) {
    return format("bag {0} {1}, storage {2} {3} of {4}", team.inventory->items.size(),
                  team.inventory->countAllNumMaterials(), team.warehouse->items.size(),
                  team.warehouse->countAllNumMaterials(), team.team->CurrentWarehouseSize());
  }
  // Call it only after a wait has seen the client's change, because the client moves entries when
  // the reply arrives, later than the server.
  void expectAgreement(const char* after) {
    EXPECT_EQ(server->loop.call([&] { return stateOf(*server->sessions.front()->team); }), stateOf(team())) << after;
  }
  // Taps the first visible stack of a pane, or its first visible item.
  void tapThing(StoragePane& pane, bool stack) {
    for (auto& cell : pane.grid->Objs())
      if (auto icon = cell->get<ItemIconWidget>(); stack ? bool(icon->material()) : bool(icon->item()))
        return tap(*cell);
    // FAIL leaves only this helper, so the test itself goes on with its next step.
    FAIL() << "there is no such item";
  }
};

TEST_F(StorageJourney, StoresFetchesAndSendsItemsAndBuysRoom) {
  enter();
  auto other = make<CreateTeam>();
  other->teamname = "Bea";
  other->raceType = RaceType("Saint");
  NetMsgExtension::Request(other,
                           [](CreateTeam::Result& reply) { LoginModule::Instance->teamList()->Set(reply.teamlist); });
  // The list has to hold the character that entered and the new one, who receives the item later.
  ASSERT_TRUE(wait([] { return LoginModule::Instance->teamList()->Count() == 2; })) << lastLines();

  press("tabMainMenu");
  press("Btn_Warehouse");
  auto& window = *StorageWindow::instance();
  auto& storage = *team().warehouse;
  // Loading clears the storage and fills it again from the reply, so nothing may be moved before
  // it has ended.
  ASSERT_TRUE(wait([&] { return window.storageWidget->IsLoadWarehouse(); })) << lastLines();
  press("bag/Tab_Equip");
  // The condition is never true, so this just lets 0.1 pass and gives the cells time to show the
  // new tab before one is tapped.
  wait([] { return false; }, 0.1f);
  tapThing(*window.inventoryWidget, false);
  press("Btn_Move");
  ASSERT_TRUE(wait([&] { return storage.items.size() == 1; })) << lastLines();
  press("bag/Tab_Consumable");
  wait([] { return false; }, 0.1f);
  tapThing(*window.inventoryWidget, true);
  press("Btn_Move");
  // The amount window opens only for a stack of more than one. Its amount is confirmed unchanged,
  // and the wait for empty materials after fetching relies on that being the whole stack.
  press("HowManyWindow/Btn_Confirm");
  ASSERT_TRUE(wait([&] { return !storage.materials.isEmpty(); })) << lastLines();
  expectAgreement("storing");
  tapThing(*window.storageWidget, true);
  press("Btn_Move");
  press("HowManyWindow/Btn_Confirm");
  ASSERT_TRUE(wait([&] { return storage.materials.isEmpty(); })) << lastLines();
  expectAgreement("fetching");

  // The one item stored above is still there, so sending it must leave the storage without items.
  tapThing(*window.storageWidget, false);
  press("Btn_Send");
  press("Btn_SendIt");
  ASSERT_TRUE(wait([&] { return storage.items.isEmpty(); })) << lastLines();
  expectAgreement("sending");
  // The item must arrive in the storage of the character created above, who is the last of the
  // account.
  EXPECT_EQ(
      server->loop.call([&] { return server->sessions.front()->account->characters.last()->warehouse->items.size(); }),
      1);

  int size = team().team->CurrentWarehouseSize();
  press("storage/Btn_MoreRoom");
  press("Btn_Buy");
  EXPECT_TRUE(wait([&] { return team().team->CurrentWarehouseSize() == size + 5; })) << lastLines();
  expectAgreement("buying room");
}

TEST_F(StorageJourney, AutomaticMiningRaisesTheJobLevel) {
  enter();
  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("forest", false, {}, {}));
  ASSERT_TRUE(wait([] { return isIn("forest"); })) << lastLines(80);
  // Sets the starting point on the server: 40 mining experience and a place 3 units beside the
  // ore.
  server->loop.call([&] {
    auto& session = *server->sessions.front();
    session.team->team->SetJobExp(JobType::Mining, 40);
    auto go = make<ResetPosCmd>();
    go->monsterUid = session.team->Id();
    go->pos = session.field->data().findNpc("forest_ore")->pos + Vector3(3, 0, 0);
    session.field->command(go);
  });
  // The client keeps its own copy of the experience, so it has to start from the same 40.
  team().team->SetJobExp(JobType::Mining, 40);
  press("autoCollect");
  press("Btn_None");
  press("places/Item_01");
  press("Btn_Confirm");
  // Mining takes a while, so this wait gets a limit of 60 instead of the default.
  EXPECT_TRUE(wait([] { return team().team->GetJobLevel(JobType::Mining) == 2; }, 60)) << lastLines(80);
}

}  // namespace
}  // namespace Kelvo
