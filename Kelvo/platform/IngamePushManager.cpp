/*
 * Collects notices for the player, lets a new one replace the earlier one of its type, and opens
 * the matching window when a notice is executed. The Push methods build a PushData, and for those
 * that come through Push(), fill() checks conditions and adds details. store() drops repeats and
 * announces what is new; after additions and removals, changed() refreshes the badge and saves.
 * DoExecute() finds the window in the ways table by the notice's type, then removes the notice.
 * OnLogIn() reads the character's list back from its stored text.
 */
#include "Kelvo/platform/IngamePushManager.h"

#include <algorithm>
#include <optional>

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/ContentsUnlockPresent.h"
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/people/Family.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Split.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

using Type = IngamePushManager::PushType;
using Notice = IngamePushManager::PushData;

// --- conditions

static bool hasMaterials(const TeamInfo& team, const CollectionData& collection, int place) {
  auto& material = *collection.materials[place];
  // With 3 needed and 1 already imprinted, 2 are missing, so two matching ones are enough.
  int missing = material.count - team.getCollectionImprinted(collection, place);
  if (missing <= 0) return true;
  switch (collection.type) {
    case CollectionType::Costume:
      return team.inventory->hasCollectionMaterialItem(collection, material, missing);
    case CollectionType::Vehicle:
      return team.vehicleList.count([&](auto& one) { return material.CheckVehicle(*one, team); }) >= missing;
    case CollectionType::Pet:
      return team.petList.count([&](auto& one) { return material.CheckPet(*one, team); }) >= missing;
    default:
      return false;
  }
}

// Returns the type of collection that can be completed with the added item, or no value.
static std::optional<CollectionType> checkCollection(const Ref<Record>& added) {
  auto team = Session::getTeamInfo();
  auto table = Data::table<CollectionTable>();
  // Item stands for a record that belongs to none of the three kinds, and gives no value below.
  auto type = added.as<ItemSchema>()      ? CollectionType::Costume
              : added.as<VehicleSchema>() ? CollectionType::Vehicle
              : added.as<PetSchema>()     ? CollectionType::Pet
                                          : CollectionType::Item;
  if (!team || !table || type == CollectionType::Item) return {};
  // The added record only selects the kind. One unfinished collection of that kind is enough if
  // the team has the materials for each of its places.
  bool any = table->get(type).any([&](auto& collection) {
    if (team->isCollectionCompleted(collection->id)) return false;
    for (int i = 0; i < collection->materials.size(); ++i)
      if (!hasMaterials(*team, *collection, i)) return false;
    return true;
  });
  return any ? std::optional(type) : std::nullopt;
}

// Returns whether the next skill slot has been unlocked.
static bool hasNewSkillSlot() {
  constexpr int slots = 6;
  auto store = ContentsUnlockStore::Instance;
  auto table = Data::table<ContentsUnlockTable>();
  int level = Session::instance ? Session::getHeroLevel() : 1;
  if (!store || !table || level <= 1) return false;
  for (int i = 0; i < slots; ++i) {
    // Needs the six slot types to have consecutive values.
    auto slot = ContentType(int(ContentType::SkillSlot_01) + i);
    // The first unlockable slot not yet shown decides, even if a later one has a lower level. If
    // slots 1 and 2 were shown and slot 3 needs level 20, a hero of level 18 gets false.
    if (!store->isAlreadyShown(slot) && table->isUnlockable(slot)) return level >= table->getSkillSlotUnlockLevel(slot);
  }
  return false;
}

// Records the step as well as testing it. The default -1 makes step 0 new, so the steps 0, 0, 1, 0
// give true, false, true, false.
bool IngamePushManager::isNewStep(int achievementId, int step) {
  if (achievementSteps_.get(achievementId, -1) >= step) return false;
  achievementSteps_.set(achievementId, step);
  return true;
}

