#include "host/Host.h"

#include <fstream>
#include <future>

#include "host/Characters.h"
#include "host/fields/Dungeon.h"
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/HostChecks.h"
#include "host/Journal.h"
#include "host/people/Mails.h"
#include "host/Sales.h"
#include "host/World.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/BattleSnapshot.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/EventShop.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/messages/items/CraftMessages.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/stores/EventShopMessages.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/people/Family.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

struct Guests : Record {
  static constexpr const char* file = "guests";
  List<Text> names = empty;
  FIELDS(names)
};

RECORDS(Guests)

namespace {

// A server on free ports with the small world. Its accounts have a temporary folder.
class LocalServer : public testing::Test {
 protected:
  static void SetUpTestSuite() { loadWorld("build/world", "data/shields.json"); }
  static void TearDownTestSuite() { Data::use(nullptr); }

  LocalServer() {
    Bots::thinkingTime = 0.01;
    start();
  }
  ~LocalServer() override {
    stop();
    TimeUtil::GetTickProvider()->ClearTestTick();  // some tests advance the clock by days
    std::filesystem::remove_all(options.folder);
  }
  void start() {
    host = std::make_unique<Host>(options);
    thread = std::thread([this] { host->loop.run(); });
  }
  void stop() {
    host->loop.stop();
    thread.join();
    host.reset();
  }
  std::string loginAddress() const { return "127.0.0.1:" + std::to_string(host->loginPort); }

  // Returns a client that has signed in and can select a character.
  std::unique_ptr<PlainClient> guest(uint64_t userNid) {
    PlainClient login(loginAddress());
    Auth auth;
    auth.userNid = userNid;
    auth.packetver = SerializerHelper::version;
    auto admitted = login.ask(auth);
    EXPECT_EQ(admitted->result, "");
    auto address = login.ask(SelectGameServer())->gameServerAddr;
    auto client = std::make_unique<PlainClient>(address.str());
    AuthToGameServer come;
    come.userNid = userNid;
    come.otp = admitted->otp;
    client->authKey = client->ask(come)->authKey.reveal();
    EXPECT_NE(client->authKey, 0);
    return client;
  }
  static Ref<SimpleTeamInfo> create(PlainClient& client, const char* name) {
    CreateTeam wish;
    wish.teamname = name;
    wish.raceType = RaceType("Crusader");
    auto made = client.ask(wish);
    EXPECT_EQ(made->error, CreateTeam::Error::None);
    return made->teamlist.last();
  }
  // Selects the character and returns its records, which arrive in pieces.
  static Ref<TeamInfo> play(PlainClient& client, uint64_t teamId) {
    SelectTeam choice;
    choice.teamId = teamId;
    client.ask(choice);
    std::vector<uint8_t> state;
    for (auto& message : client.others)
      if (message->typeCode() == SelectTeam::ResultTeamInfo::Code) {
        auto& piece = message.as<SelectTeam::ResultTeamInfo>()->buf;
        state.insert(state.end(), piece.begin(), piece.end());
      }
    auto team = make<TeamInfo>();
    fromBytes(state, *team);
    return team;
  }

  static List<Ref<MailSchema>> latestMails(PlainClient& client) {
    Mail_GetList page;
    page.startTime = std::numeric_limits<uint32_t>::max();
    return client.ask(page)->mails;
  }

  // Moves the player to any field, without conditions or costs.
  void lead(PlainClient& client, uint64_t teamId, const Text& field) {
    host->loop.post([=, this] { host->findTeam(teamId)->enterField(field); });
    while (client.next<BattleStateNotifyToClient::Result>()->fieldId != field) {
    }
    client.ask(EnterBattleState());
  }

  HostOptions options{
      .loginPort = 0, .gamePort = 0, .folder = testing::TempDir() + "accounts" + std::to_string(getpid())};
  std::unique_ptr<Host> host;
  std::thread thread;
};

TEST_F(LocalServer, SignsInAndEntersAField) {
  auto client = guest(5);
  EXPECT_EQ(client->ask(GetTeamList())->teamlist.size(), 0);
  auto ann = create(*client, "Ann");
  auto team = play(*client, ann->teamId);
  EXPECT_EQ(team->Name(), "Ann");
  auto field = client->next<BattleStateNotifyToClient::Result>()->fieldId;
  EXPECT_EQ(field, team->team->savedFieldId);

  auto entered = client->ask(EnterBattleState());
  auto param = client->open(entered->buf, TypeSet::BattleParams).as<FieldBattleParam>();
  EXPECT_EQ(param->fieldId, field);
  EXPECT_EQ(entered->snapshot->timeScale, 1);
  EXPECT_FALSE(entered->snapshot->entities.isEmpty());
}

TEST_F(LocalServer, KeepsCharactersAcrossRestarts) {
  auto ann = create(*guest(5), "Ann");
  stop();
  start();
  auto client = guest(5);
  auto list = client->ask(GetTeamList())->teamlist;
  ASSERT_EQ(list.size(), 1);
  EXPECT_EQ(list[0]->teamId, ann->teamId);

  CreateTeam again;
  again.raceType = RaceType("Crusader");
  for (auto [name, error] : {std::pair("Ann", CreateTeam::Error::TeamNameExist),
                             {"", CreateTeam::Error::InvalidName},
                             {"two words", CreateTeam::Error::InvalidName},
                             {"Ann\u200b", CreateTeam::Error::InvalidName},
                             {"\u3164", CreateTeam::Error::InvalidName},
                             {"<size=99>I", CreateTeam::Error::InvalidName}}) {
    again.teamname = name;
    EXPECT_EQ(client->ask(again)->error, error) << name;
  }
  DeleteTeam farewell;
  farewell.teamId = ann->teamId;
  EXPECT_EQ(client->ask(farewell)->teamlist.size(), 0);
}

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

  std::filesystem::remove_all(killed.folder);
  std::filesystem::copy(options.folder, killed.folder);
  std::ofstream(killed.folder + "/5.account.part") << "half of";
  Journal files(killed.folder);
  Accounts left(files);
  auto ann = left.open(5)->find(annId);
  ASSERT_TRUE(ann);
  EXPECT_TRUE(ann->shortcuts.any([](auto& one) { return one->slot() == 0 && one->value == 17; }));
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
  stop();
  start();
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

TEST_F(LocalServer, ShowsPlayersToEachOther) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  ann->ask(EnterBattleState());
  play(*ben, benId);
  int others = ben->ask(EnterBattleState())->snapshot->entities.size();
  EXPECT_GE(others, 2);
  EXPECT_EQ(ann->next<AddEntities>()->monSnapshots.size(), 1);
  ben.reset();
  EXPECT_EQ(ann->next<RemoveEntities>()->uids, List<uint64_t>{benId});
}

TEST_F(LocalServer, SkillsNeedNoTarget) {
  auto client = guest(5);
  SelectSkill blow;
  blow.monsterUid = create(*client, "Ann")->teamId;
  play(*client, blow.monsterUid);
  client->ask(EnterBattleState());
  std::promise<Vector3> place;
  host->loop.post([&] { place.set_value(host->fieldOf(blow.monsterUid)->hero(blow.monsterUid)->getPos()); });
  blow.target = SkillTargetInfo(place.get_future().get() + Vector3::forward);
  EXPECT_TRUE(client->ask(blow)->success);
}

