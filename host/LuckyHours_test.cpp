/*
 * Checks that the hourly bonuses take turns and that they improve the work they are meant for. The
 * first test drives a fixed clock hour by hour and compares the current bonus with the schedule.
 * The second one starts a server with one client, and repeats the same requests in an hour without
 * the bonus and in an hour with it. Goods, random seeds and the clock are changed inside the
 * server's loop through host->loop.call, while the requests go through the client.
 */
#include "host/LuckyHours.h"

#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/items/CraftMessages.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace host {
namespace {

using enum HotTimeType;
constexpr int hoursPerDay = 24, secsPerHour = 3600;

// A plain cycle of nine kinds would move by 24 % 9 = 6 places a day, so that one time of day would
// see just three of them. Nine kinds in one day and nine at the same hour of nine days show that
// the order also shifts.
TEST(LuckyHours, TakeTurnsAtEachTimeOfDay) {
  FixedClock clock;
  Set<HotTimeType> ofDay = empty, atNoon = empty;
  auto planned = LuckyHours::schedule()->eventDataInfos;
  for (int hour = 0; hour < 9 * hoursPerDay; ++hour, clock.pass(secsPerHour)) {
    auto now = LuckyHours::current();
    if (hour < hoursPerDay) ofDay.add(now);
    if (hour % hoursPerDay == 12) atNoon.add(now);
    // The schedule was taken at hour 0 and reaches 24 hours ahead, so hours 0 to 24 can be
    // compared with it. Later hours only fill atNoon.
    if (hour > hoursPerDay) continue;
    auto running = planned;
    running.removeIf([](auto& event) { return !event->isActivated(TimeUtil::GetCurrentUSec()); });
    ASSERT_EQ(running.size(), 1) << hour;
    EXPECT_EQ(HotTimeType(running[0]->subType), now) << "clients follow the schedule";
    EXPECT_EQ(running[0]->rewards[0]->rate, LuckyHours::bonus(now));
  }
  EXPECT_EQ(ofDay.size(), 9);
  EXPECT_EQ(atNoon.size(), 9);
}

// Ann may use the commands for managers.
struct LuckyWork : LocalServer {
  LuckyWork() {
    options.news = options.managers = true;
    restart();
    client = guest(5);
    play(*client, create(*client, "Ann")->teamId);
  }
  // Replaces everything that Ann owns.
  template <class Give>
  void prepare(Give give) const {
    // The lambda uses `give` and the caller's locals by reference, so this relies on call()
    // returning after the lambda has run.
    host->loop.call([&] {
      auto& ann = *host->sessions.front()->team;
      ann.inventory = make<Inventory>(ann.Id());
      ann.petList = empty;
      ann.vehicleList = empty;
      // Set again before each request, so that what the requests cost doesn't add up over the many
      // runs.
      ann.team->gold = 1'000'000;
      give(ann);
    });
  }
  int combineItems() const {
    auto potion = parseEnum<ItemType>("HPPotion_01");
    prepare([=](TeamInfo& ann) { ann.inventory->setMaterial(potion, 100); });
    CombineItem request;
    request.combineId = "potions";
    request.materials = {make<MaterialSchema>(0, potion, 100)};
    return client->ask(request)->reward->materials[0]->num;
  }
  // Returns 1 or 0, so a sum over many runs counts the successes. The sword starts at 6 because
  // the outcome has to be uncertain: if each try succeeded, both sums would be 40 and the bonus
  // couldn't show.
  int strengthen() const {
    auto stone = parseEnum<ItemType>("StrengthenStone_Weapon_01");
    prepare([=](TeamInfo& ann) {
      auto sword = make<ItemSchema>(1, ann.Id());
      sword->type = int(parseEnum<ItemType>("Crusader_Weapon_01"));
      sword->strengthen = 6;
      ann.inventory->addItem(sword);
      ann.inventory->setMaterial(stone, 1);
    });
    StrengthenItem request;
    request.itemId = 1;
    request.stone = stone;
    return client->ask(request)->result == StrengthenItem::EResult::Success;
  }
  // The ids serve twice: prepare() creates pets with them, and the request then names the same
  // ones.
  int combinePets() const {
    CombinePet request;
    request.materialPets = {1, 2, 3, 4};
    prepare([&](TeamInfo& ann) {
      for (auto id : request.materialPets) ann.addPet(make<PetSchema>(id, ann.Id(), "wolfcub"));
    });
    return client->ask(request)->successCount;
  }
  int combineMounts() const {
    CombineVehicle request;
    request.materialVehicles = {1, 2, 3, 4};
    prepare([&](TeamInfo& ann) {
      for (auto id : request.materialVehicles) ann.vehicleList.add(make<VehicleSchema>(id, ann.Id(), "pony"));
    });
    return client->ask(request)->successCount;
  }
  // Preparing with nothing to give still empties the bag, so crafted items don't pile up from run
  // to run.
  Ref<ItemSchema> craft(const char* item = "Crusader_Weapon_02") const {
    prepare([](auto&) {});
    CheatCraft request;
    request.itemType = parseEnum<ItemType>(item);
    request.count = 1;
    return client->ask(request)->reward->items[0];
  }
  std::unique_ptr<PlainClient> client;
};

TEST_F(LuckyWork, SucceedsMoreOften) {
  auto sumOf = [&](auto& work) {
    int sum = 0;
    for (uint32_t seed = 1; seed <= 40; ++seed) {
      host->loop.call([=] {
        // Both sums use the seeds 1 to 40 for both generators, so the bonus makes the difference
        // and not a luckier series.
        MersenneTwister::instance().Initialize(seed);
        Reward::randomStatic().Initialize(seed);
      });
      sum += work();
    }
    return sum;
  };
  auto skipTo = [&](auto isWanted) {
    // Moves the server's time forward in whole hours and stays put if the current hour fits. After
    // the first kind, its hour normally serves as the usual hour of the second.
    host->loop.call([=] {
      while (!isWanted(LuckyHours::current())) TimeUtil::GetTickProvider()->AddTestTick(secsPerHour * ticksPerSecond);
    });
  };
  // Each function returns a number that grows with luck, be it an amount, a count of successes or
  // a grade, so that one comparison of sums fits them all.
  const std::pair<HotTimeType, std::function<int()>> works[] = {
      {ItemCombine, [&] { return combineItems(); }},
      {ItemStrengthen, [&] { return strengthen(); }},
      {PetCombine, [&] { return combinePets(); }},
      {VehicleCombine, [&] { return combineMounts(); }},
      {CraftTier, [&] { return int(craft()->tier.value); }},
      {CraftSocket, [&] { return int(craft()->optionSlotGrade.value); }},
      {CraftGrade, [&] { return int(craft("Wolf_Boots_01")->data()->grade); }},
  };
  for (auto& [type, work] : works) {
    skipTo([=](auto now) { return now != type; });
    int usual = sumOf(work);
    skipTo([=](auto now) { return now == type; });
    EXPECT_GT(sumOf(work), usual) << toText(type);
  }
}

}  // namespace
}  // namespace host