// Returns false if there is nothing to report.
bool IngamePushManager::fill(PushData& notice, const Ref<Record>& about) {
  switch (notice.type) {
    case Type::Guild_RaidOpen: {
      auto raid = about.as<GuildRaidSchema>();
      auto field = raid ? Data::row<FieldTable>(raid->fieldId) : nullptr;
      auto boss = field ? field->getBoss() : nullptr;
      // The notice is shown without the boss's name too, so a missing raid or field just leaves
      // data absent.
      if (boss) notice.data = MonsterDescTool::BuildName(boss->race());
      return true;
    }
    case Type::Guild_ExpDungeonOpen:
      if (auto dungeon = about.as<GuildExpDungeonSchema>())
        notice.data = FieldDescTool::buildFieldName(dungeon->fieldId);
      return true;
    case Type::Achievement_Complete:
    case Type::Mission_Complete: {
      auto goal = about.as<AchievementSchemaBase>();
      auto row = goal ? Data::row<AchievementTable>(goal->achievementId()) : nullptr;
      // The step is an index into the row's steps, so its range is checked before getReqNum() uses
      // it.
      if (!row || goal->step < 0 || goal->step >= row->getStepCount() || goal->progress < row->getReqNum(goal->step))
        return false;
      notice.id = std::to_string(row->id);
      notice.data = toText(row->category);
      // Comes last because it records the step; asked earlier, it would use up a step that isn't
      // reached yet.
      return isNewStep(row->id, goal->step);
    }
    case Type::Character_SkillPointAvailable:
      using Badge = NotifierManager::NotifyType;
      return NotifierManager::check({Badge::Skill, Badge::Job, Badge::Mastery}) > 0;
    case Type::Character_UnlockSkillSlot:
      return hasNewSkillSlot();
    case Type::Collection_FullImprintable: {
      auto type = checkCollection(about);
      if (type) notice.data = toText(*type);
      return bool(type);
    }
    default:
      return true;
  }
}

// Newly unlocked features are presented before any notice.
static void showUnlocks() {
  auto ui = MainUI::instance;
  if (ui && ui->unlockPresent && ContentsUnlockStore::Instance)
    ui->unlockPresent->Set(ContentsUnlockStore::Instance->getFirstUnlocks());
}

void IngamePushManager::Push(PushType type, Ref<Record> about) {
  showUnlocks();
  // The id is the type's name unless fill() puts an achievement's number there.
  PushData notice{.type = type, .id = toText(type)};
  if (fill(notice, about)) store(notice);
}

// The party's number as subid marks a notice that isn't shown again once removed, as store() and
// removeIf() look for a subid.
static Notice noticeFrom(Type type, uint64_t party, const Text& teamName) {
  return {.type = type, .id = toText(type), .subid = std::to_string(party), .data = teamName};
}
void IngamePushManager::PushFriend(PushType type, uint64_t id, const Text& teamName) {
  showUnlocks();
  store(noticeFrom(type, id, teamName));
}
void IngamePushManager::PushFamilyRequest(PushType type, const Ref<FamilySchema>& request, const Text& teamName) {
  bool isToPlayer = type == PushType::Propose_Requested;  // otherwise the other player has received the request
  store(noticeFrom(type, isToPlayer ? request->char_nid : request->family_nid, teamName));
}
void IngamePushManager::PushFamilyMemberNotifyRequest(PushType type, const Ref<FamilyMemberInfo>& member,
                                                      const Text& teamName) {
  store(noticeFrom(type, member->memberId, teamName));
}

// --- the list

static bool contains(const List<Notice>& list, const Notice& notice) {
  return list.any([&](auto& other) { return other.isSame(notice); });
}

bool IngamePushManager::HasData(const PushData& data) const { return contains(storedList_, data); }

void IngamePushManager::store(PushData notice) {
  // Notices with a subid stay away after their removal; others, such as a raid opening, may come
  // back.
  if ((!notice.subid.isEmpty() && contains(removedList_, notice)) || HasData(notice)) return;
  // Changes the list directly, so a notice that is merely replaced doesn't enter removedList_ and
  // can be pushed again.
  storedList_.removeIf([&](auto& old) { return old.type == notice.type; });
  storedList_.add(notice);
  OnPushedEvent.raise(notice);
  SoundPlayer::play("info_notification");
  changed();
}

void IngamePushManager::changed() {
  NotifierManager::Notify(NotifierManager::NotifyType::IngamePush);
  save();
}