// Otherwise the client would keep the wrong position, and all its later actions would fail.
TEST_F(LocalServer, CorrectsAWrongPositionOfTheClient) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  client->ask(EnterBattleState());
  std::promise<std::pair<Vector3, uint64_t>> here;
  host->loop.post([&] {
    auto& field = *host->fieldOf(id);
    auto npc = field.data().findNpc("innkeeper");
    field.hero(id)->setPos(npc->pos + Vector3(0, 0, 20));
    here.set_value({field.hero(id)->getPos(), npc->uid()});
  });
  auto [place, npcUid] = here.get_future().get();
  auto correctedPosition = [&] {
    auto news = client->next<NetMsg_CmdReq::Notify>();
    auto stop = CmdSerializer::deserialize(int(CmdTypes(news->type)), news->buf).as<ResetPosCmd>();
    return stop ? stop->pos : Vector3();
  };

  SelectSkill blow;
  blow.monsterUid = id;
  blow.target = SkillTargetInfo(place + Vector3::forward * 50);
  client->send(blow);
  EXPECT_EQ(correctedPosition(), place);
  EXPECT_FALSE(client->next<SelectSkill::Result>()->success);

  MoveState walk;
  walk.monsterUid = id;
  walk.pos = Vec3(place + Vector3::forward * 50);
  client->send(walk);
  EXPECT_EQ(correctedPosition(), place);

  OperateCmd work;
  work.monsterUid = id;
  work.targetId = npcUid;
  NetMsg_CmdReq request;
  request.type = work.type();
  request.buf = CmdSerializer::serialize(work);
  client->send(request);
  EXPECT_EQ(correctedPosition(), place);
}

// They keep their ids across restarts, and revive after their death.
TEST_F(LocalServer, RunsServerControlledCharacters) {
  auto& mira = *host->bots.find("Mira");
  auto id = mira.id();
  auto client = guest(5);
  CreateTeam thief;
  thief.teamname = "Mira";
  thief.raceType = RaceType("Crusader");
  EXPECT_EQ(client->ask(thief)->error, CreateTeam::Error::TeamNameExist);
  play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());

  host->loop.post([&] {
    auto& field = host->field("camp");
    auto& unit = *field.hero(id);
    unit.setCurHp(0);
    field.onDied(unit, nullptr);
  });
  EXPECT_EQ(client->next<MonsterDieNotify>()->deadMonsterUid, id);
  EXPECT_EQ(client->next<Revive::EndNotify>()->monsterUid, id);
  stop();
  start();
  EXPECT_EQ(host->bots.find("Mira")->id(), id);
}

TEST_F(LocalServer, PartyMembersPlayTogether) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId, miraId = host->bots.find("Mira")->id();
  for (auto [client, id] : {std::pair(ann.get(), annId), {ben.get(), benId}}) {
    play(*client, id);
    client->ask(EnterBattleState());
  }
  // Waits until the party has these members. Invited characters have no state.
  auto reads = [](PlainClient& client, std::vector<uint64_t> members) {
    while (true) {
      auto news = client.next<PartyStateNotify>();
      std::vector<uint64_t> joined;
      for (auto& one : news->members)
        if (one->state) joined.push_back(one->teamId);
      if (joined == members) return true;
    }
  };
  auto send = [](PlainClient& client, auto request) { client.send(request); };
  send(*ann, PartyCreate());
  EXPECT_TRUE(reads(*ann, {annId}));
  PartyInvite call;
  for (auto id : {benId, miraId}) {
    call.targetId = id;
    send(*ann, call);
  }
  PartyJoin answer;
  answer.partyId = ben->next<PartyInvite::Notify>()->partyId;
  EXPECT_FALSE(ben->ask(answer)->expired);
  EXPECT_TRUE(reads(*ann, {annId, benId, miraId}));
  auto state = ann->next<PartyMemberStateNotify>();
  EXPECT_GT(state->state->getHp(), 0);
  EXPECT_EQ(state->state->fieldId, "camp");

  NormalDungeon_StartBattle cave;
  cave.dungeonId = "hollow";
  for (auto* client : {ann.get(), ben.get()}) {
    client->ask(cave);
    client->ask(EnterBattleState());
  }
  auto areInSameField = [&] {
    std::promise<bool> answer;
    host->loop.post([&] { answer.set_value(host->fieldOf(annId) == host->fieldOf(benId)); });
    return answer.get_future().get();
  };
  EXPECT_TRUE(areInSameField());
  while (ann->next<PartyStateNotify>()->partyType != PartyType::Dungeon) continue;
  host->loop.post([&] { host->fieldOf(annId)->dungeon()->giveUp(); });
  ben->next<NormalDungeon_Result::Result>();
  ann->ask(cave);
  send(*ann, EnterBattleState());
  EXPECT_EQ(ann->next<PartyMemberLeaveNotify>()->partyType, PartyType::Dungeon)
      << "the temporary party of the dungeon must end";
  EXPECT_FALSE(areInSameField()) << "Ben is still in the finished battle";

  PartySetMaster crown;
  crown.teamId = benId;
  send(*ann, crown);
  EXPECT_TRUE(reads(*ben, {benId, annId, miraId}));
  send(*ben, PartyLeave());
  EXPECT_EQ(ann->next<PartyMemberLeaveNotify>()->teamId, benId);
  EXPECT_TRUE(reads(*ann, {annId, miraId}));
  EXPECT_TRUE(ben->ask(answer)->expired);
}

TEST_F(LocalServer, NotifiesFriendsOfLocationAndPresence) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  FriendListAddRequest wish;
  wish.friendId = benId;
  ann->send(wish);
  EXPECT_EQ(ben->next<FriendListAddNotify>()->friendInfo->id, annId);
  wish.friendId = annId;
  ben->send(wish);
  EXPECT_EQ(ann->next<SocialMemberEnterNotify>()->member->teamId, benId);
  ann->ask(EnterBattleState());
  ben->ask(EnterBattleState());
  auto place = ann->next<SocialMemberBattleStateNotify>()->member;
  EXPECT_EQ(place->teamId, benId);
  EXPECT_EQ(place->fieldId, "camp");
  EXPECT_TRUE(ann->ask(SocialMembers())->data->members.any([&](auto& one) { return one->teamId == benId; }));
  ben = nullptr;
  EXPECT_EQ(ann->next<SocialMemberLeaveNotify>()->teamId, benId);
}

// Mails of the same second are never split between pages, and rewards that don't fit into the bag stay in the mailbox.
TEST_F(LocalServer, ListsMailsAndGivesTheirRewards) {
  stop();
  options.fullBags = true;
  start();
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto status = client->ask(Mail_GetStatus());
  Mail_GetList page;
  page.startTime = status->lastTime + 1;
  int mails = 0;
  uint64_t armoury = 0, gold = 0;
  while (true) {
    auto list = client->ask(page)->mails;
    if (list.isEmpty()) break;
    mails += list.size();
    page.startTime = list.last()->createSec;
    for (auto& mail : list) (mail->title == "An armoury" ? armoury : gold) = mail->Id;
  }
  EXPECT_EQ(mails, status->totalCount);
  Mail_ReceiveReward wish;
  wish.mailUids = {armoury, gold, 99};
  auto taken = client->ask(wish);
  using enum ApplyRewardResult;
  for (auto [place, result] : {std::pair(0, InventoryFull), {1, Success}, {2, NotExist}})
    EXPECT_EQ(taken->results[place]->result, result);
  EXPECT_EQ(client->ask(Mail_GetStatus())->totalCount, mails - 1);
  EXPECT_EQ(client->ask(Mail_SendGuild())->error, Mail_SendGuild::Error::NoGuild);
}

