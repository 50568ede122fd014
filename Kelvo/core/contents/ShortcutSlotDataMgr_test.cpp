/*
 * Checks the shortcut slots against a scripted server that answers only the requests a test has
 * registered a reply for. The first fixture works with item rows and a signed-in team alone and
 * compares the requests sent with the local slots. The second puts a hero with an inventory into a
 * fight, so that using an item passes through health, level, cooldown and confirmation checks.
 * Cooldowns follow a fixed clock that tests move by hand, while network replies need frames to be
 * run until they arrive.
 */
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"

#include "Kelvo/battle/hud/HudTest.h"
#include "Kelvo/core/contents/ItemUsageMgr.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/world/SkillMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

using Slot = ShortcutSlotIdx;

// Items 2 and 3 share group 5, so only one of them may be used automatically at a time. Item 4 is
// in NotAutoGroup and doesn't compete with them.
struct ShortcutTest : ServerTest {
  ShortcutTest() {
    for (auto [id, group] : {std::pair(2, 5), {3, 5}, {4, ShortcutType::NotAutoGroup}}) {
      auto item = make<ItemData>();
      item->id = ItemType(id);
      item->kindCategory = ItemKindCategory::Consumption;
      item->kindType = ItemKindType::HPPotion;
      item->shortcutType = group;
      tables.table<ItemTable>()->Add(item);
    }
    signIn(7);
  }
  // Writes a request as "removed>added=value", with "!" for automatic use and -1 if no slot is
  // emptied. "3>5=2!" moves item 2 from slot 3 to slot 5 and keeps it automatic.
  static std::string fill(const ChangeShortcut& request) {
    return format("{0}>{1}={2}{3}", int(request.removeSlot), int(request.addSlot), request.value,
                  request.autouse ? "!" : "");
  }
  std::string changed() {
    auto request = sent<ChangeShortcut>();
    return request ? fill(*request) : "nothing";
  }
  WithTables tables;
  ShortcutSlotDataMgr& slots = module<ShortcutSlotDataMgr>();
};

TEST_F(ShortcutTest, MovesAnItemBetweenSlots) {
  slots.setSlot(Slot::QuickSlot3, 2);
  EXPECT_EQ(changed(), "-1>3=2");
  // Set directly, without asking the server, to show that a move takes the flag along.
  slots.getDataUnit(Slot::QuickSlot3)->autoUse = true;
  slots.setSlot(Slot::QuickSlot5, 2);
  EXPECT_EQ(changed(), "3>5=2!");
  EXPECT_FALSE(slots.getDataUnit(Slot::QuickSlot3));

  // A skill may be in both presets.
  slots.setSlot(Slot::SkillSlot_1_0, 2);
  // QuickSlot5 holds the number 2 as well, but as an item. Quick slots and skill slots are
  // different kinds, so nothing is removed.
  EXPECT_EQ(changed(), "-1>100=2!");
  slots.setSlot(Slot::SkillSlot_2_0, 2);
  EXPECT_EQ(changed(), "-1>200=2!");
  // The same button leads to a different slot in each preset: to itself in preset 0, to
  // SkillSlot_2_2 in preset 1.
  EXPECT_EQ(slots.GetSlotDataIndex(Slot::SkillSlot_1_2), Slot::SkillSlot_1_2);
  slots.setSkillPresetNumber(1);
  EXPECT_EQ(slots.GetSlotDataIndex(Slot::SkillSlot_1_2), Slot::SkillSlot_2_2);
  EXPECT_TRUE(slots.IsSkillRegistered(2));
  slots.removeSkillSlotsByReset();
  EXPECT_FALSE(slots.IsSkillRegistered(2));
  // Resetting the skills must spare the item, although it has the same number.
  EXPECT_TRUE(slots.getDataUnit(Slot::QuickSlot5));
}

TEST_F(ShortcutTest, UsesOnlyOneOfSeveralSimilarItemsAutomatically) {
  // The reply repeats the slots of the request, so it is the client that has to name the slot to
  // switch off.
  server.on<ChangeShortcutAuto>([](auto& request) {
    auto reply = make<ChangeShortcutAuto::Result>();
    reply->onslot = request.onslot;
    reply->offslot = request.offslot;
    return reply;
  });
  for (int i = 0; i < 3; ++i) slots.setSlot(Slot(i), i + 2);
  for (int i = 0; i < 3; ++i) {
    slots.setSlotAutoUse(Slot(i), true);
    EXPECT_FALSE(slots.IsSlotAutoUse(Slot(i))) << "must not change before the server has accepted it";
    EXPECT_TRUE(wait([&] { return slots.IsSlotAutoUse(Slot(i)); }));
  }
  // Item 3 in slot 1 has displaced item 2 in slot 0. Item 4 in slot 2 came last and left slot 1
  // on.
  EXPECT_FALSE(slots.IsSlotAutoUse(Slot::QuickSlot0));
  EXPECT_TRUE(slots.IsSlotAutoUse(Slot::QuickSlot1));
}

