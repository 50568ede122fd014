/*
 * Checks that changes survive a kill, a full disk and a change of version without being lost,
 * duplicated or confirmed too early. Some tests play through a whole server as a client, others
 * use a Journal directly on a temporary folder. A kill is imitated by copying the folder or
 * cutting the log, and a failing disk by a directory or a link to /dev/full in place of a file. A
 * journal moves its changes to their files when it is destroyed, so the inner blocks decide what
 * is on the disk when the next step looks at it.
 */
#include "host/Journal.h"

#include <sys/wait.h>

#include <fstream>

#include "engine/platform/Files.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

// Books stores this record as guests.book, so the name in it must match the file that a test below
// damages.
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

  // The server still runs, so its last changes may exist only in the log. The copy has a lock of
  // its own, and opening it must bring those changes back.
  std::filesystem::copy(options.folder, killed.folder);
  // A file that was left half written must not be taken for the account.
  std::ofstream(killed.folder + "/5.account.part") << "half of";
  Journal files(killed.folder);
  Accounts left(files);
  auto ann = left.open(5)->find(annId);
  ASSERT_TRUE(ann);
  EXPECT_TRUE(ann->shortcuts.any([](auto& one) { return one->slot() == 0 && one->value == 17; }));
  std::filesystem::remove_all(killed.folder);
}

TEST_F(LocalServer, PlayersFightOnWhileTheDiskIsFull) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  client->ask(EnterBattleState());
  // Runs on the loop's thread, so that the server can't write the log between the two steps.
  host->loop.call([&] {
    auto log = options.folder + "/changes.log";
    std::filesystem::remove(log);
    std::filesystem::create_directory(log);  // makes all attempts to write it fail
  });
  SelectSkill blow;
  blow.monsterUid = id;
  blow.target = SkillTargetInfo(Vector3::forward);
  // Each blow must be answered although the change before it is still unsaved. The purchase after
  // the loop must fail in the same situation.
  for (int i = 0; i < 3; ++i) {
    pass(1);
    host->loop.call([&] { host->accounts.character(id)->team->battleFatigue += 1; });  // as each frame of a fight does
    client->ask(blow);
  }
  BuyItem potion;
  potion.storeId = "hppotion";
  EXPECT_THROW(client->ask(potion), std::exception) << "the reply would confirm what isn't stored";
}

TEST_F(LocalServer, AnnouncesRewardsOnceTheyAreSaved) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  lead(*client, id, "forest");
  auto log = options.folder + "/changes.log";
  // Blocks the log and kills the monster in one callback, so that no save can succeed in between.
  host->loop.call([&] {
    std::filesystem::remove(log);
    std::filesystem::create_directory(log);  // makes all attempts to write it fail
    auto& field = *host->fieldOf(id);
    auto& hero = *field.hero(id);
    field.kill(*field.simulation().world().monsterList->getNearestEnemy(hero, 100, {}), hero);
  });
  client->next<MonsterDieNotify>();
  pass(1);
  // Messages keep their order on the connection, so a reward sent earlier would have arrived by
  // the time the ping is answered.
  client->ask(Ping());
  for (auto& news : client->others) EXPECT_NE(news->typeCode(), RewardNotify::Code);
  // The directory is empty, so remove() takes it away and the next attempt can create the log.
  // Only then may the reward arrive.
  std::filesystem::remove(log);
  pass(1);
  EXPECT_TRUE(client->next<RewardNotify>());
}