TEST_F(LocalServer, MailsAPetThatExceedsTheLimit) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  int greetings = client->ask(Mail_GetStatus())->totalCount;
  int maxPets = Data::table<GameParameters>()->MaxPetCount;
  host->loop.post([=, this] {
    auto& ann = *host->accounts.character(id);
    auto reward = make<RewardInfo>();
    for (int i = 0; i < maxPets; ++i) reward->Merge(Reward::createPet("wolfcub", false));
    takeReward(ann, reward);
    reward = Reward::createPet("littlewisp", false);
    reward->materials = {make<MaterialSchema>(id, ItemType::Pet_Rename, 3)};
    takeReward(ann, reward, QuestRewardMailSender{2});
    EXPECT_EQ(ann.petList.size(), maxPets);
    EXPECT_EQ(ann.inventory->countMaterial(ItemType::Pet_Rename), 3) << "the items must not be mailed with the pets";
  });
  client->next<Mail_NewMail::Result>();
  EXPECT_EQ(client->ask(Mail_GetStatus())->totalCount, greetings + 1);
  EXPECT_TRUE(latestMails(*client).any([](auto& mail) { return mail->questId == 2; })) << "a mail must name the quest";
  EXPECT_EQ(client->ask(Mail_ReceiveReward())->results[0]->result, ApplyRewardResult::PetFull);
  host->loop.post([=, this] { host->accounts.character(id)->petList.removeAt(0); });
  EXPECT_EQ(client->ask(Mail_ReceiveReward())->reward->pets[0]->type, "littlewisp");
}

TEST_F(LocalServer, InitialClothesExpire) {
  auto client = guest(5);
  CreateTeam wish;
  wish.teamname = "Ann";
  wish.raceType = RaceType("Crusader");
  wish.initialCostumes = {Data::table<MonsterInitialCostumeTable>()->getItems(wish.raceType)[0]};
  auto id = client->ask(wish)->teamlist.last()->teamId;
  auto clothes = [&] {
    return play(*client, id)->inventory->equips.count([](auto& item) { return item->initialCostume(); });
  };
  EXPECT_EQ(clothes(), 1);
  host->loop.post([] { TimeUtil::GetTickProvider()->AddTestTick(31 * ticksPerDay); });
  host->loop.post([&] { removeExpiredItems(*host, *host->findTeam(id)->team); });  // called every minute
  EXPECT_NE(client->next<PeriodExpireInfoNotify>()->expiredId, 0u);
  client->ask(GoToSelectChr());
  client->others.clear();
  EXPECT_EQ(clothes(), 0);
  auto title = format("I/{0}", int(wish.initialCostumes[0]));
  EXPECT_TRUE(latestMails(*client).any([&](auto& mail) { return mail->title == title; }));
}

TEST_F(LocalServer, KeepsLettersWhenAllRewardsAreReceived) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  int greetings = client->ask(Mail_GetStatus())->totalCount;
  Mail_SendMsg letter;
  letter.receiverName = "Ann";
  letter.msg = std::string(1000, 'x');
  client->ask(letter);
  letter.msg += "x";
  EXPECT_THROW(client->ask(letter), Error);
  client->ask(Mail_ReceiveReward());  // of all mails
  EXPECT_EQ(client->ask(Mail_GetStatus())->totalCount, greetings + 1);

  letter.msg = "";
  for (int i = 0; i < 1000; ++i) letter.msg += "文";
  constexpr int maxPets = 30;  // more than one reply can hold
  for (int i = 0; i < maxPets; ++i) client->ask(letter);
  EXPECT_GT(latestMails(*client).size(), 0);
}

TEST_F(LocalServer, CountsGoalsAndRewardsThemOnce) {
  constexpr int monsters = 1, daily = 1001;
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  auto team = play(*client, id);
  auto ann = [&] { return host->accounts.character(id); };
  host->loop.post([&] {
    for (int i = 0; i < 110; ++i) Goals::count(*ann(), AchievementTaskType::KillMonsterAny);
  });
  EXPECT_EQ(client->next<AchievementAddProgressNotify>()->progress[monsters], 110);
  auto refuses = [&](auto request) {
    try {
      client->ask(request);
      return false;
    } catch (const Error&) {
      return true;
    }
  };
  ReceiveAchievementReward one;
  one.achievementId = daily;
  EXPECT_EQ(client->ask(one)->newstep, 1);
  EXPECT_TRUE(refuses(one));
  auto all = client->ask(ReceiveAchievementRewardAll());
  ASSERT_EQ(all->newsteps.size(), 1);
  EXPECT_EQ(all->newsteps[0]->step, 2);
  EXPECT_EQ(all->rewards.size(), 2);
  EXPECT_TRUE(client->ask(ReceiveAchievementRewardAll())->newsteps.isEmpty());

  // This entry of the field guide can be submitted once all its wolves are killed, and only in its week.
  FieldGuide_SubmitCompleted report;
  report.id = team->fieldGuideInfo->CheckWeek(TimeUtil::getGameDay()) == 1 ? 16 : 89;
  EXPECT_TRUE(refuses(report));
  host->loop.post([&] { Goals::countTarget(*ann(), FieldGuideType::Hunt, "MossWolf", 20); });
  client->next<FieldGuide_UpdateCompletingCount>();
  EXPECT_TRUE(client->ask(report)->reward);
  EXPECT_TRUE(refuses(report));

  auto phase = TimeUtil::getGameWeek();
  auto clock = TimeUtil::GetTickProvider();
  host->loop.post([&] { clock->AddTestTick(7 * ticksPerDay); });
  EXPECT_EQ(client->next<AchievementResetDailyMission>()->day, TimeUtil::getGameDay());
  EXPECT_EQ(client->next<FieldguideStateNotify>()->phase, phase + 1);
  EXPECT_TRUE(refuses(one)) << "progress must be reset in the new week";
  EXPECT_TRUE(refuses(report));
}

TEST_F(LocalServer, EnhancingItemsCountsForGoals) {
  constexpr int times = 13, highest = 14, daily = 1004;
  options.fullBags = true;
  stop();
  start();
  auto client = guest(5);
  auto team = play(*client, create(*client, "Ann")->teamId);
  StrengthenItem request;
  request.stone = ItemType::StrengthenStone_Weapon_01;
  request.itemId = (*team->inventory->items.find([](auto& item) {
                     return item->strengthen.value == 0 && item->data()->isWeapon();
                   }))->Id;
  EXPECT_EQ(client->ask(request)->result, StrengthenItem::EResult::Success) << "the first level is certain";
  auto counted = client->next<AchievementAddProgressNotify>()->progress;
  EXPECT_EQ(std::pair(counted[times], counted[daily]), std::pair(1, 1));
  EXPECT_EQ(client->next<AchievementSetProgressNotify>()->progress[highest], 1);
}

