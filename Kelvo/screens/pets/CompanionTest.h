/*
 * Gives tests of the pet and vehicle windows their records, input and a readable form of the list.
 * Tests add records to the team, open a window, press nodes or entries and compare the text from
 * shown(). Opening and pressing both settle the screen, so a test can look at the result directly
 * afterwards.
 */
#pragma once
#include "engine/ui/Control.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/pets/CompanionWindow.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/game/VehicleBtn.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/model/items/PetRecords.h"

namespace Kelvo {

// Fixture for the windows of pets and vehicles.
struct CompanionTest : BagTest {
  Ref<PetSchema> addPet(uint64_t id, const char* type = "wolfcub") {
    return team->petList.add(make<PetSchema>(id, 7, type));
  }
  Ref<VehicleSchema> addVehicle(uint64_t id, const char* type = "pony") {
    return team->vehicleList.add(make<VehicleSchema>(id, 7, type));
  }
  template <class Window>
  Window& open() {
    auto window = WindowManager::open<Window>();
    settle();
    return *window;
  }
  void settle() {
    // A lock that isn't released is reported as a failure, but the test goes on.
    EXPECT_TRUE(wait([] { return !CustomRaycaster::IsLocked(); }));
    for (int i = 0; i < 3; ++i) frame(fingerFrame);
  }
  void press(const Node& node) {
    settle();  // the node may still be moving
    tap(node);
    settle();
  }
  // Returns the ids in a list, with selected ones in brackets.
  template <class T>
  static std::string shown(const CompanionWindow<T>& window) {
    std::string ids;
    for (auto& cell : window.list->Objs())
      if (cell->active()) {
        // Inactive cells are skipped. For ids 3 and 5 with 5 selected, the text is "3 [5] ", with
        // a space at the end.
        auto& button = *cell->template get<typename T::Button>();
        ids += format(button.selected->active() ? "[{0}] " : "{0} ", button.info()->Id);
      }
    return ids;
  }
  template <class T>
  void pressEntry(const CompanionWindow<T>& window, uint64_t id) {
    // Returns right after the press, because the press may change the cells that this loop walks
    // through.
    for (auto& cell : window.list->Objs())
      if (cell->active() && cell->template get<typename T::Button>()->info()->Id == id) return press(*cell);
    ADD_FAILURE() << id << " isn't in the list";
  }
  static std::string textOf(const char* key) { return LocalStringMgr::getString("toasts", key).str(); }
  static constexpr uint32_t past = 1, future = 4'000'000'000;
};

}  // namespace Kelvo