TEST_F(LocalServer, KeepsTheAccountsOfEachVersionApart) {
  auto characters = [&] { return guest(5)->ask(GetTeamList())->teamlist.size(); };
  create(*guest(5), "Ann");
  stop();
  auto other = options.folder + '.' + std::to_string(Journal::version + 1);
  // With version 1, this marks the folder as written by version 2. The start must set it aside as
  // FOLDER.2 and begin with an empty one.
  std::ofstream(options.folder + "/version") << Journal::version + 1;
  start();
  EXPECT_EQ(characters(), 0);
  EXPECT_TRUE(std::filesystem::exists(other + "/5.account"));
  // The new folder belongs to this version, so another start must keep it and not fetch the old
  // accounts.
  restart();
  EXPECT_EQ(characters(), 0);
  stop();

  // as if the other version had run in the meantime
  auto own = options.folder + '.' + std::to_string(Journal::version);
  std::filesystem::rename(options.folder, own);
  std::filesystem::rename(other, options.folder);
  // Tells the two folders apart: the start must bring this one back in exchange for the other.
  std::ofstream(own + "/mark");
  start();
  EXPECT_TRUE(std::filesystem::exists(options.folder + "/mark"));
  EXPECT_FALSE(std::filesystem::exists(own));

  stop();
  std::filesystem::rename(options.folder, own);  // as if the server had been killed while it exchanged the folders
  // No folder has the plain name now. The start must take the one set aside for this version
  // rather than create an empty one.
  start();
  EXPECT_TRUE(std::filesystem::exists(options.folder + "/mark"));
  std::filesystem::remove_all(other);
}

// Gives each test a path where nothing exists yet, and cleans up even if the test fails. The
// process number keeps test processes that run at the same time apart.
struct StoredFolder : testing::Test {
  StoredFolder() { std::filesystem::remove_all(folder); }
  ~StoredFolder() override { std::filesystem::remove_all(folder); }
  // Reads the file itself and not the journal's latest content, so it shows only what has been
  // moved out of the log.
  Guests stored(const char* file) const {
    Guests guests;
    fromBytes(engine::files::read(folder + '/' + file), guests);
    return guests;
  }
  const std::string folder = testing::TempDir() + "journal" + std::to_string(getpid());
};

TEST_F(StoredFolder, KeepsAllBooksEvenUnreadableOnes) {
  {
    Journal journal(folder);
    Books books(journal);
    books.open<Guests>().names.add("Ann");
    books.save();
  }
  {
    Journal journal(folder);
    EXPECT_EQ(Books(journal).open<Guests>().names, List<Text>{"Ann"});
  }
  std::ofstream(folder + "/guests.book") << "half of";
  {
    Journal journal(folder);
    Books damaged(journal);
    EXPECT_THROW(damaged.open<Guests>(), Error);
    // The failed open() must not leave an empty book behind that would now replace the damaged
    // file.
    damaged.save();
  }
  EXPECT_EQ(std::filesystem::file_size(folder + "/guests.book"), 7u);
}

TEST_F(StoredFolder, IsOnlyOpenedIfTheDiskHasSpace) {
  auto aside = folder + '.' + std::to_string(Journal::version);  // while another version used the folder
  std::filesystem::create_directory(aside);
  std::ofstream(aside + "/mark");
  std::filesystem::create_directory(folder);
  std::filesystem::create_symlink("/dev/full", folder + "/version.part");
  EXPECT_THROW(Journal{folder}, engine::files::DiskFullError);
  // Nothing is repaired between the two attempts. The failed one must have released its lock,
  // which happens because lock_ is destroyed when the constructor throws, and must not have lost
  // the folder that was set aside.
  Journal journal(folder);
  EXPECT_TRUE(std::filesystem::exists(folder + "/mark"));
}

