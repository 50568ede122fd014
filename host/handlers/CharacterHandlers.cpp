#include "host/Characters.h"
#include "host/Events.h"
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Families.h"
#include "host/people/Friends.h"
#include "host/people/GuildTalk.h"
#include "host/people/Mails.h"
#include "host/Sales.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/TeamParameter.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "TovakCoreLib/time/TimeUtil.h"

// Creates, deletes and selects the characters of an account.
namespace host {

static constexpr size_t pieceLength = 16'000;

static List<Ref<SimpleTeamInfo>> listOf(const Account& account) {
  return account.characters.convertAll(
      [](auto& character) { return SimpleTeamInfo::create(*character->team, character->inventory->equips); });
}

static Ref<GetTeamList::Result> getTeamList(ClientSession& session, const GetTeamList&) {
  auto reply = make<GetTeamList::Result>();
  reply->teamlist = listOf(*session.account);
  reply->selectedTeamId = session.account->selectedTeamId;
  return reply;
}

static Ref<CreateTeam::Result> createTeam(ClientSession& session, const CreateTeam& request) {
  auto& account = *session.account;
  auto reply = make<CreateTeam::Result>();
  Text name = trim(request.teamname.view());
  if (!isGoodName(name)) {
    reply->error = CreateTeam::Error::InvalidName;
  } else if (characterOf(session.host, name)) {
    reply->error = CreateTeam::Error::TeamNameExist;
  } else if (account.characters.size() >= Data::table<GameParameters>()->maxTeamCount || !isHero(request.raceType) ||
             !Data::table<MonsterInitialCostumeTable>()->Check(request.raceType, request.initialCostumes)) {
    reply->error = CreateTeam::Error::CreateFailed;
  } else {
    auto character = newCharacter(account, name, request.raceType, request.initialCostumes);
    if (session.host.fullBags) fillBag(*character);
    if (session.host.passedTutorials)
      character->team->tutorialState = INT64_MAX;
    else if (!request.skipTutorial)
      character->team->savedFieldId = Data::table<TeamParameter>()->tutorialFieldId;
    account.characters.add(character);
  }
  reply->teamlist = listOf(account);
  return reply;
}

// Removes the character from guild, party, family and friends, and its mails, sales and chat, before it is deleted.
static void leaveAll(Host& host, uint64_t teamId) {
  if (auto guild = host.guilds.of(teamId)) {
    if (guild->has(teamId, GuildSchema::MemberType::Master)) throw Refusal("guild.masterstays");
    host.guilds.remove(*guild, teamId);
    auto news = make<GuildLeave::Result>();
    news->memberId = teamId;
    host.guilds.send(*guild, news);
  }
  host.parties.leave(teamId);
  endFamilyTies(host, teamId);
  endFriendships(host, teamId);
  removeMails(host, teamId);
  removeSales(host, teamId);
  removeGuildTalk(host, teamId);
}

static Ref<DeleteTeam::Result> deleteTeam(ClientSession& session, const DeleteTeam& request) {
  if (session.team && session.team->team->Id == request.teamId) throw Refusal("UnknownError");
  if (session.account->find(request.teamId)) leaveAll(session.host, request.teamId);
  session.account->characters.removeIf([&](auto& character) { return character->team->Id == request.teamId; });
  auto reply = make<DeleteTeam::Result>();
  reply->teamlist = listOf(*session.account);
  return reply;
}

// Returns the field where the character starts: the last one, or the initial one if that can't be entered again. A new
// character starts in the tutorial, but only once, since its last field is the initial one from then on.
static Text startingField(TeamTable& row) {
  auto field = Data::row<FieldTable>(row.savedFieldId);
  if (field && Field::isKept(*field)) return row.savedFieldId;
  auto last = std::exchange(row.savedFieldId, Data::table<TeamParameter>()->initialFieldId);
  row.savedFieldPosX = row.savedFieldPosZ = 0;
  return field && field->type == BattleType::TutorialDungeon ? last : row.savedFieldId;
}

// Returns the player to the dungeon where the connection was lost, or to `other` if that dungeon is over.
static void comeBack(ClientSession& session, const Text& other) {
  auto id = session.team->Id();
  auto* field = session.host.fieldOf(id);
  if (field && !field->isOver()) {
    field->dropPendingMessages(id);
    return session.enterField(field->data().id, field->battleId);
  }
  if (field) field->leave(id);
  session.enterField(other);
}

// Uses the time since the last session, whose end Goals::end() has stored as the last sign-in.
static void recoverFatigue(TeamTable& row) {
  float recovered =
      Data::table<GameParameters>()->fatigueDecInLoggedOut * float(TimeUtil::GetElapsedUSec(row.lastLoginTime));
  for (auto* fatigue : {&row.battleFatigue, &row.resrcFatigue}) *fatigue = std::max(*fatigue - recovered, 0.f);
}

struct FishingBook : Record {
  static constexpr const char* file = "fishing";
  int day = 0;                         // game day
  Dict<uint64_t, int> caught = empty;  // gold that each account has received on this day
  FIELDS(day, caught)
};
RECORDS(FishingBook)

// Returns the gold from the mini-game during the download. Only the client knows how much it was, so an account
// receives no more than one full catch a day, and no more than players can have caught since the last session.
static int fishingGold(ClientSession& session, const TeamTable& row, int reported) {
  constexpr int maxGold = 5000, maxPerSecond = 20;
  if (reported <= 0) return 0;
  auto& book = session.host.books.open<FishingBook>();
  int today = TimeUtil::getGameDay();
  if (std::exchange(book.day, today) != today) book.caught.clear();
  int& caught = book.caught.getOrAdd(session.id());
  int64_t possible = maxPerSecond * TimeUtil::GetElapsedUSec(row.lastLoginTime);
  int gold = int(std::min<int64_t>({reported, maxGold - caught, possible}));
  caught += gold;
  return gold;
}

static void selectTeam(ClientSession& session, const SelectTeam& request) {
  auto chosen = session.account->find(request.teamId);
  if (!chosen) throw Refusal("UnknownError");
  session.account->selectedTeamId = request.teamId;
  chosen->platform = request.platform;
  recoverFatigue(*chosen->team);
  chosen->addPoint(make<PointElem>(RewardType::Gold, fishingGold(session, *chosen->team, request.fishingPoint)));
  chosen->team->lastLoginTime = TimeUtil::GetCurrentUSec();
  auto start = startingField(*chosen->team);
  removeExpired(session.host, *chosen);
  session.play(chosen);
  Goals::begin(*chosen);

  auto state = toBytes(*chosen);
  for (size_t at = 0; at < state.size(); at += pieceLength) {
    auto piece = make<SelectTeam::ResultTeamInfo>();
    piece->buf = Bytes(state.begin() + at, state.begin() + std::min(at + pieceLength, state.size()));
    session.Send(piece);
  }
  auto season = make<FieldguideStateNotify>();
  season->phase = chosen->fieldGuideInfo->seasonInfo.phase;
  season->phaseEndSec = chosen->fieldGuideInfo->seasonInfo.phaseEndSec;
  session.Send(season);
  auto reply = make<SelectTeam::Result>();
  reply->eventUserInfo = Events::join(session);
  reply->userPurchases = session.host.books.open<PurchaseBook>().of(session.id());
  reply->guildJoinState = session.host.guilds.membershipOf(request.teamId);
  reply->friends = friendsOf(session.host, request.teamId);
  reply->families = empty;
  session.answer(request, reply);
  sendFamilies(session.host, request.teamId);
  comeBack(session, start);
}

static Ref<GoToSelectChr::Result> goToSelectChr(ClientSession& session, const GoToSelectChr&) {
  session.play(nullptr);
  return make<GoToSelectChr::Result>();
}

static Ref<GoToLogin::Result> goToLogin(ClientSession& session, const GoToLogin&) {
  session.play(nullptr);
  return make<GoToLogin::Result>();
}

Handlers characterHandlers() {
  return handlers<getTeamList, createTeam, deleteTeam, selectTeam, goToSelectChr, goToLogin>();
}

}  // namespace host
