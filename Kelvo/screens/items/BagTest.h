/*
 * Sets up a level 5 Crusader with an empty bag and a canvas with a WindowManager, so that bag
 * windows can be tested. The helpers change the inventory directly, without a request to the
 * server.
 */
#pragma once
#include "engine/ui/Label.h"
#include "host/World.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"

namespace Kelvo {

// Fixture with a character and an empty bag, using the sample game data.
struct BagTest : ScreenTest {
  BagTest() {
    host::loadWorld("build/world", "data/shields.json");
    team->raceType = RaceType("Crusader");
    team->team->level = 5;
    team->inventory = make<Inventory>(7);
    team->tempInventory = make<TempInventory>(7);
    auto& root = create("root", &canvas.node()).add<WidgetWindow>();
    Rect::of(root.node()).fill();
    create("windows", &canvas.node()).add<WindowManager>().root = root;
  }
  // The game data is reached through static functions, so it would outlast the fixture if it
  // weren't withdrawn here.
  ~BagTest() override { Data::use(nullptr); }
  static ItemType typeOf(std::string_view name) { return parseEnum<ItemType>(name); }
  Ref<ItemSchema> addItem(std::string_view name) {
    auto item = make<ItemSchema>(++lastId, 7);
    item->type = int(typeOf(name));
    team->inventory->addItem(item);
    return item;
  }
  Ref<MaterialSchema> addStack(std::string_view name, int count = 1) {
    return team->inventory->addMaterial(typeOf(name), count);
  }
  // The loop ends only because each belt takes up a place.
  void fill() {
    while (team->hasEmptyInventory(1)) addItem("Belt_01");
  }
  // Destroys the toast after reading it, so the next call can't return the same message again.
  static std::string toast() {
    auto toast = engine::find<Toast>();
    std::string text = toast ? toast->tmp_msg->text().str() : "";
    if (toast) destroyNow(toast->node());
    return text;
  }
  uint64_t lastId = 0;
};

}  // namespace Kelvo
