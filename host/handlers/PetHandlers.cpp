/*
 * Carries out what players do with their pets and mounts: riding, selecting, locking, renaming,
 * searching, selling, combining and feeding. The handlers look up the belongings by the ids of the
 * request, make their checks, which throw a Refusal, and only then change the team. Pets and
 * mounts share templates for the larger jobs: findUnused picks what may be given away, and its
 * result goes to sell, or through attemptsWith to combine. Only pets can be on a search, so their
 * handlers check that in addition.
 */
#include <map>

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Mails.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/model/items/Belongings.h"
#include "KelvoBattleLib/model/items/FeedingExp.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CombineTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/PetUpgradeTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Global.h"

// Pets and mounts.
namespace host {

// Every mount of the team can be ridden, not only the selected one. An id of 0 or of a mount the
// team doesn't have isn't refused, but passes an empty type to rideOn.
static void rideVehicle(ClientSession& session, const RideVehicle& request) {
  auto& hero = session.hero();
  auto vehicle = request.vehicleId ? session.team->findVehicle(request.vehicleId) : nullptr;
  hero.rideOn(vehicle ? vehicle->type : Text());
}

static Ref<RecallPet::Result> recallPet(ClientSession& session, const RecallPet&) {
  auto& team = *session.team;
  session.field->replacePet(session.hero().getUid());
  // Otherwise the client would send this request again and again.
  if (!team.getSelectedPet()) team.team->selectedPetId = 0;
  // Built after the correction above, so the client learns if the selection has been reset to 0.
  auto reply = make<RecallPet::Result>();
  reply->selectedPetId = team.team->selectedPetId;
  return reply;
}

// --- selecting pets and mounts

static Ref<ChangePet::Result> changePet(ClientSession& session, const ChangePet& request) {
  auto pet = session.team->findPet(request.petId);
  // An id of 0 deselects the pet, so it skips the checks. A pet on a search can't be selected,
  // just as sendSearchPet refuses the selected one. Together, the two rules keep a pet from being
  // in both places.
  if (request.petId && (!pet || pet->isSearching())) throw Refusal("UnknownError");
  session.team->team->selectedPetId = request.petId;
  if (session.field) {
    // Needs the new selection to be stored already, because replacePet is only told whose pet to
    // replace, not which one to show. The hero is refreshed too, as the selected pet adds to its
    // abilities.
    session.field->replacePet(session.hero().getUid());
    session.refreshHero();
  }
  auto reply = make<ChangePet::Result>();
  reply->petId = request.petId;
  return reply;
}

static Ref<ChangeVehicle::Result> changeVehicle(ClientSession& session, const ChangeVehicle& request) {
  // As with pets, 0 deselects the mount and any other id must belong to the team.
  if (request.vehicleId && !session.team->findVehicle(request.vehicleId)) throw Refusal("UnknownError");
  session.team->team->selectedVehicleId = request.vehicleId;
  // The selected mount adds to the abilities of the hero, so they must follow the change.
  session.refreshHero();
  auto reply = make<ChangeVehicle::Result>();
  reply->vehicleId = request.vehicleId;
  return reply;
}

// --- locking and naming

static Ref<PetSchema> petOf(ClientSession& session, uint64_t id) {
  // Turns an unknown id into a refusal, so that callers can use the result without a check for
  // null.
  auto pet = session.team->findPet(id);
  if (!pet) throw Refusal("UnknownError");
  return pet;
}

static Ref<LockPet::Result> lockPet(ClientSession& session, const LockPet& request) {
  TeamInfo::lockPet(*petOf(session, request.id), request.islocked);
  auto reply = make<LockPet::Result>();
  reply->islocked = request.islocked;
  return reply;
}

static Ref<LockVehicle::Result> lockVehicle(ClientSession& session, const LockVehicle& request) {
  auto vehicle = session.team->findVehicle(request.id);
  if (!vehicle) throw Refusal("UnknownError");
  TeamInfo::lockVehicle(*vehicle, request.islocked);
  auto reply = make<LockVehicle::Result>();
  reply->islocked = request.islocked;
  return reply;
}

static Ref<ChangePetName::Result> changePetName(ClientSession& session, const ChangePetName& request) {
  auto pet = petOf(session, request.petId);
  auto& bag = *session.team->inventory;
  // The name and the ticket are both checked before the pet changes, so a bad name doesn't cost a
  // ticket.
  if (!isPlainName(request.nameToChange, TextLength::PetName)) throw Refusal("pet.badname");
  if (bag.countMaterial(ItemType::Pet_Rename) < 1) throw Refusal("insufficientmaterial");
  pet->customName = request.nameToChange;
  bag.payMaterial(ItemType::Pet_Rename, 1);
  // The other players only receive the name with the pet itself.
  if (session.field && pet->Id == session.team->team->selectedPetId) session.field->replacePet(session.team->Id());
  return make<ChangePetName::Result>();
}

// --- searches

static Ref<SendSearchPet::Result> sendSearchPet(ClientSession& session, const SendSearchPet& request) {
  float minutes = Data::table<PetUpgradeTable>()->searchDuration;
  // This first pass only checks. One unfit pet thus refuses the whole request before any of the
  // others has left.
  for (auto id : request.petIds)
    if (petOf(session, id)->isSearching() || id == session.team->team->selectedPetId) throw Refusal("UnknownError");
  auto reply = make<SendSearchPet::Result>();
  reply->searchEndTimes = empty;
  for (auto id : request.petIds) {
    auto end = make<SearchEndTime>();
    end->petId = id;
    // The table gives minutes, and the call takes seconds: a duration of 30 ends 1800 seconds from
    // now. The pet and the reply get the same value, so that client and host agree on the end.
    end->searchEndTime = TimeUtil::CalcElapsedUSecBySeconds(60 * minutes);
    petOf(session, id)->searchEndTime = end->searchEndTime;
    reply->searchEndTimes.add(end);
  }
  return reply;
}

// A pet with a higher search value finds more, and each may return with nothing.
static Ref<RecvSearchPet::Result> recvSearchPet(ClientSession& session, const RecvSearchPet& request) {
  auto pet = petOf(session, request.petId);
  if (!pet->isSearchingFinished()) throw Refusal("UnknownError");
  // Ends the search before the reward is made, so a second request for the same search fails the
  // check above.
  pet->stopSearching();
  auto& random = Reward::randomStatic();
  auto pets = Data::table<PetUpgradeTable>();
  // The grade of the pet chooses the reward, while its search value affects the number of finds
  // below.
  auto row = Data::row<RewardTable>(pets->getSearchReward(int(pet->data()->grade)));
  auto reply = make<RecvSearchPet::Result>();
  // Each find is rolled separately and merged into one reward. The reward is only created with the
  // first find, so it stays null if the count is 0 or the table has no row, and then nothing is
  // handed out.
  for (int finds = pets->getSearchRewardCount(*pet, random); row && finds > 0; --finds) {
    if (!reply->reward) reply->reward = make<RewardInfo>();
    reply->reward->Merge(Reward::createRewardInfo(random, *session.team, -1, Reward::BonusInfo::Null, row));
  }
  if (reply->reward) takeReward(*session.team, reply->reward);
  return reply;
}

// --- selling and combining

// Returns the pets or mounts with these ids. Refuses the request if one of them is missing, selected or locked.
template <class Schema>
static List<Ref<Schema>> findUnused(const List<Ref<Schema>>& owned, const List<uint64_t>& ids, uint64_t equippedId) {
  List<Ref<Schema>> found = empty;
  // One unfit id refuses the whole list. An id that occurs twice is caught by looking into what
  // has been found so far; otherwise {103, 103} would be paid for twice. Entries without table
  // data are refused too, because the callers read prices and grades from it.
  for (auto id : ids) {
    auto one = owned.getIf([=](auto& other) { return other->Id == id; });
    if (!one || !one->data() || id == equippedId || one->GetFlag(PetVehicleFlag::Locked) || found.contains(one))
      throw Refusal("UnknownError");
    found.add(one);
  }
  // An empty list is refused, so callers may rely on a first element.
  if (found.isEmpty()) throw Refusal("UnknownError");
  return found;
}

// Pays for the goods but doesn't remove them; that is left to the caller. Prices are summed by
// currency first, so two pets at 100 of the same currency give a single entry of 200 in the reply.
template <class Schema>
static void sell(TeamInfo& team, const List<Ref<Schema>>& goods, List<Ref<PointElem>>& points) {
  if (goods.size() > Data::table<GameParameters>()->MaxSellItemCount) throw Refusal("UnknownError");
  std::map<RewardType, int64_t> prices;
  for (auto& one : goods) prices[one->data()->sellPriceType] += one->data()->sellPrice;
  for (auto& [type, sum] : prices) team.addPoint(make<PointElem>(type, sum), points);
}

static Ref<SellPet::Result> sellPet(ClientSession& session, const SellPet& request) {
  auto& team = *session.team;
  auto goods = findUnused(team.petList, request.petIds, team.team->selectedPetId);
  // findUnused knows nothing about searches, since mounts have none.
  if (goods.any(&PetSchema::isSearching)) throw Refusal("UnknownError");
  auto reply = make<SellPet::Result>();
  sell(team, goods, reply->points);
  // The pets go last, because sell can still refuse the request for having too many goods.
  for (auto id : request.petIds) team.removePet(id);
  return reply;
}

static Ref<SellVehicle::Result> sellVehicle(ClientSession& session, const SellVehicle& request) {
  auto& team = *session.team;
  auto reply = make<SellVehicle::Result>();
  // Mounts need no check for searches, so the result of findUnused can be sold directly.
  sell(team, findUnused(team.vehicleList, request.vehicleId, team.team->selectedVehicleId), reply->points);
  for (auto id : request.vehicleId) team.removeVehicle(id);
  return reply;
}

// Returns how many attempts these materials are enough for.
template <class Schema>
static int attemptsWith(const List<Ref<Schema>>& materials, const Ref<const CombineInfo>& rule) {
  // The materials must fill whole attempts: if the rule requires 4, then 4 are enough for one
  // attempt and 8 for two, while 6 are refused. Callers take the rule from the first material, so
  // comparing grades makes sure that all have the same one. Borrowed pets and mounts, which have
  // an end time, can't be used up. The check for a missing rule must stay in front, as the others
  // read from it.
  bool fit =
      rule && materials.size() % rule->reqNum == 0 && materials.size() <= rule->MaxMaterialNum() &&
      !materials.any([&](auto& one) { return one->data()->grade != rule->grade || IPeriodItemUtil::hasPeriod(*one); });
  if (!fit) throw Refusal("UnknownError");
  return materials.size() / rule->reqNum;
}

// What is left over after every fourth failure of a character is sent by mail.
template <class Result>
static Ref<Result> combine(ClientSession& session, int tries, const CombineInfo& rule, const Text& better,
                           MailType failure, HotTimeType luck) {
  // Counts by character, in memory only, so the counts start again with the host. What counts is a
  // request without a single success, however many attempts it had, and a success doesn't reset
  // the count.
  static thread_local std::map<uint64_t, int> failures;
  auto& random = Reward::randomStatic();
  auto reply = make<Result>();
  reply->reward = make<RewardInfo>();
  // Calculated once, so all attempts of a request have the same chance, including any bonus the
  // host grants at the moment.
  float chance = rule.CalcProb(session.host.luck(luck));
  for (int i = 0; i < tries; ++i) {
    bool isBetter = random.NextFloat() < chance;
    reply->successCount += isBetter;
    // A failed attempt yields something as well, from the reward that the rule names for failures.
    auto row = Data::row<RewardTable>(isBetter ? better : rule.failRewardId);
    reply->reward->Merge(Reward::createRewardInfo(random, *session.team, -1, Reward::BonusInfo::Null, row));
  }
  // Noted before the reward is handed out, so the session knows the new ids whether they arrive
  // directly or by mail.
  for (auto& pet : reply->reward->pets) session.combined.add(pet->Id);
  for (auto& vehicle : reply->reward->vehicles) session.combined.add(vehicle->Id);
  // The count only goes up if nothing succeeded, because the second condition isn't evaluated
  // otherwise. Failed requests 1 to 3 are paid out directly, the fourth by mail, 5 to 7 directly
  // again, and the eighth by mail. The reward takes just one of the two ways, so it can't arrive
  // twice.
  if (reply->successCount == 0 && ++failures[session.team->Id()] % 4 == 0) {
    auto mail = sendByMail(session.host, session.team->Id(), reply->reward);
    mail->type = failure;
    reply->mailId = mail->Id;
  } else {
    takeReward(*session.team, reply->reward);
  }
  return reply;
}

static Ref<CombinePet::Result> combinePet(ClientSession& session, const CombinePet& request) {
  auto& team = *session.team;
  auto materials = findUnused(team.petList, request.materialPets, team.team->selectedPetId);
  if (materials.any(&PetSchema::isSearching)) throw Refusal("UnknownError");
  // Reading the first material needs no check, since findUnused refuses empty lists and pets
  // without data.
  auto rule = Data::table<GameParameters>()->GetPetCombineInfo(materials[0]->data()->grade);
  int tries = attemptsWith(materials, rule);
  // The materials are used up whatever the outcome, but only after attemptsWith has accepted them
  // and the rule.
  for (auto id : request.materialPets) team.removePet(id);
  auto reply = combine<CombinePet::Result>(session, tries, *rule, "box_finepet", MailType::CombinePetFailReward,
                                           HotTimeType::PetCombine);
  // Counts attempts, not requests: eight pets under a rule that requires four add two tries.
  Goals::count(team, AchievementTaskType::PetCombineTry, tries);
  Goals::count(team, AchievementTaskType::PetCombineSuccess, reply->successCount);
  return reply;
}

static Ref<CombineVehicle::Result> combineVehicle(ClientSession& session, const CombineVehicle& request) {
  auto& team = *session.team;
  auto materials = findUnused(team.vehicleList, request.materialVehicles, team.team->selectedVehicleId);
  // The same steps as for pets, again with the rule chosen by the first material.
  auto rule = Data::table<GameParameters>()->GetVehicleCombineInfo(materials[0]->data()->grade);
  int tries = attemptsWith(materials, rule);
  // Must come after attemptsWith, which can still refuse the materials.
  for (auto id : request.materialVehicles) team.removeVehicle(id);
  auto reply = combine<CombineVehicle::Result>(session, tries, *rule, "box_finevehicle",
                                               MailType::CombineVehicleFailReward, HotTimeType::VehicleCombine);
  Goals::count(team, AchievementTaskType::VehicleCombineTry, tries);
  Goals::count(team, AchievementTaskType::VehicleCombineSuccess, reply->successCount);
  return reply;
}

// --- levelling up

template <class Schema>
static void feed(TeamInfo& team, Schema& eater, const List<uint64_t>& items, const List<Ref<MaterialSchema>>& parts) {
  // Gathers the whole meal and checks it before anything is eaten, so a refused request costs
  // neither items nor materials.
  auto& bag = *team.inventory;
  FeedingExp feeding(eater);
  FeedingExp::Food meal = empty;
  for (auto id : items) {
    auto item = bag.findItem(id);
    // An item listed twice is refused, or it would count double although it can only be removed
    // once.
    if (!item || !isFood(*item) || meal.contains(item)) throw Refusal("UnknownError");
    meal.add(item);
  }
  Stacks::All stacks = empty;
  // Materials are added up by type, so that the stock is compared with the total: two portions of
  // 30 need 60 and are refused if only 50 are left. Portions below 1 are refused first, as a
  // negative one would lower that total.
  for (auto& part : parts) {
    if (part->num < 1 || !isFood(*part)) throw Refusal("UnknownError");
    Stacks::add(stacks, team.Id(), part->type(), part->num);
  }
  // A fully grown pet or mount is refused too, so that food isn't wasted on it.
  if (stacks.any([&](auto& part) { return bag.countMaterial(part->type()) < part->num; }) || feeding.isFull(eater.exp))
    throw Refusal("UnknownError");
  for (auto& stack : stacks) meal.add(stack);
  // Added in 64 bits, because the sum of the old experience and a large meal may not fit into an
  // int before toInt.
  eater.exp = toInt(int64_t(feeding.exp()) + feeding.expOfMeal(meal));
  for (auto id : items) bag.removeItem(id);
  for (auto& stack : stacks) bag.payMaterial(stack->type(), stack->num);
}

static Ref<LevelUpPet::Result> levelUpPet(ClientSession& session, const LevelUpPet& request) {
  auto reply = make<LevelUpPet::Result>();
  // The reply refers to the team's own pet, which feed changes in place, so the client receives
  // the new experience.
  reply->pet = petOf(session, request.petId);
  feed(*session.team, *reply->pet, request.itemUids, request.materials);
  // Reached only if feed didn't refuse the meal, so failed attempts don't count towards the goal.
  Goals::count(*session.team, AchievementTaskType::PetLevelUpFeed);
  return reply;
}

static Ref<LevelUpVehicle::Result> levelUpVehicle(ClientSession& session, const LevelUpVehicle& request) {
  auto reply = make<LevelUpVehicle::Result>();
  // Also the team's own mount and not a copy. It must be checked here, since feed takes a
  // reference.
  reply->vehicle = session.team->findVehicle(request.vehicleId);
  if (!reply->vehicle) throw Refusal("UnknownError");
  feed(*session.team, *reply->vehicle, request.itemUids, request.materials);
  return reply;
}

Handlers petHandlers() {
  return handlers<rideVehicle, recallPet, changePet, changeVehicle, lockPet, lockVehicle, changePetName, sendSearchPet,
                  recvSearchPet, sellPet, sellVehicle, combinePet, combineVehicle, levelUpPet, levelUpVehicle>();
}

}  // namespace host