TEST_F(ShortcutTest, SwitchesBetweenTheSkillPresets) {
  server.on<ChangeSkillPreset>([](auto& request) {
    auto reply = make<ChangeSkillPreset::Result>();
    reply->skillPresetNumber = request.skillPresetNumber;
    return reply;
  });
  for (int preset : {1, 0}) {
    bool changed = false;
    slots.ChangeSkillPreset([&] { changed = true; });
    EXPECT_TRUE(wait([&] { return changed; }));
    EXPECT_EQ(slots.SkillPresetNumber(), preset);
  }
}

TEST_F(ShortcutTest, ItemsHaveCooldowns) {
  FixedClock clock;
  auto& waits = module<ItemUsageMgr>();
  auto type = ItemType(2);
  EXPECT_TRUE(waits.insertCoolTime(type, 2.9f));
  // A running cooldown can't be replaced by another one, not even by a longer one.
  EXPECT_FALSE(waits.insertCoolTime(type, 9));
  EXPECT_EQ(waits.getItemUsageData(type)->getRate(), 1);
  // Cooldowns belong to the signed-in team: team 8 doesn't see this one, and it is there again
  // after the return to team 7.
  signIn(8);
  EXPECT_FALSE(waits.hasItemUsageData(type));
  signIn(7);
  clock.pass(2);
  frame();
  // After 2 of the 2.9 seconds the rate is already 0, but the entry goes only when the whole time
  // is over.
  EXPECT_EQ(waits.getItemUsageData(type)->getRate(), 0);
  clock.pass(1);
  frame();
  EXPECT_FALSE(waits.hasItemUsageData(type));
  EXPECT_TRUE(waits.insertCoolTime(type, 0));
  EXPECT_EQ(waits.getItemUsageData(type)->getRate(), 0);
}

// A hero who has five items of each kind.
struct ItemUseTest : FighterHudTest {
  static constexpr auto potion = ItemType(2), soup = ItemType(3), lesson = ItemType(4);
  ItemUseTest() {
    client.Connect(false, "127.0.0.1:" + std::to_string(server.port));
    fight.put<ItemSkillTable>("1\n2,1,,,,600,,MaxHp,10%\n");  // without cooldowns
    fight.put(make<GameParameters>());
    fight.put<LevelTable>("monsterV2\n,1,100\n,99,200\n");
    auto items = make<ItemTable>();
    team->inventory = make<Inventory>();
    // The last number is the row in ItemSkillTable. The lesson has 0, which matches no row.
    for (auto [type, kind, skill] : {std::tuple(potion, ItemKindType::HPPotion, 1),
                                     {soup, ItemKindType::UseItem, 2},
                                     {lesson, ItemKindType::ExpPotion, 0}}) {
      auto item = make<ItemData>();
      item->id = type;
      item->kindCategory = ItemKindCategory::Consumption;
      item->kindType = kind;
      item->itemSkill = skill;
      items->Add(item);
      team->inventory->addMaterial(type, 5);
    }
    fight.put(items);
    team->options = make<OptionSchema>();

    // The tests reach both modules through Instance, so they must be created first.
    module<ItemUsageMgr>();
    module<ShortcutSlotDataMgr>();
    auto world = make<WorldProxy>(WorldProxy::Setup{.myTeamId = 1, .simul = simul, .parent = stage});
    world->init();
    hero = addPlayer(1, "hero").monster();
    world->enterMonster(*hero, false, 0, false);
  }
  // Lets a test change the kind or level limit of an item in place, while its slot and its count
  // stay the same.
  static ItemData& rowOf(ItemType type) { return const_cast<ItemData&>(*Data::row<ItemTable>(type)); }
  static auto use(ItemType type, int count = 1, bool isAutomatic = false) {
    return ShortcutSlotDataMgr::Instance->useSlotItem(type, {}, isAutomatic, false, count);
  }
  // Runs frames until isSo() returns true; returns false on timeout.
  bool wait(const std::function<bool()>& isSo) {
    // The pause gives the reply real time to arrive. At 1 ms or more for each round, the wait
    // gives up after 5 seconds at the earliest.
    for (int i = 0; i < 5000; ++i) {
      frame(0.001f);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      if (isSo()) return true;
    }
    return false;
  }
  // Returns the requests to use an item since the last call.
  std::vector<Ref<UseItem>> requests() {
    client.Request(make<GetTeamList>(), GetTeamList::Result::Code, {}, {}, 0);  // arrives after all earlier requests
    // Once this marker has arrived, an empty list of UseItem means that none was sent, not that
    // one is still on its way.
    EXPECT_TRUE(wait([this] { return !server.take<GetTeamList>().empty(); }));
    return server.take<UseItem>();
  }
  ScriptedServer server;
  GameClient& client = GameClient::CreateTestGameClient();
  Ref<TeamInfo> team = Session::getTeamInfo();
  Ref<Monster> hero;
  FixedClock clock;
};

