/*
 * Checks what characters gain and lose: names that players could confuse, rewards beyond the
 * limits of the bag, pets and vehicles, goods that expire, and fatigue that falls during an
 * absence. One reward test calls takeReward() and takeParcels() directly. The tests with
 * LocalServer change a character on the host's loop and then read the outcome as a client would,
 * from replies and notifications, so they also cover the step that turns a parcel into a mail.
 */
#include "host/Characters.h"

#include "host/BagChecks.h"
#include "host/Goals.h"
#include "host/HostChecks.h"
#include "host/people/Mails.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/base/Format.h"

namespace host {

TEST(Names, LookAlikeInSpiteOfOtherLetters) {
  for (auto [name, other] : {std::pair("Alice", "AIice"), {"Alice", "A1ice"}, {"LISA", "lisa"}, {"Odo", "0d\u043e"}})
    EXPECT_TRUE(lookAlike(name, other)) << other;
  // One clearly different letter or an additional one is enough to tell names apart. The last pair
  // consists of two Korean syllables, which must not be treated as equal just because they aren't
  // Latin.
  for (auto [name, other] : {std::pair("Maria", "Marla"), {"Mia", "Mila"}, {"Ann", "Anna"}, {"\ud55c", "\uae00"}})
    EXPECT_FALSE(lookAlike(name, other)) << other;
}

TEST(Rewards, AreMailedWhenTheyExceedALimit) {
  loadWorld("build/world", "data/shields.json");
  auto& limits = *Data::table<GameParameters>();
  auto ann = newCharacter({}, "Ann", RaceType("Crusader"), empty);
  // The parcels of all characters share one list, so it is emptied before the part that this test
  // checks.
  takeParcels();
  fillWithBelts(*ann);
  for (int i = 0; i < limits.MaxVehicleCount; ++i) {
    // Created anew in each round, since takeReward() sets the reward to what was added. Exactly
    // MaxVehicleCount ponies still fit, so nothing may be mailed yet.
    auto pony = Reward::createVehicle("pony", false);
    takeReward(*ann, pony);
  }
  EXPECT_TRUE(takeParcels().empty());
  // One pony and one belt too many. Both parts of the reward exceed a limit, but they have to
  // arrive in a single parcel.
  auto reward = Reward::createVehicle("pony", false);
  Reward::addItemReward(parseEnum<ItemType>("Belt_01"), *reward, 1);
  takeReward(*ann, reward);
  auto parcels = takeParcels();
  ASSERT_EQ(parcels.size(), 1u);
  EXPECT_EQ(parcels[0].goods->vehicles.size(), 1);
  EXPECT_EQ(parcels[0].goods->items.size(), 1);
  EXPECT_EQ(ann->vehicleList.size(), limits.MaxVehicleCount);
}

TEST_F(LocalServer, MailsAPetThatExceedsTheLimit) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  // A new character may already have mail, so the check below compares with this count.
  int greetings = client->ask(Mail_GetStatus())->totalCount;
  int maxPets = Data::table<GameParameters>()->MaxPetCount;
  host->loop.post([=, this] {
    auto& ann = *host->accounts.character(id);
    auto reward = make<RewardInfo>();
    for (int i = 0; i < maxPets; ++i) reward->Merge(Reward::createPet("wolfcub", false));
    takeReward(ann, reward);
    reward = Reward::createPet("littlewisp", false);
    // takeReward() splits a reward: the three items fit and are added at once, while the pet above
    // the limit is mailed. mailOrTakeReward() would mail both.
    reward->materials = {make<MaterialSchema>(id, ItemType::Pet_Rename, 3)};
    takeReward(ann, reward, QuestRewardMailSender{2});
    EXPECT_EQ(ann.petList.size(), maxPets);
    EXPECT_EQ(ann.inventory->countMaterial(ItemType::Pet_Rename), 3) << "the items must not be mailed with the pets";
  });
  client->next<Mail_NewMail::Result>();
  EXPECT_EQ(client->ask(Mail_GetStatus())->totalCount, greetings + 1);
  EXPECT_TRUE(latestMails(*client).any([](auto& mail) { return mail->questId == 2; })) << "a mail must name the quest";
  // A mail that can't be collected keeps its goods: after one pet is removed, the same request
  // delivers the new one.
  EXPECT_EQ(client->ask(Mail_ReceiveReward())->results[0]->result, ApplyRewardResult::PetFull);
  host->loop.post([=, this] { host->accounts.character(id)->petList.removeAt(0); });
  EXPECT_EQ(client->ask(Mail_ReceiveReward())->reward->pets[0]->type, "littlewisp");
}