TEST_F(StoredFolder, IsUsedByOneServerAtATime) {
  Journal journal(folder);
  // The lock keeps out other processes, so the second attempt needs one. The child gets 0 from
  // fork() and goes on below, while the parent waits for its result.
  if (auto other = fork()) {
    int status = 0;
    waitpid(other, &status, 0);
    EXPECT_EQ(WEXITSTATUS(status), 1);
    return;
  }
  try {
    FolderLock second(folder);
  } catch (const Error&) {
    // _exit() skips destructors and exit handlers, so the child doesn't remove the folder that the
    // parent still uses. Code 1 means that the lock was refused, 0 that the child got it.
    _exit(1);
  }
  _exit(0);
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

// Ann gives Ben her things. The server is killed while it writes.
TEST_F(StoredFolder, NeitherLosesNorDuplicatesThings) {
  Guests ann, ben;
  ann.names = {"hat", "coat"};
  // Size of the log after each save: [0] belongs to the failed one and isn't used, [1] is with
  // both things at Ann's, [2] with the hat given, [3] with the coat given too.
  std::vector<int64_t> sizes;
  auto log = folder + "/changes.log", copy = folder + ".copy";
  {
    Journal journal(folder);
    auto save = [&] {
      // Both books go into one write(), so that the log holds either the whole exchange or nothing
      // of it.
      journal.add("ann.book", ann);
      journal.add("ben.book", ben);
      bool isSaved = journal.write();
      sizes.push_back(engine::files::size(log));
      return isSaved;
    };
    std::filesystem::create_directory(log);
    EXPECT_FALSE(save()) << "nothing can be written yet";
    std::filesystem::remove(log);
    // The books haven't changed since the failed attempt, so this succeeds with the changes that
    // the journal has kept.
    EXPECT_TRUE(save());
    for (auto thing : {"hat", "coat"}) {
      ann.names.remove(thing);
      ben.names.add(thing);
      EXPECT_TRUE(save());
    }
    // Must happen before the journal ends, since it then moves the changes to the files.
    std::filesystem::copy(log, copy);
  }
  EXPECT_EQ(stored("ben.book").names, (List<Text>{"hat", "coat"}));
  struct Case {
    int64_t size, zeros, damaged;  // bytes that are left of the log; zeros after them; offset of a wrong byte, or 0
    int given;
  };
  // A write counts only if it is complete. Without its last byte, the gift of the hat is dropped
  // for both books, so 0 things are given; with it, 1. Zeros after the first write are ignored. In
  // the last case the write of the hat is damaged, but the one after it is intact and has the full
  // content of both books, so 2 are given.
  for (auto [size, zeros, damaged, given] : {Case{sizes[1], 64, 0, 0},
                                             {sizes[2] - 1, 0, 0, 0},
                                             {sizes[2], 0, 0, 1},
                                             {sizes[3] - 1, 0, 0, 1},
                                             {sizes[3], 0, sizes[2] - 1, 2}}) {
    // This copy() throws if the log exists, so each journal must have removed it at its end. The
    // books still have the content of the round before, which the log must replace.
    std::filesystem::copy(copy, log);
    // Cuts the log, then extends it again, which fills the new part with zero bytes.
    std::filesystem::resize_file(log, size);
    std::filesystem::resize_file(log, size + zeros);
    if (damaged) engine::files::writeAt(log, damaged, bytesOf("?"));
    // The next start of the server creates it.
    Journal next(folder);
    EXPECT_EQ(stored("ben.book").names.size(), given) << size;
    EXPECT_EQ(stored("ann.book").names.size(), 2 - given) << size;
  }
  std::filesystem::remove(copy);
}

// The payment can only be written later than the request.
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
  auto log = options.folder + "/changes.log", aside = log + ".aside";
  std::filesystem::rename(log, aside);
  std::filesystem::create_symlink("/dev/full", log);
  EXPECT_ANY_THROW(ann->ask(proposal)) << "a change that can't be saved must not be confirmed";
  std::filesystem::rename(aside, log);  // in one step, since the server may try again at any time
  // The refused request isn't undone. Its changes wait in the journal and are written when the log
  // is back, at the latest when the server stops.
  restart();
  ann = guest(5);
  // One ring is paid and the families are stored. Either without the other would mean that the
  // request was split.
  EXPECT_EQ(rings(*play(*ann, annId)), before - 1);
  EXPECT_TRUE(std::filesystem::exists(options.folder + "/families.book"));
}

}  // namespace host
