/*
 * Creates characters, checks their names and gives them rewards. A reward is rolled by
 * rollReward() and handed over by takeReward() or mailOrTakeReward(). What exceeds the limits of a
 * character goes into a list of parcels, which stays in memory until takeParcels() fetches it.
 * Both new and loaded characters pass through completeRecords(), which adds the records they lack.
 * The name checks differ in strictness: isGoodName() refuses even plain spaces, while
 * isPlainName() allows them between other letters.
 */
#include "host/Characters.h"

#include <algorithm>
#include <utility>

#include "host/Goals.h"
#include "host/Quests.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardInfoUtil.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamGenerator.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "KelvoBattleLib/tables/quests/QuestScrollRewardTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/random/RandomPicks.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

static constexpr int maxNameLength = 16;

// Spaces of all kinds and invisible characters. A name that ends with one would look like the name of another player.
// Those in 0xd8.. and 0xdb.. are the first halves of pairs, which include some notes and shorthand.
static bool isInvisible(char16_t letter) {
  static constexpr std::pair<char16_t, char16_t> invisible[] = {
      {0, u' '},        {0x7f, 0xa0},     {0xad, 0xad},     {0x34f, 0x34f},   {0x61c, 0x61c},
      {0x115f, 0x1160}, {0x17b4, 0x17b5}, {0x180b, 0x180f}, {0x2000, 0x200f}, {0x2028, 0x202f},
      {0x205f, 0x206f}, {0x3000, 0x3000}, {0x3164, 0x3164}, {0xd82f, 0xd82f}, {0xd834, 0xd834},
      {0xdb40, 0xdb43}, {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0xffa0, 0xffa0}};
  return std::ranges::any_of(invisible, [=](auto& range) { return range.first <= letter && letter <= range.second; });
}

bool isGoodName(const Text& name) {
  int letters = 0;
  for (auto letter : name.utf16()) {
    if (isInvisible(letter) || letter == '<' || letter == '>') return false;  // other clients would interpret text tags
    letters += letter < 0xdc00 || letter > 0xdfff;                            // counts a surrogate pair as one letter
  }
  return letters > 0 && letters <= maxNameLength;
}

bool hasInvisibleLetters(const Text& name) {
  // Plain spaces are part of the table but pass here.
  return std::ranges::any_of(name.utf16(), [](auto letter) { return letter != ' ' && isInvisible(letter); });
}

// Returns the name in lower case, with one letter in place of all that look the same.
static std::u16string shapeOf(const Text& name) {
  // Each letter of `alike` is replaced by the one at the same position in `latin`: "Bob1" and
  // "BobI" both end up as "bobl". The lengths must be equal, or the lookup would read the wrong
  // letter or past the end.
  static constexpr std::u16string_view latin =
      u"lllo"
      u"ABEKMHOPCTYXlSJaeopcyxijs"
      u"ABEZHlKMNOPTYXo";
  static constexpr std::u16string_view alike =
      u"I1|0"
      u"АВЕКМНОРСТУХІЅЈаеорсухіјѕ"
      u"ΑΒΕΖΗΙΚΜΝΟΡΤΥΧο";  // Cyrillic, Greek
  static_assert(latin.size() == alike.size());
  auto letters = name.utf16();
  for (auto& letter : letters) {
    if (auto at = alike.find(letter); at != alike.npos) letter = latin[at];
    // Must follow the replacement. In lower case first, "I" would become "i", which isn't in the
    // table, and no longer match "l".
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  }
  return letters;
}

bool lookAlike(const Text& name, const Text& other) {
  return equalsIgnoreCase(name.view(), other.view()) || shapeOf(name) == shapeOf(other);
}

bool isPlainName(const Text& name, int maxLength) {
  bool isPlain = std::ranges::none_of(name.view(), [](uint8_t c) { return c < ' ' || c == '<' || c == '>'; });
  // The length counts UTF-16 units, so a surrogate pair counts as two here but as one in
  // isGoodName(). A name of nothing but spaces is refused.
  return isPlain && int(name.utf16().size()) <= maxLength && !trim(name.view()).empty();
}

bool isHero(const RaceType& race) {
  auto row = Data::row<ChrTable>(race);
  return row && row->hero();
}

Ref<MonsterInfo> heroOf(TeamInfo& team, const Ref<GuildJoinStateSchema>& guild) { return team.CreateHero(guild); }

// An `id` of 0 stands for a new unique one. The character uses the cash and points of the account,
// but isn't added to its list of characters here; that is left to the caller.
Ref<TeamInfo> newCharacter(const Account& account, const Text& name, const RaceType& race,
                           const List<ItemType>& costumes, uint64_t id) {
  auto made = TeamGenerator::generateInitialTeam(id ? id : Uid::genUnique(), name, race, 1);
  TeamGenerator::generateInitialCostumes(made.team->Id, made.items, costumes,
                                         Data::table<GameParameters>()->initialCostumeDays);
  made.team->userNid = account.userNid;
  made.team->created = TimeUtil::GetCurrentUSec();

  TeamInfo::Stored records;
  records.cash = account.cash;
  records.userPoints = account.userPoints;
  records.team = made.team;
  records.items = made.items;
  records.materials = made.materials;
  records.shortcuts = made.shortcuts;
  auto character = make<TeamInfo>(records);
  character->skillInfo = made.skillInfo;
  completeRecords(*character);
  return character;
}