TEST_F(LocalServer, MailsTheWholeRewardOfABattleIfThereIsNoRoom) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  host->loop.post([=, this] {
    auto& ann = *host->accounts.character(id);
    // The 7 gold need no place in the bag, so they show whether a reward was taken or mailed as a
    // whole.
    auto belts = [](int count) {
      auto reward = make<RewardInfo>();
      Reward::addItemReward(parseEnum<ItemType>("Belt_01"), *reward, count);
      reward->points->Add(RewardType::Gold, 7);
      return reward;
    };
    auto gold = ann.getPoint(RewardType::Gold);
    // The first reward fills the bag, the second one the temporary inventory.
    for (int count : {ann.getEmptyInventoryCount(), Data::table<GameParameters>()->MaxTempInventory}) {
      auto reward = belts(count);
      EXPECT_FALSE(mailOrTakeReward(ann, reward, BattleRewardMailSender{"thornwood"}));
    }
    auto reward = belts(1);
    EXPECT_TRUE(mailOrTakeReward(ann, reward, BattleRewardMailSender{"thornwood"}));
    // Two rewards were taken, which makes 2 * 7 = 14. The gold of the third one is in the mail
    // together with its belt.
    EXPECT_EQ(ann.getPoint(RewardType::Gold), gold + 14);
  });
  client->next<Mail_NewMail::Result>();
  auto mail = latestMails(*client).getIf([](auto& one) { return one->type == MailType::DungeonReward; });
  ASSERT_TRUE(mail);
  auto reward = mail->ParseReward(id);
  EXPECT_EQ(reward->items.size(), 1);
  EXPECT_EQ(reward->points->Get(RewardType::Gold), 7);
}

TEST_F(LocalServer, InitialClothesAndLentAnimalsExpire) {
  auto client = guest(5);
  CreateTeam wish;
  wish.teamname = "Ann";
  wish.raceType = RaceType("Crusader");
  wish.initialCostumes = {Data::table<MonsterInitialCostumeTable>()->getItems(wish.raceType)[0]};
  auto id = client->ask(wish)->teamlist.last()->teamId;
  // Reads the goods from the character that the client receives. This also puts the character into
  // play, on which the findTeam() calls below rely.
  auto owned = [&] {
    auto ann = play(*client, id);
    int clothes = ann->inventory->equips.count([](auto& item) { return item->initialCostume(); });
    return std::tuple(clothes, ann->petList.size(), ann->vehicleList.size());
  };
  EXPECT_EQ(owned(), std::tuple(1, 0, 0));
  host->loop.call([&] {
    auto& ann = *host->findTeam(id)->team;
    auto lent = make<RewardInfo>();
    Reward::doAddPet(*lent, "wolfcub", 24);
    Reward::doAddVehicle(*lent, "pony", 24);
    takeReward(ann, lent);
  });
  ChangePet pet;
  ChangeVehicle vehicle;
  host->loop.call([&] {
    pet.petId = host->findTeam(id)->team->petList[0]->Id;
    vehicle.vehicleId = host->findTeam(id)->team->vehicleList[0]->Id;
  });
  client->ask(pet);
  client->ask(vehicle);
  // The 31 days have to outlast the initial clothes as well as the lent animals.
  host->loop.post([] { TimeUtil::GetTickProvider()->AddTestTick(31 * ticksPerDay); });
  host->loop.post([&] { removeExpiredItems(*host, *host->findTeam(id)->team); });  // called every minute
  for (int kind : {0, 1, 2}) EXPECT_EQ(client->next<PeriodExpireInfoNotify>()->expireType, kind);
  // Leaves the character, so that owned() can choose it again and see what is left.
  client->ask(GoToSelectChr());
  client->others.clear();
  EXPECT_EQ(owned(), std::tuple(0, 0, 0));
  auto mails = latestMails(*client);
  // Each loss is explained by a mail whose title has a prefix for the kind of goods, followed by
  // the item's number or the animal's type.
  for (auto& title : {format("I/{0}", int(wish.initialCostumes[0])), std::string("P/wolfcub"), std::string("V/pony")})
    EXPECT_TRUE(mails.any([&](auto& mail) { return mail->title.view() == title; })) << title;
}

TEST_F(LocalServer, HeroesRestWhileThePlayerIsAway) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  host->loop.call([&] { host->accounts.character(id)->team->battleFatigue = 1000; });
  client->ask(GoToSelectChr());
  client->others.clear();
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(100 * ticksPerSecond); });
  // Fatigue falls by about 3 a second, so 100 seconds turn 1000 into 700. The tolerance of 30
  // equals ten seconds and covers the time that the test itself takes.
  EXPECT_NEAR(play(*client, id)->team->battleFatigue, 1000 - 100 * 3, 30);
}

}  // namespace host