TEST_F(LocalServer, AnnouncesRareItemsToAllPlayers) {
  options.fullBags = true;
  stop();
  start();
  auto ann = guest(5), ben = guest(6);
  auto team = play(*ann, create(*ann, "Ann")->teamId);
  play(*ben, create(*ben, "Ben")->teamId);
  GachaSystemMsgNotify wish;
  wish.itemUid = team->inventory->items[0]->Id;
  ann->send(wish);
  EXPECT_EQ(ben->next<SystemMsgNotify>()->msg.as<GetItem>()->avt->teamName, "Ann");
}

TEST_F(LocalServer, CountsDaysOfPlayersOnlineAtMidnightUntilTheEventEnds) {
  stop();
  options.news = true;
  start();
  auto clock = TimeUtil::GetTickProvider();
  auto pass = [&](int days) { host->loop.post([=] { clock->AddTestTick(days * ticksPerDay); }); };
  constexpr int duration = 28;
  pass(duration - TimeUtil::getGameDay() % duration);  // to the first day of the events
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  uint32_t end = 0;
  for (auto [days, seen] : {std::pair(1, 2), {1, 3}, {7, 4}, {duration, 1}}) {
    pass(days);
    auto event = client->next<EventData_NewData>()->eventDataInfos.first();
    auto record = client->ask(GetEventDataList())->eventUserInfo->eventList.first();
    EXPECT_EQ(record->day, seen);
    EXPECT_EQ(std::exchange(end, event->endTime) == event->endTime, seen > 2) << seen;
  }
}

TEST_F(LocalServer, RewardsTheLastSeasonOnce) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  auto refuses = [&](auto request) {
    try {
      client->ask(request);
      return false;
    } catch (const Error&) {
      return true;
    }
  };
  EXPECT_TRUE(refuses(ArenaInfo_ClaimReward()));
  EXPECT_TRUE(refuses(ShowDownSingle_ClaimReward()));

  auto clock = TimeUtil::GetTickProvider();
  int day = TimeUtil::getGameDay() % 7, toLastDay = 6 - day;
  host->loop.post([&] {
    auto& ann = *host->findTeam(id)->team;
    auto ben = newCharacter(Account(), "Ben", RaceType("Saint"), {});
    host->rankings.addDuel(ann, *ben);
    ann.showDownSingle->AddRating(Timetable::showdowns().number, 1200);
    clock->AddTestTick(toLastDay * ticksPerDay);
  });
  EXPECT_EQ(client->ask(ShowDownSingle_GetInfo())->phase, ShowDownSingleSeasonPhase::OffSeason);
  EXPECT_TRUE(refuses(ArenaInfo_ClaimReward())) << "the current week can't be claimed yet";
  EXPECT_FALSE(client->ask(ShowDownSingle_ClaimReward())->reward->materials.isEmpty());
  EXPECT_TRUE(refuses(ShowDownSingle_ClaimReward()));

  host->loop.post([&] { clock->AddTestTick(ticksPerDay); });
  auto info = client->ask(Arena_GetInfo());
  EXPECT_GT(info->lastRank->ranking, 0);
  EXPECT_EQ(info->myRanking, 0) << "must be unranked before the first duel of the week";
  EXPECT_TRUE(client->ask(ArenaInfo_ClaimReward())->reward);
  EXPECT_TRUE(refuses(ArenaInfo_ClaimReward()));
}

TEST_F(LocalServer, StayingInAMineUsesUpItsTime) {
  constexpr auto mine = ContentType::Battle_ResourceDungeon;
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  auto clock = TimeUtil::GetTickProvider();
  auto stay = [&](int seconds) {
    lead(*client, id, "oremine");
    host->loop.post([=] { clock->AddTestTick(seconds * ticksPerSecond); });
  };
  int maxPets = TicketSchema::getDefault(mine);
  stay(maxPets / 2);
  WarpToField home;
  client->send(home);
  int left = client->next<TicketUsedNotify>()->ticket->getRemain(TimeUtil::getGameDay());
  EXPECT_NEAR(left, maxPets / 2, 5);
  stay(left);
  client->next<ResourceDungeon_Alarm_KickOut>();
  EXPECT_EQ(client->next<BattleStateNotifyToClient::Result>()->fieldId, "camp");

  // Midnight comes while the player is there.
  host->loop.post([=] {
    auto nextDay = TimeUtil::CalcEndOfDayInUSec(TimeUtil::getGameDay() + 1);
    clock->AddTestTick((int64_t(TimeUtil::GetRemainUSec(nextDay)) - 5) * ticksPerSecond);
  });
  stay(10);
  client->next<ResourceDungeon_AcquisitionDailyReset>();
}

TEST_F(LocalServer, EventShopHasTheSameOffersAfterTheCampWasEmpty) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  auto enter = [&] {
    std::promise<Text> opened;
    host->loop.post([&] {
      openEventShop(*host);
      auto& world = host->fieldOf(id)->simulation().world();
      for (int i = 0; i < world.getEntityCount(); ++i)
        if (auto shop = world.getEntity(i).as<EventShop>()) return opened.set_value(shop->ID());
    });
    EventShop_Enter visit;
    visit.shopID = opened.get_future().get();
    return client->ask(visit);
  };
  EventShop_RefreshItemList other;
  other.shopID = enter()->shopID;
  client->ask(other);
  lead(*client, id, "forest");
  std::promise<void> isGone;
  host->loop.skip(0.1f, [&] { isGone.set_value(); });
  isGone.get_future().wait();
  lead(*client, id, "camp");
  auto shop = enter();
  EXPECT_NE(shop->shopID, other.shopID);
  EXPECT_EQ(shop->refreshCount, 1);
}

TEST_F(LocalServer, LeavingAShowdownEarlyGivesNoReward) {
  auto client = guest(5);
  auto ann = play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  lead(*client, ann->Id(), "showdownsingle");
  client->ask(WarpToField());
  client->others.clear();
  EXPECT_EQ(play(*client, ann->Id())->getPoint(RewardType::Gold), ann->getPoint(RewardType::Gold));
}

TEST_F(LocalServer, ChangingTheFieldLeavesAllQueues) {
  auto ann = guest(5), ben = guest(6);
  for (auto& [client, name] : {std::pair(ann.get(), "Ann"), {ben.get(), "Ben"}}) {
    play(*client, create(*client, name)->teamId);
    client->ask(EnterBattleState());
  }
  DungeonQueue_Enqueue showdown;
  DungeonRoomGetList list;
  showdown.dungeonId = list.dungeonId = "showdownsingle";
  ann->ask(ArenaQueue_Enqueue());
  ann->ask(showdown);
  EXPECT_EQ(ben->ask(list)->rooms.size(), 1);
  ann->ask(WarpToField());
  ann->ask(EnterBattleState());
  EXPECT_EQ(ben->ask(list)->rooms.size(), 0);
  ben->others.clear();
  ben->ask(ArenaQueue_Enqueue());
  ben->ask(ArenaInfo_History());
  for (auto& news : ben->others) EXPECT_NE(news->typeCode(), BattleStateNotifyToClient::Result::Code);
}