// The Remove methods end here, so that removals are remembered in one place. Nothing is saved or
// refreshed if no notice matched.
template <class Which>
void IngamePushManager::removeIf(Which which) {
  bool any = storedList_.removeIf([&](auto& notice) {
    if (!which(notice)) return false;
    if (!notice.subid.isEmpty() && !contains(removedList_, notice)) removedList_.add(notice);
    return true;
  });
  if (any) changed();
}

void IngamePushManager::Remove(PushType type) {
  removeIf([=](auto& notice) { return notice.type == type; });
}
void IngamePushManager::Remove(const Text& id) {
  if (auto* found = storedList_.find([&](auto& notice) { return notice.id == id; })) Remove(found->type);
}
void IngamePushManager::RemoveByData(PushType type, const Text& data) {
  // A notice without data never matches, even if the given text is empty.
  removeIf([&](auto& notice) { return notice.type == type && !notice.data.isAbsent() && notice.data == data; });
}
void IngamePushManager::RemoveAll() {
  removeIf([](auto&) { return true; });
}

// --- opening windows

namespace {

// Reads back the name that fill() wrote with toText(). Text that is no name of E gives an empty
// value.
template <class E>
std::any valueOf(const Notice& notice) {
  E value;
  return tryParseEnum(notice.data, false, value) ? std::any(value) : std::any();
}
void chat(const Notice& notice, ChatWindow::UserListTab tab) {
  auto window = ChatWindow::instance;
  uint64_t party = 0;
  // The Request tab gets the number that noticeFrom() wrote into subid; the other tabs open with
  // 0.
  if (tab == ChatWindow::UserListTab::Request) tryParse(notice.subid, party);
  if (window) window->Show(party, ChatWindow::MenuCategory::UserList, tab);
}
template <ChatWindow::UserListTab tab>
void chat(const Notice& notice) {
  chat(notice, tab);
}

// A range covers the types between first and last in the order of PushType, so moving or inserting
// a type there can change its window. The functions capture nothing, as they are stored as plain
// pointers.
struct Way {
  Type first, last;  // range of types that open this window
  ContentLockType lock;
  void (*go)(const Notice& notice);
};
using enum Type;
using Tab = ChatWindow::UserListTab;
constexpr Way ways[] = {
    {Guild_JoinConfirm, Guild_JoinConfirm, ContentLockType::Guild, [](auto&) { WindowManager::open("GuildWindow"); }},
    {Guild_RaidOpen, Guild_RaidFail, ContentLockType::Guild,
     [](auto&) { WindowManager::open("GuildWindow", false, Text("raid")); }},
    {Guild_ExpDungeonOpen, Guild_ExpDungeonClose, ContentLockType::Guild,
     [](auto&) { WindowManager::open("GuildWindow", false, Text("expdungeon")); }},
    {Achievement_Complete,
     Achievement_Complete,
     {},
     [](auto& notice) { WindowManager::open("AchievementWindow", false, valueOf<AchievementCategory>(notice)); }},
    {Mission_Complete,
     Mission_Complete,
     {},
     [](auto& notice) { WindowManager::open("DailyMissionWindow", false, valueOf<AchievementCategory>(notice)); }},
    {Mail_Receive, Mail_Receive, {}, [](auto&) { WindowManager::open("MailWindow"); }},
    {Character_SkillPointAvailable, Character_UnlockSkillSlot, {}, [](auto&) { WindowManager::open("SkillWindow"); }},
    {Collection_FullImprintable, Collection_FullImprintable, ContentLockType::Collection,
     [](auto& notice) { WindowManager::open("CollectionWindow", false, valueOf<CollectionType>(notice)); }},
    {Friend_Requested, Friend_Requested, {}, chat<Tab::Request>},
    {Friend_Accepted, Friend_Accepted, {}, chat<Tab::Friend>},
    {Friend_RequestSent, Friend_RequestSent, {}, chat<Tab::Request>},
    {Propose_Requested, Propose_Requested, {}, chat<Tab::Propose>},
    {Propose_Accepted, Propose_Accepted, {}, chat<Tab::Family>},
    {Propose_Refuse, Propose_RequestSent, {}, chat<Tab::Propose>},
    {Adopt_Spouse_Requested, Adopt_Spouse_Accepted, {}, chat<Tab::Child>},
    {Adopt_Child_Accepted, Adopt_Child_Accepted, {}, chat<Tab::Family>},
    {Adopt_Child_Refuse, Adopt_Child_Request_Refuse, {}, chat<Tab::Child>},
};

}  // namespace