TEST_F(ItemUseTest, DrinksBelowTheThresholdOnceUntilTheServerAnswers) {
  auto shortcut = make<ShortcutSchema>();
  shortcut->value = int(potion);
  shortcut->autouse = true;
  ShortcutSlotDataMgr::Instance->initShortcutList({shortcut});
  team->options->useHpPotionRate = 0.5f;
  auto item = &rowOf(potion);

  // Returns the number of requests within half a second, during which the health stays unchanged.
  auto drunk = [&](float share) {
    hero->setCurHp(hero->getMaxHp() * share);
    // The fixed clock stands still during these frames, so no cooldown runs out here.
    for (int i = 0; i < 50; ++i) frame(0.01f);
    return requests().size();
  };
  // The health must be below the threshold: exactly 50% sends nothing, 49% sends one request.
  EXPECT_EQ(drunk(0.5f), 0u);
  EXPECT_EQ(drunk(0.49f), 1u);
  // The health is still low, but the first request hasn't been answered and its waiting time
  // hasn't passed.
  EXPECT_EQ(drunk(0.49f), 0u);
  clock.pass(1);
  frame();
  EXPECT_EQ(drunk(0.49f), 1u);
  clock.pass(1);
  frame();
  auto press = [] { return use(potion); };
  hero->setCurHp(hero->getMaxHp());
  EXPECT_EQ(press(), ShortcutSlotDataMgr::UseResult::UseFail) << "a potion must not be wasted at full health";
  item->kindType = ItemKindType::MPPotion;
  // Mana of 0 isn't below a threshold of 0. If the health threshold of 0.5 were applied to the
  // health of 49%, a request would be sent.
  team->options->useMpPotionRate = 0;
  hero->setCurMp(0);
  EXPECT_EQ(drunk(0.49f), 0u) << "potions for mana must have their own threshold";
  item->kindType = ItemKindType::HPPotion;
  // In the arena nothing is used automatically, although the same health led to a request before.
  auto type = std::exchange(fight.field.type, BattleType::Arena);
  EXPECT_EQ(drunk(0.49f), 0u);

  fight.field.type = type;
  item->kindType = ItemKindType::FatiguePotion;
  team->team->battleFatigue = 1;
  fight.put(make<ContentsUnlockTable>());
  EXPECT_EQ(press(), ShortcutSlotDataMgr::UseResult::UseFail) << "there is a daily limit";
  // Two more uses for today, so that the second press below fails because of the cooldown and not
  // because of the limit.
  team->AddTicketPaid(ContentType::FatiguePotion, TimeUtil::getGameDay(), 2);
  EXPECT_EQ(press(), ShortcutSlotDataMgr::UseResult::Success);
  EXPECT_EQ(press(), ShortcutSlotDataMgr::UseResult::Cooltime) << "a second press must not use another one";

  clock.pass(2);
  frame();
  item->kindType = ItemKindType::HPPotion;
  hero->setCurHp(1);
  team->team->level = 9;
  item->reqLvMax = 8;
  EXPECT_EQ(press(), ShortcutSlotDataMgr::UseResult::ReqLevel);
  // Half a second of frames gives many chances to try, yet only one request to switch off may
  // result.
  drunk(0.1f);  // tries automatically
  EXPECT_EQ(server.take<ChangeShortcutAuto>().size(), 1u) << "must switch itself off, or the reason would be repeated";
  // The highest level is inclusive: at level 9, a maximum of 8 refuses the item and a maximum of 9
  // allows it.
  item->reqLvMax = 9;
  server.on<UseItem>([](auto& request) {
    // The refusal carries the index of the request, which ties it to the potion that was used.
    auto refusal = make<ServerError>();
    refusal->reqPacketIdx = request.packetIdx;
    return refusal;
  });
  // Success only means that the request was sent. The refusal comes later and must take back the
  // cooldown.
  EXPECT_EQ(press(), ShortcutSlotDataMgr::UseResult::Success);
  auto& waits = *ItemUsageMgr::Instance;
  for (int i = 0; i < 5000 && waits.hasItemUsageData(potion); ++i) {
    frame(0.001f);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_FALSE(waits.hasItemUsageData(potion)) << "a refused potion must have no cooldown";
}

TEST_F(ItemUseTest, AsksBeforeReplacingALastingEffect) {
  // This is the skill of the soup, so the hero already has the effect that eating would give.
  hero->states.addItemSkillState(1, *Data::row<ItemSkillTable>(2), 600);
  EXPECT_EQ(use(soup, 1, true), ShortcutSlotDataMgr::UseResult::UseFail) << "must not be eaten automatically";
  use(soup);
  EXPECT_EQ(requests().size(), 0u);
  // Stops the test here if there is no window, since the next line uses it.
  ASSERT_TRUE(MessageWindow::isMessageWindowActive());
  MessageWindow::GetMessageWindow()->Btn_Yes->onClick.raise();
  EXPECT_EQ(requests().size(), 1u);
}

TEST_F(ItemUseTest, UsesSeveralItemsAtOnce) {
  server.on<UseItem>([](auto&) { return make<UseItem::Result>(); });
  use(lesson, 3);
  auto sent = requests();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0]->count, 3);
  // The reply is empty, so the client itself has to subtract the 3 used items from the 5 it had.
  EXPECT_TRUE(wait([this] { return team->inventory->countMaterial(lesson) == 2; }));
}

}  // namespace
}  // namespace Kelvo