TEST_F(LocalServer, DungeonLimitsTheSizeOfARoom) {
  auto places = [&](const char* dungeon) {
    Rooms rooms(*host);
    auto room = rooms.create(1, dungeon, 0)->roomId;
    uint64_t inside = 1;
    while (rooms.join(inside + 1, room)->result == DungeonQueue_Enqueue::ResultCode::Success) ++inside;
    return inside;
  };
  EXPECT_EQ(places("lair_monday"), 4);
  EXPECT_EQ(places("chaoscave"), 5);
}

TEST_F(LocalServer, TurningOnAutoStartStartsAFullRoom) {
  std::vector<decltype(guest(0))> clients;
  for (int i = 0; i < 5; ++i) {
    auto& client = *clients.emplace_back(guest(5 + i));
    play(client, create(client, format("Ann{0}", i).c_str())->teamId);
    client.ask(EnterBattleState());
    DungeonQueue_Enqueue entry;
    entry.dungeonId = "showdownsingle";
    client.ask(entry);
  }
  DungeonRoomChangeOption wish;
  wish.isAutoStart = true;
  clients[0]->send(wish);
  EXPECT_TRUE(clients[4]->next<DungeonRoomStart::FindingMatchNotify>());
}

TEST_F(LocalServer, InvitesNobodyBelowTheRequiredLevel) {
  auto ann = guest(5), ben = guest(6);
  auto annId = play(*ann, create(*ann, "Ann")->teamId)->Id(), benId = play(*ben, create(*ben, "Ben")->teamId)->Id();
  for (auto* client : {ann.get(), ben.get()}) client->ask(EnterBattleState());
  host->loop.post([&] { host->findTeam(annId)->team->team->level = 15; });
  DungeonRoomCreate room;
  room.dungeonId = "lair_monday";
  DungeonRoomInvite call;
  call.roomId = ann->ask(room)->roomId;
  call.invitee = benId;
  EXPECT_EQ(ann->ask(call)->result, DungeonRoomInvite::ResultCode::ContentLocked);
  host->loop.post([&] { host->findTeam(benId)->team->team->level = 15; });
  EXPECT_EQ(ann->ask(call)->result, DungeonRoomInvite::ResultCode::Success);
}

TEST_F(LocalServer, RankedCharactersHaveAProfile) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto first = client->ask(Rank_GetInfo())->topRanks[0];
  GetDetailTeamInfo request;
  request.id = first->teamId;
  EXPECT_EQ(client->ask(request)->teamInfo->monsterInfo->level, toInt(first->rankPoint));
}

TEST_F(LocalServer, ProfilesIncludeMasteries) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  host->loop.post([=, this] { host->accounts.character(id)->skillInfo->SetMasteryLevel(1, 3); });
  GetDetailTeamInfo who;
  who.id = id;
  EXPECT_TRUE(client->ask(who)->teamInfo->monsterInfo->masteryLevels.contains(3));
}

TEST_F(LocalServer, PagesTheGuildChatHistory) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  for (int i = 0; i < 30; ++i) {
    GuildChat line;
    line.msg = std::to_string(i);
    client->ask(line);
  }
  auto talk = [&](int index) {
    GuildChatHistory request;
    request.index = index;
    auto page = client->ask(request);
    return format("{0} from {1}, {2} more", page->chatmsgs.size(), page->chatmsgs.first()->msg, page->totalCount);
  };
  EXPECT_EQ(talk(0), "20 from 10, 10 more");
  EXPECT_EQ(talk(20), "30 from 0, 0 more");
}

TEST_F(LocalServer, AddsAndRemovesFriends) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  FriendListAddRequest wish;
  wish.friendId = benId;
  ann->send(wish);
  EXPECT_EQ(ben->next<FriendListAddNotify>()->friendInfo->type, FriendType::Requested);
  wish.friendId = annId;
  ben->send(wish);
  EXPECT_EQ(ben->next<FriendListAddNotify>()->friendInfo->type, FriendType::Friend);
  FriendListRemoveRequest end;
  end.friendId = benId;
  ann->send(end);
  EXPECT_EQ(ben->next<FriendListRemoveNotify>()->eventType, FriendEventType::Other);
}

TEST_F(LocalServer, PlayersDecideHowOthersMayContactThem) {
  auto ann = guest(5), ben = guest(6);
  play(*ann, create(*ann, "Ann")->teamId);
  auto benId = create(*ben, "Ben")->teamId;
  play(*ben, benId);
  ChangeOption option;
  option.options = make<OptionSchema>();
  for (auto allowed : {&OptionSchema::allowWhisper, &OptionSchema::allowFriend, &OptionSchema::allowInvite,
                       &OptionSchema::allowPropose})
    (*option.options).*allowed = false;
  ben->ask(option);

  auto refusalOf = [&](auto request) {
    ann->send(request);
    while (true)
      if (auto error = ann->read().as<ServerError>()) return error->msg;
  };
  ChatWhisper whisper;
  whisper.receiver = benId;
  EXPECT_EQ(refusalOf(whisper), "player.notallowed");
  FriendListAddRequest wish;
  wish.friendId = benId;
  EXPECT_EQ(refusalOf(wish), "player.notallowed");
  GetDetailTeamInfo look;
  look.id = benId;
  EXPECT_FALSE(ann->ask(look)->teamInfo->avataFamilyStatus->isProposeRequestPossible);
  PartyCreate party;
  ann->send(party);
  PartyInvite call;
  call.targetId = benId;
  ann->send(call);
  EXPECT_TRUE(ann->next<PartyInviteRejectUser::Notify>()->byOption);
}

TEST_F(LocalServer, KeepsFamiliesAcrossRestarts) {
  options.fullBags = true;
  stop();
  start();
  auto ann = guest(5);
  auto annId = create(*ann, "Ann")->teamId;
  play(*ann, annId);
  auto family = ann->next<FamilyInfoLoadNotify>();
  EXPECT_EQ(family->myMarriageFamily->members.size(), 0);
  ann->ask(EnterBattleState());
  auto buffs = [&] {
    std::promise<List<int>> answer;
    host->loop.post([&] { answer.set_value(host->fieldOf(annId)->hero(annId)->getInfo().families); });
    return answer.get_future().get();
  };

  FamilyProposeRequest proposal;
  proposal.ringType = int(parseEnum<ItemType>("Wedding_Ring02"));
  proposal.memberType = FamilyMemberType::FATHER;
  for (auto [name, answer] : {std::pair("Bram", FamilyProposeNotify::MessageType::Refuse),
                              {"Mira", FamilyProposeNotify::MessageType::Accept}}) {
    proposal.targetId = host->bots.find(name)->id();
    ann->ask(proposal);
    auto said = ann->next<FamilyProposeNotify>();
    EXPECT_EQ(said->messageType, answer);
    EXPECT_EQ(said->name, name);
  }
  EXPECT_EQ(buffs(), List({proposal.ringType, int(FamilyRelationType::SPOUSE)}));
  FamilyAdoptRequestToSpouse wish;
  wish.targetId = host->bots.find("Odo")->id();
  ann->ask(wish);
  EXPECT_EQ(ann->next<FamilyListAddNotify>()->member->memberId, wish.targetId);
  auto allBuffs = buffs();
  EXPECT_EQ(allBuffs.size(), 3) << "an online child gives another buff";
  EXPECT_THROW(ann->ask(wish), Error) << "a family member can't be adopted again";

  stop();
  start();
  ann = guest(5);
  play(*ann, annId);
  auto home = ann->next<FamilyInfoLoadNotify>()->myMarriageFamily;
  EXPECT_EQ(home->familyId, annId);
  EXPECT_EQ(home->weddingRingType, proposal.ringType);
  EXPECT_EQ(home->GetSpouse(annId)->memberId, proposal.targetId);
  EXPECT_EQ(home->GetMemberType(wish.targetId), FamilyMemberType::CHILD);
  ann->ask(EnterBattleState());
  EXPECT_EQ(buffs(), allBuffs);
}