void IngamePushManager::DoExecute(const Text& id) {
  auto* found = storedList_.find([&](auto& notice) { return notice.id == id; });
  if (!found) return;
  auto notice = *found;  // a copy, since the window may remove the notice
  auto way = std::ranges::find_if(ways, [&](auto& way) { return notice.type >= way.first && notice.type <= way.last; });
  bool isLocked =
      way != std::end(ways) && way->lock != ContentLockType::None && ContentsLockManager::isLocked(way->lock);
  // A notice whose window is locked, or whose type is in no range, opens nothing but is removed
  // all the same.
  if (way != std::end(ways) && !isLocked) way->go(notice);
  Remove(notice.type);
}

// --- storage: "id;subid;type;data", separated by commas

namespace {

// The percent sign is escaped too, otherwise a text that contains %2C itself would come back as a
// comma. So "5%, a;b" is stored as "5%25%2C a%3Bb".
constexpr std::pair<char, std::string_view> escapes[] = {{'%', "%25"}, {',', "%2C"}, {';', "%3B"}};

std::string escaped(const Text& text) {
  std::string result;
  for (char c : text.view()) {
    auto escape = std::ranges::find(escapes, c, &std::pair<char, std::string_view>::first);
    escape == std::end(escapes) ? result += c : result += escape->second;
  }
  return result;
}
// Goes through the text once and never looks at its own output, so %252C becomes %2C and not a
// comma. A percent sign that starts no known code is kept as it is.
std::string unescaped(std::string_view text) {
  std::string result;
  while (!text.empty()) {
    auto escape = std::ranges::find_if(escapes, [&](auto& one) { return text.starts_with(one.second); });
    bool is = escape != std::end(escapes);
    result += is ? escape->first : text[0];
    text.remove_prefix(is ? escape->second.size() : 1);
  }
  return result;
}

}  // namespace

// An entry has three semicolons even where subid and data are empty, as deserialize() demands four
// parts. The type needs no escaping, since its name has no separators. removedList_ and
// achievementSteps_ aren't part of the stored text.
Text IngamePushManager::serialize() {
  std::string all;
  for (auto& notice : storedList_)
    all += format("{0}{1};{2};{3};{4}", all.empty() ? "" : ",", escaped(notice.id), escaped(notice.subid), notice.type,
                  escaped(notice.data));
  return all;
}

void IngamePushManager::deserialize() {
  // Cleared first, so a character without stored notices doesn't keep those of the previous one.
  storedList_ = empty;
  auto stored = ClientSaveData::HeroDependency::Get<IngamePushManager>(Session::teamId());
  if (stored.isEmpty()) return;
  for (auto entry : split(stored, ",")) {
    auto parts = split(entry, ";");
    PushType type;
    if (parts.size() != 4 || !tryParseEnum(parts[2], false, type)) {
      Logger::warning(format("A stored notice is damaged: {0}", entry));
      continue;
    }
    auto data = unescaped(parts[3]);
    // Added without store(), so loading plays no sound and raises no event. Empty data becomes
    // absent again, which RemoveByData() tests for.
    storedList_.add({type, unescaped(parts[0]), unescaped(parts[1]), data.empty() ? Text() : Text(data)});
  }
}

void IngamePushManager::OnLogIn(const Ref<TeamInfo>&) {
  deserialize();
  NotifierManager::Notify(NotifierManager::NotifyType::IngamePush);  // replaces the count of the previous character
}

void IngamePushManager::save() {
  // Writes nothing while teamId() is 0, as there is no character to store the list for.
  if (auto team = Session::teamId()) ClientSaveData::HeroDependency::Set(team, *this);
}

}  // namespace Kelvo
