/*
 * Sends item requests through a signed-in client to a local host and checks what they cost: a
 * refused request must throw and leave gold and inventory as they were, and an accepted one must
 * use up its materials. The fixture's constructor fills the bag and the purse, and its small
 * builders make requests that the tests then spoil or complete. The tests read and change the
 * host's data inside host->loop.call, between requests. Within a test the requests share one bag,
 * so their order matters: an accepted request uses up things that later ones would need.
 */
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/messages/items/CraftMessages.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {
namespace {

// Ann has two swords, one stone to strengthen a weapon, one for armour, and four potions.
struct EnhancementRequests : LocalServer {
  static constexpr uint64_t sword = 100, otherSword = 101, unknown = 99;
  const ItemType weaponStone = parseEnum<ItemType>("StrengthenStone_Weapon_01");
  const ItemType armourStone = parseEnum<ItemType>("StrengthenStone_Cloth_01");
  const ItemType amber = parseEnum<ItemType>("Guard_Amber"), potion = parseEnum<ItemType>("HPPotion_01");

  EnhancementRequests() {
    play(*client, create(*client, "Ann")->teamId);
    host->loop.call([this] {
      // A new inventory replaces the one the team came with, so the bag holds exactly what is
      // added here and the tests can rely on exact counts.
      auto& bag = *(team().inventory = make<Inventory>(team().Id()));
      for (auto id : {sword, otherSword}) {
        auto item = make<ItemSchema>(id, team().Id());
        item->type = int(parseEnum<ItemType>("Crusader_Weapon_01"));
        bag.addItem(item);
      }
      bag.addMaterial(weaponStone, 1);
      bag.addMaterial(armourStone, 1);
      bag.addMaterial(potion, 4);
      team().team->gold = 10'000;
    });
  }
  // The fixture connects a single client, so the first session is Ann's. Call this inside
  // host->loop.call, as the tests do.
  TeamInfo& team() const { return *host->sessions.front()->team; }
  // The inventory is turned into bytes inside the call. The result is therefore a snapshot that
  // later requests can't alter, and comparing two of them reveals any change in a stored field,
  // not just in the number of items.
  auto belongings() const {
    return host->loop.call([this] { return std::pair(team().team->gold, toBytes(*team().inventory)); });
  }
  // Checks two things: that the host reports an error, and that it hadn't already taken a part of
  // the price before it refused. The reason only labels a failure.
  template <class Request>
  void expectRefusal(const Request& request, const char* reason) {
    auto before = belongings();
    EXPECT_THROW(client->ask(request), Error) << reason;
    EXPECT_EQ(belongings(), before) << reason;
  }

  StrengthenItem strengthen(uint64_t id, ItemType stone, ItemType guard = ItemType::None) const {
    StrengthenItem request;
    request.itemId = id;
    request.stone = stone;
    request.durabledownGuardType = guard;
    return request;
  }
  StrengthenItemMulti strengthenAll(List<uint64_t> ids, int target) const {
    StrengthenItemMulti request;
    request.itemIds = ids;
    request.targetStrengthen = target;
    request.stone = weaponStone;
    return request;
  }
  static ExtractItem extract(List<uint64_t> ids, Dict<int, int> materials = empty,
                             ExtractType type = ExtractType::Item) {
    ExtractItem request;
    request.type = type;
    request.ids = ids;
    request.materials = materials;
    return request;
  }
  CombineItem combine(const char* recipe, int count) const {
    CombineItem request;
    request.combineId = recipe;
    request.materials = {make<MaterialSchema>(0, potion, count)};
    return request;
  }
  // Member initializers run before the constructor's body, so the client exists by the time the
  // body signs Ann in.
  std::unique_ptr<PlainClient> client = guest(5);
};

TEST_F(EnhancementRequests, CostNothingIfTheyAreRefused) {
  expectRefusal(strengthen(unknown, weaponStone), "no such item");
  expectRefusal(strengthen(sword, armourStone), "a stone for armour");
  expectRefusal(strengthen(sword, weaponStone, armourStone), "not a protection");
  expectRefusal(strengthen(sword, weaponStone, amber), "no amber");
  expectRefusal(strengthenAll({sword, sword}, 1), "the same item twice");
  expectRefusal(strengthenAll({sword}, 2), "a level too high");
  // Both swords would need a stone each, but the bag holds one.
  expectRefusal(strengthenAll({sword, otherSword}, 1), "too few stones");
  expectRefusal(strengthenAll({}, 1), "no items");

  expectRefusal(extract({}), "nothing to dismantle");
  expectRefusal(extract({sword, sword}), "the same item twice");
  expectRefusal(extract({unknown}), "no such item");
  expectRefusal(extract({sword}, empty, ExtractType::Costume), "not a costume");
  // Subtracting -1 stones would add one to the bag, so the sign must be checked as well as the
  // stock.
  expectRefusal(extract({sword}, {{int(weaponStone), -1}}), "a negative number of stones");
  expectRefusal(extract({sword}, {{int(weaponStone), 2}}), "too few stones");

  expectRefusal(combine("unknown", 2), "no such recipe");
  expectRefusal(combine("boxes", 2), "potions aren't boxes");
  // The recipe takes potions in pairs, and the bag holds four. So 1 is half a pair, 0 and -2 are
  // no amount at all, and 6 and 102 are whole pairs but exceed the stock.
  for (int count : {-2, 0, 1, 6, 102}) expectRefusal(combine("potions", count), std::to_string(count).c_str());

  AddOptionToItem add;
  add.itemId = sword;
  add.stone = weaponStone;
  expectRefusal(add, "not a stone for options");
  DeleteOptionFromItem remove;
  remove.itemId = sword;
  expectRefusal(remove, "no option");
  ItemSlotAdds widen;
  widen.itemIds = {sword};
  widen.sloatAddMaterialType = weaponStone;
  expectRefusal(widen, "not a stone for slots");
  ReidentifyItem identify;
  identify.itemUids = {sword};
  identify.stoneType = weaponStone;
  expectRefusal(identify, "not a stone for identifying");
  InheritItem inherit;
  inherit.srcItemUid = inherit.targetItemUid = sword;
  expectRefusal(inherit, "an item can't inherit from itself");

  // The same requests without their faults are accepted.
  client->ask(combine("potions", 4));
  // This uses up the only weapon stone, so it has to come after the refusals above, which expect
  // the stone to be there.
  client->ask(strengthen(sword, weaponStone));
  client->ask(extract({otherSword}));
  // The stone is replaced and the gold removed, so that the empty purse is what the next request
  // fails on.
  host->loop.call([this] {
    team().inventory->addMaterial(weaponStone, 1);
    team().team->gold = 0;
  });
  expectRefusal(strengthen(sword, weaponStone), "no gold");
}

TEST_F(EnhancementRequests, TakeTheirPriceIfTheyAreAccepted) {
  auto transfer = parseEnum<ItemType>("Percent_Up_Inherite"), widener = parseEnum<ItemType>("SlotStone_02"),
       lens = parseEnum<ItemType>("ReidentifyStone_01"), rune = parseEnum<ItemType>("Ability_PhysicalAttack_1");
  host->loop.call([&] {
    // With exactly one of each, a count of zero afterwards proves that the request consumed it.
    for (auto type : {transfer, widener, lens, rune}) team().inventory->setMaterial(type, 1);
  });
  auto left = [this](ItemType type) { return host->loop.call([&] { return team().inventory->countMaterial(type); }); };
  // Returns the price in gold.
  auto pay = [this](const auto& request) {
    // Gold is read on the host before and after the request, so a positive result means that the
    // team paid. If the host refuses, ask throws and the test fails there.
    auto gold = [this] { return host->loop.call([this] { return team().team->gold; }); };
    auto before = gold();
    client->ask(request);
    return before - gold();
  };
  EXPECT_GT(pay(strengthen(sword, weaponStone)), 0);
  EXPECT_EQ(left(weaponStone), 0);
  // The request above spent the only weapon stone, and strengthening the other sword needs
  // another.
  host->loop.call([this] { team().inventory->addMaterial(weaponStone, 1); });
  EXPECT_GT(pay(strengthenAll({otherSword}, 1)), 0);
  EXPECT_GT(pay(combine("potions", 4)), 0);
  EXPECT_EQ(left(potion), 0);
  ItemSlotAdds widen;
  widen.itemIds = {otherSword};
  widen.sloatAddMaterialType = widener;
  // No gold price is asserted here, just that the stone is gone. The same goes for identifying
  // below.
  pay(widen);
  EXPECT_EQ(left(widener), 0);
  AddOptionToItem add;
  add.itemId = otherSword;
  add.stone = rune;
  EXPECT_GT(pay(add), 0);
  EXPECT_EQ(left(rune), 0);
  ReidentifyItem identify;
  identify.itemUids = {otherSword};
  identify.stoneType = lens;
  pay(identify);
  EXPECT_EQ(left(lens), 0);

  // The level is set directly, which gives the source something to pass on without a series of
  // attempts and stones.
  host->loop.call([this] { team().findItem(sword)->strengthen = 5; });
  InheritItem inherit;
  inherit.srcItemUid = sword;
  inherit.targetItemUid = otherSword;
  inherit.useBoost = true;
  inherit.boostItemType = transfer;
  EXPECT_GT(pay(inherit), 0);
  EXPECT_EQ(left(transfer), 0);
  // Inheriting consumes the source, whereas the target must survive, since it's dismantled next.
  EXPECT_FALSE(host->loop.call([this] { return team().findItem(sword); }));
  pay(extract({otherSword}));
  EXPECT_FALSE(host->loop.call([this] { return team().findItem(otherSword); }));
}

TEST_F(EnhancementRequests, GiveWhatWasCombined) {
  // At two potions an attempt, 100 potions make the 50 attempts.
  host->loop.call([this] { team().inventory->setMaterial(potion, 100); });
  auto won = client->ask(combine("potions", 100))->reward->materials[0];  // some of 50 attempts always succeed
  // The count in the bag equals the prize only because the bag held none of that material before.
  EXPECT_EQ(host->loop.call([&] { return team().inventory->countMaterial(won->type()); }), won->num);
}

TEST_F(EnhancementRequests, TakeApartFiftyItemsAtMost) {
  List<uint64_t> ids = empty;
  host->loop.call([&] {
    // Both ends are included, so 200 to 250 makes 51 items, one above the limit. The range stays
    // clear of the ids 100 and 101 of the fixture's swords.
    for (uint64_t id = 200; id <= 250; ++id) {
      auto item = clone(team().findItem(sword));
      // A clone has the id of its original, so it needs its own before it goes into the bag.
      item->Id = id;
      team().inventory->addItem(item);
      ids.add(id);
    }
  });
  expectRefusal(extract(ids), "51 items");
  // The refusal left all the copies in the bag, so dropping one id leaves a request for exactly 50
  // that must pass.
  ids.removeAt(0);
  client->ask(extract(ids));
}

TEST_F(EnhancementRequests, StrengthenAHeroWhoWearsTheItem) {
  client->ask(EnterBattleState());
  auto attack = [this] {
    return host->loop.call(
        [this] { return host->sessions.front()->hero().abilities().getAbility(MonsterAbilityType::PhysicalAttack); });
  };
  host->loop.call([this] {
    // The sword is put on and the hero refreshed before the first measurement. Otherwise the
    // attack could rise because of the sword itself and not because of its new level.
    team().inventory->replaceEquipped(team().findItem(sword), ItemSlotType::Equip_Weapon);
    host->sessions.front()->refreshHero();
  });
  auto before = attack();
  client->ask(strengthen(sword, weaponStone));  // always succeeds on the first level
  EXPECT_GT(attack(), before);
}

}  // namespace
}  // namespace host