TEST_F(LocalServer, DeletedCharacterLeavesPartyFamilyAndFriends) {
  options.fullBags = true;
  stop();
  start();
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  FamilyProposeRequest proposal;
  proposal.targetId = benId;
  proposal.ringType = int(parseEnum<ItemType>("Wedding_Ring02"));
  proposal.memberType = FamilyMemberType::FATHER;
  ann->ask(proposal);
  FamilyProposeAnswer yes;
  yes.proposerId = annId;
  yes.accepted = true;
  ben->ask(yes);
  FriendListAddRequest wish;
  wish.friendId = benId;
  ann->send(wish);
  PartyCreate party;
  ben->send(party);
  PartyInvite call;
  call.targetId = annId;
  ben->send(call);
  PartyJoin come;
  come.partyId = ann->next<PartyInvite::Notify>()->partyId;
  ann->ask(come);

  ben->ask(GoToSelectChr());
  DeleteTeam farewell;
  farewell.teamId = benId;
  ben->ask(farewell);
  EXPECT_EQ(ann->next<PartyMemberLeaveNotify>()->teamId, benId);
  EXPECT_TRUE(ann->next<FamilyDestroyedNotify>()->isDivorce);
  EXPECT_EQ(ann->next<FriendListRemoveNotify>()->friendId, benId);
}

TEST_F(LocalServer, DungeonAwaitsADisconnectedPlayer) {
  auto client = guest(5);
  auto annId = create(*client, "Ann")->teamId;
  auto gold = play(*client, annId)->getPoint(RewardType::Gold);
  auto home = client->next<BattleStateNotifyToClient::Result>()->fieldId;
  client->ask(EnterBattleState());
  NormalDungeon_StartBattle entrance;
  entrance.dungeonId = "hollow";
  client->ask(entrance);
  EXPECT_EQ(client->next<BattleStateNotifyToClient::Result>()->fieldId, "hollow");
  auto comeBack = [&] {
    client = guest(5);
    SelectTeam choice;
    choice.teamId = annId;
    choice.fishingPoint = 999'999;
    client->ask(choice);
    return client->next<BattleStateNotifyToClient::Result>()->fieldId;
  };
  for (int i = 0; i < 2; ++i)
    EXPECT_EQ(comeBack(), "hollow") << "the client must return to the dungeon that it hasn't loaded";
  client->ask(EnterBattleState());
  auto inDungeon = [&](std::function<void(Field&)> act) {
    std::promise<void> done;
    host->loop.post([&] {
      act(*host->fieldOf(annId));
      done.set_value();
    });
    done.get_future().wait();
  };
  inDungeon([&](auto& field) { field.hero(annId)->setCurHp(17); });
  EXPECT_EQ(comeBack(), "hollow");
  client->ask(EnterBattleState());
  inDungeon([&](auto& field) { EXPECT_EQ(field.hero(annId)->getCurHp(), 17); });
  EXPECT_EQ(comeBack(), "hollow");
  inDungeon([&](auto& field) {
    field.dungeon()->giveUp();
    field.dungeon()->advance();
  });
  client->ask(EnterBattleState());
  EXPECT_TRUE(client->next<NormalDungeon_Result::Result>())
      << "a battle that ended while loading must still send its result";
  EXPECT_EQ(comeBack(), home) << "a finished dungeon must not be entered again";
  EXPECT_EQ(play(*client, annId)->getPoint(RewardType::Gold), gold + 5 * 5000);
}

TEST_F(LocalServer, DungeonsCannotBeEnteredByWarping) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  WarpToField way;
  way.fieldId = "vault";
  EXPECT_THROW(client->ask(way), Error) << "warping would skip the checks of level and tickets";
  way.fieldId = "forest";
  client->ask(way);
}

TEST_F(LocalServer, AllowsOneClientPerAccountAndOnlyWithATicket) {
  auto client = guest(5);
  PlainClient other(host->gameAddress.str());
  AuthToGameServer come;
  come.userNid = 5;
  come.otp = 7;
  GetTeamList tooEarly;
  other.send(tooEarly);  // dropped, but the connection stays open
  EXPECT_EQ(other.ask(come)->errmsg, "login fail");
  client->ask(GetTeamList());
  auto second = guest(5);
  EXPECT_EQ(client->next<ServerError>()->msg, "DisconnectByDuplicated");
  EXPECT_THROW(client->read(), std::exception);
  second->ask(GetTeamList());
  // Playing requires a ticket, even with the account that Auth opens.
  Auth auth;
  auth.userNid = 5;
  auth.packetver = SerializerHelper::version;
  PlainClient third(host->gameAddress.str());
  EXPECT_EQ(third.ask(auth)->result, "");
  EXPECT_THROW(third.ask(GetTeamList()), std::exception);
}

TEST_F(LocalServer, IgnoresRequestsWithAWrongKey) {
  auto client = guest(5);
  int key = std::exchange(client->authKey, 1);
  CreateTeam wish;
  wish.teamname = "Thief";
  client->send(wish);
  client->authKey = key;
  EXPECT_EQ(client->ask(GetTeamList())->teamlist.size(), 0);
  Auth other;  // a client on the game port can't change its account
  other.userNid = 6;
  other.packetver = SerializerHelper::version;
  EXPECT_THROW(client->ask(other), std::exception);
}

TEST_F(LocalServer, SellsAllOfferedItemsOrNone) {
  stop();
  options.fullBags = true;
  start();
  auto client = guest(5);
  auto team = play(*client, create(*client, "Ann")->teamId);
  auto& bag = *team->inventory;
  auto idOf = [](auto& items, bool locked) {
    return items.getIf([=](auto& item) { return item->GetFlag(ItemFlag::Locked) == locked; })->Id;
  };
  auto good = idOf(bag.items, false);
  auto stack = bag.craftMaterials[0];
  auto part = [&](int num) { return make<MaterialSchema>(0, stack->type(), num); };
  auto sell = [&](List<uint64_t> items, List<Ref<MaterialSchema>> mats, const char* buyer = "inventory") {
    SellItems offer;
    offer.sellTo = buyer;
    offer.items = items;
    offer.mats = mats;
    int64_t gold = 0;
    auto reply = client->ask(offer);
    for (auto& gain : reply->points) gold += gain->point;
    return gold;
  };
  EXPECT_THROW(sell({good, idOf(bag.items, true)}, empty), Error);
  EXPECT_THROW(sell({good, idOf(bag.equips, false)}, empty), Error);
  EXPECT_THROW(sell({good, good}, empty), Error);
  EXPECT_THROW(sell({good}, {part(stack->num), part(1)}), Error);
  EXPECT_THROW(sell({good}, {part(-1)}), Error);
  EXPECT_EQ(sell({good}, {part(2), part(1)}),
            bag.findItem(good)->data()->sellPrice + int64_t(3) * stack->data()->sellPrice);
  EXPECT_EQ(sell({}, {part(stack->num - 3)}, ""), 0) << "discarding items must give no gold";
  EXPECT_THROW(sell({}, {part(1)}), Error);
}

