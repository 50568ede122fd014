#include "host/Journal.h"

#include <fstream>

#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

struct Guests : Record {
  static constexpr const char* file = "guests";
  List<Text> names = empty;
  FIELDS(names)
};

RECORDS(Guests)

// The copied folder is what a server would leave if it were killed at that moment.
TEST_F(LocalServer, SavesChangesBeforeConfirmingThem) {
  auto killed = options;
  killed.folder += ".killed";
  auto client = guest(5);
  auto annId = create(*client, "Ann")->teamId;
  play(*client, annId);
  client->ask(EnterBattleState());
  ChangeShortcut choice, emptied;
  choice.addSlot = ShortcutSlotIdx::QuickSlot0;
  choice.value = 17;
  client->ask(choice);
  emptied.removeSlot = ShortcutSlotIdx::QuickSlot3;  // addSlot stays 0, which must not change the first slot
  client->ask(emptied);

  std::filesystem::copy(options.folder, killed.folder);
  std::ofstream(killed.folder + "/5.account.part") << "half of";
  Journal files(killed.folder);
  Accounts left(files);
  auto ann = left.open(5)->find(annId);
  ASSERT_TRUE(ann);
  EXPECT_TRUE(ann->shortcuts.any([](auto& one) { return one->slot() == 0 && one->value == 17; }));
  std::filesystem::remove_all(killed.folder);
}

TEST_F(LocalServer, KeepsTheAccountsOfEachVersionApart) {
  auto characters = [&] { return guest(5)->ask(GetTeamList())->teamlist.size(); };
  create(*guest(5), "Ann");
  stop();
  auto other = options.folder + '.' + std::to_string(Journal::version + 1);
  std::ofstream(options.folder + "/version") << Journal::version + 1;
  start();
  EXPECT_EQ(characters(), 0);
  EXPECT_TRUE(std::filesystem::exists(other + "/5.account"));
  restart();
  EXPECT_EQ(characters(), 0);
  stop();

  // as if the other version had run in the meantime
  auto own = options.folder + '.' + std::to_string(Journal::version);
  std::filesystem::rename(options.folder, own);
  std::filesystem::rename(other, options.folder);
  std::ofstream(own + "/mark");
  start();
  EXPECT_TRUE(std::filesystem::exists(options.folder + "/mark"));
  EXPECT_FALSE(std::filesystem::exists(own));
  std::filesystem::remove_all(other);
}

TEST_F(LocalServer, SavesBooksAndKeepsUnreadableOnes) {
  Journal journal(options.folder);
  Books books(journal);
  books.open<Guests>().names.add("Ann");
  books.save();
  Books later(journal);
  EXPECT_EQ(later.open<Guests>().names, List<Text>{"Ann"});
  std::ofstream(options.folder + "/guests.book") << "half of";
  Books damaged(journal);
  EXPECT_THROW(damaged.open<Guests>(), Error);
  damaged.save();
  EXPECT_EQ(std::filesystem::file_size(options.folder + "/guests.book"), 7u);
}

TEST_F(LocalServer, RefusesAnAccountWithMoreDataThanItReads) {
  create(*guest(5), "Ann");
  stop();
  auto file = options.folder + "/5.account";
  auto size = std::filesystem::file_size(file);
  std::ofstream(file, std::ios::app) << "more";
  start();
  EXPECT_THROW(guest(5), Error);
  EXPECT_EQ(std::filesystem::file_size(file), size + 4) << "the file must be kept as it is";
}

// Ann gives Ben her things, but only one of their files can be written.
TEST_F(LocalServer, JournalNeitherLosesNorDuplicatesThings) {
  Guests ann, ben, cora;
  ann.names = {"hat", "coat"};
  std::vector<uint8_t> annStored, benStored, coraStored;
  auto bens = options.folder + "/ben.book";
  std::filesystem::create_directories(bens + "/in the way");
  Journal journal(options.folder);
  auto give = [&](const char* thing) {
    ann.names.remove(thing);
    ben.names.add(thing);
    journal.add("ann.book", ann, annStored);
    journal.add("ben.book", ben, benStored);
    return journal.write();
  };
  EXPECT_FALSE(give("hat"));
  EXPECT_TRUE(benStored.empty());
  journal.add("cora.book", cora, coraStored);
  EXPECT_FALSE(journal.write()) << "the earlier change still can't be written";
  std::filesystem::remove_all(bens);
  Journal next(options.folder);  // as the next start of the server creates it
  EXPECT_EQ(std::filesystem::file_size(bens), toBytes(ben).size());

  EXPECT_TRUE(give("coat"));
  Journal last(options.folder);
  EXPECT_EQ(std::filesystem::file_size(bens), toBytes(ben).size()) << "older contents must not be restored";
}

// Ann's file can't be written before the server ends.
TEST_F(LocalServer, SavesPaymentAndGoodsTogether) {
  options.fullBags = true;
  restart();
  auto ann = guest(5);
  auto annId = create(*ann, "Ann")->teamId;
  FamilyProposeRequest proposal;
  proposal.ringType = int(parseEnum<ItemType>("Wedding_Ring02"));
  proposal.memberType = FamilyMemberType::FATHER;
  proposal.targetId = host->bots.find("Mira")->id();
  auto rings = [&](const TeamInfo& team) { return team.inventory->countMaterial(ItemType(proposal.ringType)); };
  auto before = rings(*play(*ann, annId));
  auto inTheWay = options.folder + "/5.account.part";
  std::filesystem::create_directory(inTheWay);
  std::ofstream(inTheWay + "/file");
  EXPECT_ANY_THROW(ann->ask(proposal)) << "a change that can't be saved must not be confirmed";
  stop();
  std::filesystem::remove_all(inTheWay);
  start();
  ann = guest(5);
  EXPECT_EQ(rings(*play(*ann, annId)), before - 1);
  EXPECT_TRUE(std::filesystem::exists(options.folder + "/families.book"));
}

}  // namespace host