// Adds every piece of equipment that the race can wear. In turn they are plain, strengthened, with options,
// unidentified, temporary, drawn from a gotcha, or locked.
static void addEquipment(RewardInfo& gift, uint64_t teamId, const RaceType& race) {
  int number = 0;
  for (auto [id, row] : Data::table<ItemTable>()->GetAll()) {
    if (row->disabled || row->isStackable() || row->isCostume() || row->canApplyByRace(race) != ApplyResult::Success)
      continue;
    auto item = make<ItemSchema>(Uid::genUnique(), teamId);
    item->type = int(id);
    // Only items that passed the checks above are counted. The first matches no case and stays
    // plain, the second is strengthened, and the eighth is plain again.
    switch (number++ % 7) {
      case 1:
        item->strengthen = 5;
        break;
      case 2:
        item->optionSlotGrade = uint8_t(OptionSlotNum::Num3);
        item->option0 = 4;
        item->option1 = 8;
        break;
      case 3:
        item->SetFlag(ItemFlag::Unidentified);
        break;
      case 4:
        // 3 * 24 * 60 * 60 = 259,200, which is three days in seconds.
        item->periodEndTime = uint32_t(TimeUtil::GetCurrentUSec()) + 3 * 24 * 60 * 60;
        break;
      case 5:
        item->strengthen = 10;
        item->tier = 7;
        item->SetFlag(ItemFlag::Gotcha);
        break;
      case 6:
        item->SetFlag(ItemFlag::Locked);
        break;
    }
    gift.items.add(item);
  }
}