TEST_F(LocalServer, ResellingGoodsMakesNoProfit) {
  for (auto [id, goods] : Data::table<StoreTable>()->GetAll()) {
    auto item = Data::GetItemData(goods->itemType);
    if (item && goods->priceInfo.paymentType == RewardType::Gold && item->sellPriceType == RewardType::Gold)
      EXPECT_LE(goods->count1 * item->sellPrice, goods->priceInfo.price) << id.str();
  }
}

TEST_F(LocalServer, OpensAllBoxesOrNone) {
  stop();
  options.fullBags = true;
  start();
  auto client = guest(5);
  auto team = play(*client, create(*client, "Ann")->teamId);
  auto& stacks = team->inventory->stackables;
  auto isBox = [&](auto& stack) {
    auto row = stack->data();
    return row && row->kindType == ItemKindType::Box && row->canAbleLevel(1) == ApplyResult::Success;
  };
  auto box = stacks.getIf(isBox);
  ASSERT_TRUE(box);
  auto open = [&](std::vector<int> counts) {
    OpenBox request;
    request.itemBoxList = empty;
    for (int count : counts) {
      auto& part = *request.itemBoxList.add(make<OpenBox::ItemBox>());
      part.boxId = int(box->type());
      part.count = count;
    }
    return client->ask(request)->openItemBoxList.size();
  };
  EXPECT_THROW(open({1, box->num}), Error);
  EXPECT_EQ(open({box->num}), 1) << "a refused request must not open any box";
}

TEST_F(LocalServer, SellsAndCombinesOnlySparePets) {
  stop();
  options.fullBags = true;
  start();
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  std::promise<void> done;
  host->loop.post([&] {
    auto& team = *host->sessions.front()->team;
    for (int i = 0; i < 12; ++i) team.addPet(make<PetSchema>(100 + i, team.Id(), i < 10 ? "wolfcub" : "littlewisp"));
    team.team->selectedPetId = 100;
    team.findPet(101)->SetFlag(PetVehicleFlag::Locked);
    team.findPet(102)->searchEndTime = 1;
    done.set_value();
  });
  done.get_future().wait();
  auto sell = [&](List<uint64_t> ids) {
    SellPet offer;
    offer.petIds = ids;
    return client->ask(offer)->points[0]->point;
  };
  for (auto& ids : {List<uint64_t>{103, 100}, {103, 101}, {103, 102}, {103, 103}, {103, 99}, {}})
    EXPECT_THROW(sell(ids), Error) << ids.size();
  EXPECT_EQ(sell({103, 104}), 200);

  auto combine = [&](List<uint64_t> ids) {
    CombinePet request;
    request.materialPets = ids;
    return client->ask(request)->reward->pets.size();
  };
  EXPECT_THROW(combine({105, 106, 107}), Error);
  EXPECT_THROW(combine({105, 106, 107, 110}), Error) << "pets of different grades can't be combined";
  EXPECT_THROW(combine({105, 106, 107, 102}), Error) << "a pet on a search can't be combined";
  EXPECT_EQ(combine({105, 106, 107, 108}), 1);

  auto feed = [&](const char* food, int count) {
    LevelUpPet request;
    request.petId = 109;
    request.itemUids = empty;
    request.materials = {make<MaterialSchema>(0, parseEnum<ItemType>(food), count)};
    return client->ask(request)->pet->exp.value;
  };
  EXPECT_THROW(feed("Pet_Biscuit", 51), Error);
  EXPECT_THROW(feed("Pet_Biscuit", -1), Error);
  EXPECT_THROW(feed("HPPotion_01", 1), Error);
  EXPECT_EQ(feed("Pet_Biscuit", 2), 40);
  EXPECT_EQ(feed("PetExp_1", 1), 60) << "must be a quarter of the experience of level 2";

  ChangePetName wish;
  wish.petId = 109;
  for (const auto& name : {std::string("<b>Rex"), std::string(13, 'x')}) {
    wish.nameToChange = name;
    EXPECT_THROW(client->ask(wish), Error) << "names must not contain markup or exceed the limit";
  }
  wish.nameToChange = "Rex the wolf";
  client->ask(wish);
}

TEST_F(LocalServer, CraftingRequiresSkillRecipeAndMaterials) {
  stop();
  options.fullBags = true;
  start();
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto craft = [&](const char* name, int count) {
    CraftItem request;
    request.itemType = parseEnum<ItemType>(name);
    request.count = count;
    return client->ask(request);
  };
  EXPECT_THROW(craft("Crusader_Weapon_02", 1), Error) << "must require the job level";
  EXPECT_THROW(craft("Traveller_Body_03", 1), Error) << "must require the recipe";
  for (int count : {0, -1, 17, INT_MAX}) EXPECT_THROW(craft("Copper_Bar", count), Error) << count;
  auto reply = craft("Copper_Bar", 16);
  EXPECT_EQ(reply->removed[0]->num, 48);
  EXPECT_EQ(reply->reward->materials[0]->num, 16);
  EXPECT_EQ(reply->points[0]->point, -80);
  EXPECT_EQ(reply->exp, 80);
  EXPECT_THROW(craft("Copper_Bar", 1), Error) << "the remaining material isn't enough";
}

TEST_F(LocalServer, KeepsGuildRanksAcrossRestarts) {
  using enum GuildSchema::MemberType;
  constexpr uint64_t lanterns = 2001, millers = 2002;  // the first accepts applicants, the second none
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  GuildCreate wish;
  wish.name = "Lanterns";
  EXPECT_THROW(ann->ask(wish), Error) << "the name of the guild is taken";
  wish.name = "Owls";
  auto founded = ann->ask(wish);
  EXPECT_EQ(founded->points[0]->point, -300);
  EXPECT_THROW(ann->ask(GuildLeave()), Error) << "the master can't leave the guild";

  auto join = [&](uint64_t guildId) {
    GuildRequestJoin request;
    request.guildId = guildId;
    return GuildSchema::MemberType(ben->ask(request)->guildJoinState->memberType);
  };
  EXPECT_THROW(join(millers), Error);
  EXPECT_EQ(join(lanterns), Waiting);
  EXPECT_EQ(ben->next<GuildChangeMemberClassType::Result>()->type, Member);
  ben->ask(GuildLeave());
  EXPECT_EQ(join(founded->guildJoinState->guildId), Member);

  auto rank = [](PlainClient& client, uint64_t memberId, GuildSchema::MemberType type, bool degrade = false) {
    GuildChangeMemberClassType request;
    request.memberId = memberId;
    request.type = type;
    request.degrade = degrade;
    return client.ask(request)->type;
  };
  EXPECT_THROW(rank(*ben, benId, Elder), Error);
  EXPECT_THROW(rank(*ben, benId, Master, true), Error) << "the guild already has a master";
  EXPECT_EQ(rank(*ann, benId, SubMaster), SubMaster);
  GuildBanMember ban;
  ban.memberId = annId;
  EXPECT_THROW(ben->ask(ban), Error);

  ann.reset();
  ben.reset();
  stop();
  start();
  ben = guest(6);
  SelectTeam choice;
  choice.teamId = benId;
  auto tie = ben->ask(choice)->guildJoinState;
  ASSERT_TRUE(tie);
  EXPECT_EQ(tie->memberType, SubMaster);
  EXPECT_EQ(tie->guildName, "Owls");
}

// Returns a message that the client has received while it waited for another, or waits for it.
template <class T>
Ref<T> received(PlainClient& client) {
  for (auto& message : client.others)
    if (auto found = message.as<T>()) return found;
  return client.next<T>();
}

TEST_F(LocalServer, MailsTheRefusalOfAGuildToOfflinePlayers) {
  auto ann = guest(5), ben = guest(6);
  auto benId = create(*ben, "Ben")->teamId;
  play(*ann, create(*ann, "Ann")->teamId);
  play(*ben, benId);
  GuildCreate wish;
  wish.name = "Owls";
  GuildRequestJoin request;
  request.guildId = ann->ask(wish)->guildJoinState->guildId;
  host->loop.post(
      [=, this] { host->guilds.find(request.guildId)->info->info->joinType = GuildSchema::JoinType::NeedAllow; });
  ben->ask(request);
  ben.reset();
  GuildBanMember ban;
  ban.memberId = benId;
  while (host->findTeam(benId)) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  ann->ask(ban);
  ben = guest(6);
  play(*ben, benId);
  EXPECT_TRUE(latestMails(*ben).any(
      [](auto& mail) { return mail->type.value == MailType::GuildJoinRejected && mail->title == "Owls"; }));
}

TEST_F(LocalServer, GuildLeadersSetRulesAndFormUnions) {
  Bots::thinkingTime = 0.002;  // also shortens the time until a guild leaves its union
  constexpr uint64_t lanterns = 2001, millers = 2002, harbour = 2003;
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  GuildCreate wish;
  wish.name = "Owls";
  auto owls = ann->ask(wish)->guildJoinState->guildId;
  GuildRequestJoin join;
  join.guildId = owls;
  ben->ask(join);

  GuildChangeOption rules;
  rules.notice = "Be kind";
  rules.limitLevel = 20;
  EXPECT_THROW(ben->ask(rules), Error);
  EXPECT_EQ(ann->ask(rules)->limitLevel, 20);
  EXPECT_EQ(ben->next<GuildChangeOption::Result>()->notice, "Be kind");
  GuildChangeMark mark;
  mark.idx = 5;
  EXPECT_EQ(ann->ask(mark)->points[0]->point, -100);
  EXPECT_TRUE(ben->next<GuildChangeMark::Result>()->points.isEmpty());
  mark.idx = 37;
  EXPECT_THROW(ann->ask(mark), Error);
  EXPECT_THROW(ann->ask(GuildDestroy()), Error) << "a guild with other members can't be disbanded";

  // Each of the server's guilds answers differently.
  auto offered = received<GuildUnionRequest::Result>(*ann)->guildUnion;
  EXPECT_EQ(offered->fromGuildId, harbour);
  GuildUnionComplete yes;
  yes.unionUid = offered->unionUid;
  EXPECT_THROW(ben->ask(yes), Error);
  EXPECT_TRUE(ann->ask(yes)->guildUnion->allies(owls, harbour));
  EXPECT_EQ(received<GuildUnionDestroy::Result>(*ann)->guildId, harbour);
  GuildUnionRequest ask;
  ask.targetGuildId = lanterns;
  ann->ask(ask);
  EXPECT_EQ(received<GuildUnionComplete::Result>(*ann)->guildId, lanterns);
  EXPECT_EQ(ann->ask(ask)->errorCode, GuildUnionSchema::UnionErrorType::eWRAP_QUERY_RESULT_FAIL_GUILD_UNION_STATE);
  ask.targetGuildId = millers;
  ann->ask(ask);
  EXPECT_EQ(received<GuildUnionRequestReject::Result>(*ann)->guildId, millers);
  host->loop.post([=, this] {
    host->unions.offer(*host->guilds.find(owls), *host->guilds.find(millers));
    TimeUtil::GetTickProvider()->AddTestTick(4 * ticksPerDay);
    host->unions.cancelStaleOffers();
  });
  EXPECT_EQ(received<GuildUnionReuqestAutoCancel::Result>(*ann)->guildId, owls) << "an old offer expires";

  ben->ask(GuildLeave());
  EXPECT_EQ(ann->ask(GuildDestroy())->guildId, owls);
  GuildGetBasicInfo gone;
  gone.id = owls;
  EXPECT_THROW(ann->ask(gone), Error);
  EXPECT_THROW(ann->ask(GuildUnionList()), Error) << "must require a guild";
}

TEST_F(LocalServer, CancelsOffersOfGuildsWithTooManyAllies) {
  std::vector<std::unique_ptr<PlainClient>> leaders;
  std::vector<uint64_t> guilds;
  for (auto* name : {"Owls", "Foxes", "Hares", "Moles", "Bears"}) {
    auto& leader = *leaders.emplace_back(guest(5 + leaders.size()));
    play(leader, create(leader, name)->teamId);
    GuildCreate wish;
    wish.name = name;
    guilds.push_back(leader.ask(wish)->guildJoinState->guildId);
  }
  auto offer = [&](size_t to) {
    GuildUnionRequest wish;
    wish.targetGuildId = guilds[to];
    auto made = leaders[0]->ask(wish)->guildUnion;
    while (made->toGuildId != guilds[to]) made = leaders[0]->next<GuildUnionRequest::Result>()->guildUnion;
    return made->unionUid;
  };
  auto awaitCancelOf = [&](uint64_t offered) {
    while (!received<GuildUnionReuqestAutoCancel::Result>(*leaders[0])->unionUids.contains(offered)) {
    }
  };
  auto toBears = offer(4);
  for (size_t other : {1, 2, 3}) {
    GuildUnionComplete yes;
    yes.unionUid = offer(other);
    leaders[other]->ask(yes);
  }
  awaitCancelOf(toBears);
  awaitCancelOf(offer(4));
}

TEST_F(LocalServer, RefusesPlayerRequestsWithoutACharacter) {
  auto client = guest(5);
  BuyItem request;
  client->send(request);
  EXPECT_EQ(client->next<ServerError>()->msg, "not_in_battlestate");
  EXPECT_EQ(client->ask(GetTeamList())->teamlist.size(), 0);
}

TEST_F(LocalServer, SurvivesInvalidClients) {
  for (int i = 0; i < 100; ++i) {
    PlainClient bad(loginAddress());
    std::vector<uint8_t> noise(size_t(i) + 1, uint8_t(i * 37));
    bad.sendBytes(noise);
  }
  guest(5);
}

}  // namespace
}  // namespace host