// Besides the equipment, the character gets 50 of each stackable item, the costumes of its race,
// gold and crystals. The reward is applied directly, without the parcels and expiry times of
// takeReward().
void fillBag(TeamInfo& team) {
  auto gift = make<RewardInfo>();
  addEquipment(*gift, team.Id(), team.raceType);
  for (auto [id, row] : Data::table<ItemTable>()->GetAll()) {
    if (row->disabled) continue;
    if (row->isStackable()) gift->materials.add(make<MaterialSchema>(team.Id(), id, 50));
    if (!row->isCostume() || row->canApplyByRace(team.raceType) != ApplyResult::Success) continue;
    auto& costume = *gift->items.add(make<ItemSchema>(Uid::genUnique(), team.Id()));
    costume.type = int(id);
  }
  for (auto& [type, amount] : {std::pair(RewardType::Gold, 10'000'000), {RewardType::Crystal, 10'000}})
    gift->points->Add(type, amount);
  // The bag grows by one slot for each new entry before the reward is applied, so that the gift
  // doesn't depend on how full the bag was.
  team.team->maxInventory += gift->items.size() + gift->materials.size();
  team.applyReward(gift);
}

// Creates only what is missing, so records that were loaded keep their content. A character that
// already has quests continues its story; the others start with the initial quests.
void completeRecords(TeamInfo& team) {
  if (!team.options) team.options = make<OptionSchema>(team.Id());
  if (!team.arena) team.arena = make<ArenaTeamSchema>(team.Id());
  if (!team.scrollQuest) team.scrollQuest = make<ScrollQuestInfo>();
  if (team.quest) return continueStory(team);
  team.quest = make<QuestTotalInfo>();
  team.quest->initQuest();
}

// Sets an expiry time for rewards that don't fit into the bag. Client and server put these into the temporary
// inventory.
static void markOverflow(const TeamInfo& team, const RewardInfo& reward) {
  Inventory::Slots taken;
  // Checks an entry together with those placed before it. With two free slots and three items that
  // need one each, the sums are 1, 2 and 3, so the third gets an expiry time. `taken` only grows
  // for entries that fit, so a later one that needs less can still find room.
  auto place = [&](IBelongItem& entry, Inventory::Slots need) {
    need.bag += taken.bag;
    need.craft += taken.craft;
    // An entry that needs no further slot fits even into a full bag.
    bool fits = (need.bag == taken.bag || team.hasEmptyInventory(need.bag)) &&
                (need.craft == taken.craft || team.hasEmptyCraftInventory(need.craft));
    if (fits)
      taken = need;
    else
      entry.expiredTick = TempInventory::getExpiredTick();
  };
  for (auto& item : reward.items) place(*item, team.inventory->calcNeedEmptyInventory({item}, empty, false));
  for (auto& material : reward.materials)
    place(*material, team.inventory->calcNeedEmptyInventory(empty, {material}, false));
}

// Filled by takeReward() and mailOrTakeReward(), and emptied by takeParcels().
static thread_local std::vector<Parcel> parcels;

std::vector<Parcel> takeParcels() { return std::exchange(parcels, {}); }

// Moves rewards that exceed the character's limits into a parcel. Pets, mounts and items have separate limits.
static void moveExcessToParcel(const TeamInfo& team, RewardInfo& reward, const MailReason& reason) {
  auto rest = make<RewardInfo>();
  // Tests the given lists as a reward of their own, so that too many pets don't hold back the
  // items. If the test fails, these lists move to the parcel as a whole, not just the part that is
  // too much. Items and materials are tested together and therefore also move together.
  auto check = [&](auto... lists) {
    auto part = make<RewardInfo>();
    ((part.get()->*lists = reward.*lists), ...);
    if (team.checkApplyReward(part, true) == ApplyRewardResult::Success) return;
    ((rest.get()->*lists = std::exchange(reward.*lists, empty)), ...);
  };
  check(&RewardInfo::pets);
  check(&RewardInfo::vehicles);
  check(&RewardInfo::items, &RewardInfo::materials);
  if (!RewardInfoUtil::IsEmpty(rest)) parcels.push_back({team.Id(), rest, reason});
}

// Each scroll starts a random quest for the character's level.
static void addQuestScrolls(const TeamInfo& team, const RewardData& preset, RewardInfo& reward) {
  auto& random = Reward::randomStatic();
  auto scrolls = Data::row<QuestScrollRewardTable>(preset.questScrollRewardId);
  if (!scrolls || random.Next(0.0f, 1.0f) >= preset.questScrollProb) return;
  auto quests = Data::table<QuestTable>()->InitQuests_Scroll();
  // Quests that don't suit the level are removed before the draw, so they don't use up a chance.
  quests.removeIf([&](auto& quest) { return !quest->checkLevel(team.level()); });
  auto quest = Pick(quests, random);
  auto count = PickByProb(scrolls->items, random, [](auto& item) { return item->prob; });
  // Without a quest or an amount, the reward stays as it was.
  if (!quest || !count) return;
  auto scroll = reward.questScroll.add(make<QuestScrollSchema>(team.Id(), quest->id));
  scroll->num = random.Next(count->min, count->max + 1);
}

// Draws a number from 0 to 1 and subtracts the chance of each grade until it falls below 0. With
// chances of 0.1 and 0.3 and no luck, 0.05 gives the first grade, 0.25 the second (0.25 - 0.1 -
// 0.3 < 0), and 0.7 leaves 0.3, which gives the item itself. A `luck` of 0.5 raises the chances to
// 0.15 and 0.45.
ItemType drawGrade(const ItemData& item, bool isCrafted, float luck) {
  if (item.subGrades().isEmpty()) return item.id;
  auto& chances = *Data::table<ItemRankProbTable>();
  float rest = MersenneTwister::instance().NextFloat();
  for (auto& other : item.subGrades()) {  // highest first
    auto grade = other->grade;
    rest -= (isCrafted ? chances.GetCraftProb(item.rank, grade) : chances.GetRewardProb(item.rank, grade)) * (1 + luck);
    if (rest < 0) return other->id;
  }
  return item.id;
}

// Only rolls the reward; the character gets nothing until it is passed to takeReward(). If none is
// created, the result is null and no scrolls are drawn.
Ref<RewardInfo> rollReward(const TeamInfo& team, Ptr<const RewardData> preset) {
  auto reward = Reward::createRewardInfo(Reward::randomStatic(), team, -1, {}, preset);
  if (reward) addQuestScrolls(team, *preset, *reward);
  return reward;
}

void takeReward(TeamInfo& team, Ref<RewardInfo>& reward, const MailReason& reason) {
  for (auto& pet : reward->pets) pet->teamId = team.Id();
  for (auto& vehicle : reward->vehicles) vehicle->teamId = team.Id();
  // Must come before markOverflow(), so that goods that go into a parcel neither take up room in
  // its count nor get an expiry time.
  moveExcessToParcel(team, *reward, reason);
  markOverflow(team, *reward);
  // The caller's reference now points to what was really applied. Goals count just that, without
  // the goods in the parcel.
  reward = team.applyReward(reward);
  Goals::countGoods(team, *reward);
}

// Gives the reward as a whole or mails it as a whole, while takeReward() may split it. Returns
// true if it was mailed; `reward` then still refers to the same goods as the parcel.
bool mailOrTakeReward(TeamInfo& team, Ref<RewardInfo>& reward, const MailReason& reason) {
  bool hasRoom = team.checkApplyReward(reward, true) == ApplyRewardResult::Success;
  if (hasRoom)
    takeReward(team, reward, reason);
  else
    parcels.push_back({team.Id(), reward, reason});
  return !hasRoom;
}

}  // namespace host
