/*
 * Works out where an item can be obtained, and gives each source a text and a click action.
 * GetAcquirableDatas() answers from a cache; on a miss build() takes the item's recipe, scans the
 * whole field table for drops, bosses, gathering points and shops, and sorts what it found. A
 * source keeps ids and looks up its recipe or field again when used. Its text and click therefore
 * follow the team's present level, while the list and its order stay as they were when cached.
 */
#include "Kelvo/core/contents/AcquirableInfoManager.h"

#include <algorithm>

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftWindow.h"
#include "Kelvo/screens/store/StoreLockManager.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "Kelvo/world/maps/WorldMapWindow.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AcquirableInfoManager::AcquirableData)

using Source = AcquirableInfoManager::AcquirableData;
using Resource = ResourceData::ResourceType;

// Leaves fieldId empty, just as the field constructor leaves craftId at its zero value. The
// methods tell the two kinds apart by contentType and by which lookup succeeds.
Source::AcquirableData(const CraftData& recipe) : contentType(ContentType::Craft), craftId(recipe.id) {}
Source::AcquirableData(const FieldData& field) : contentType(field.GetContentType()), fieldId(field.id) {}

Ptr<const CraftData> Source::craft() const { return Data::row<CraftTable>(craftId); }
Ptr<const FieldData> Source::field() const { return Data::row<FieldTable>(fieldId); }

// Leaves out the recipe flag, so addOnce() treats two sources that differ in nothing else as one.
bool operator==(const Source& a, const Source& b) {
  return a.contentType == b.contentType && a.craftId == b.craftId && a.fieldId == b.fieldId &&
         a.fieldBossRaceType == b.fieldBossRaceType && a.npcId == b.npcId && a.resourceType == b.resourceType;
}

// --- text and click of a source

static bool hasLevelFor(const CraftData& recipe) {
  // Without a team the level counts as too low.
  auto team = Session::getTeamInfo();
  return team && team->team->GetJobLevel(recipe.job) >= recipe.reqJobLevel;
}

Text Source::BuildString() const {
  // Uses getFormat(), since Korean particles depend on the names.
  auto text = [](std::string_view key, const auto&... values) {
    return LocalStringMgr::getFormat("acquirables", key, {values...});
  };
  // Availability is tested before the level. With reqJobLevel 10, a team at level 9 gets
  // craft_reqlv and one at level 10 gets craft, but an unavailable recipe gets craft_hide at
  // either level.
  if (auto recipe = craft(); recipe && contentType == ContentType::Craft)
    return text(!isAvailable()         ? "craft_hide"
                : hasLevelFor(*recipe) ? "craft"
                                       : "craft_reqlv",
                MonsterDescTool::BuildJobName(recipe->job), recipe->reqJobLevel);
  auto place = field();
  if (!place) return LocalStringMgr::getString("contentsunlock", toText(contentType), true);
  auto name = FieldDescTool::buildFieldName(fieldId);
  // From here the first detail that is set decides the text: resource, seller, field boss, and at
  // last the plain field.
  if (resourceType != Resource::none) return text(toText(resourceType), name);
  // Here recipe is the member flag again, since the local pointer of that name ended with the if
  // above.
  if (auto seller = place->findNpc(npcId))
    return text(recipe ? "npcshoprecipe" : "npcshop", name, LobbyNpc::doGetName(*seller));
  if (!fieldBossRaceType.isAbsent()) return text("fieldboss", name, MonsterDescTool::BuildName(fieldBossRaceType));
  return text("field", name);
}

bool Source::isAvailable() const {
  if (auto recipe = craft(); recipe && contentType == ContentType::Craft)
    return recipe->IsAvailable(Ptr<const TeamInfo>(Session::getTeamInfo().get()));
  auto place = field();
  // A source whose field isn't found counts as available, and so does a field while there is no
  // session.
  return !place || !Session::instance || Session::instance->IsAvailableField(place);
}

void Source::OnClick() const {
  if (auto recipe = craft(); recipe && contentType == ContentType::Craft) {
    // The text names the missing level or recipe.
    if (!isAvailable() || !hasLevelFor(*recipe)) return Toast::ShowMsg(BuildString());
    if (ContentsLockManager::isLocked(ContentLockType::Craft)) return;
    // A craft window that is already active must get these flags before it is opened again below.
    if (auto window = WindowManager::get<ItemCraftWindow>(false); window && window->isActive())
      window->dontCraftMaterialStackClearTabs = window->dontCraftMaterialStackClearSubTabs = true;
    MenuWindow::open<ItemCraftWindow>(ContentType::Craft, false, recipe);
    return;
  }
  auto place = field();
  if (!place) return;
  if (!place->isField()) return Toast::ShowMsg(LocalStringMgr::getString("acquirables", "gotodungeon"));
  WindowManager::open<WorldMapWindow>(false, fieldId);
}

// --- finding the sources

static void addOnce(AcquirableInfoManager::Sources& sources, Ref<Source> source) {
  if (!sources.any([&](auto& other) { return *other == *source; })) sources.add(std::move(source));
}

static bool gives(const Text& rewardId, const ItemData& item) {
  // An empty reward id gives nothing and isn't looked up.
  return !rewardId.isEmpty() && Data::table<RewardTable>()->IsIncludedInReward(rewardId, item);
}

static Ref<Source> gatheredAt(const NpcPointData& point, const FieldData& field, const ItemData& item) {
  // An empty result means that this point is no source; the caller tests for it.
  if (point.isForQuest() || (point.npcType != NpcType::Resource && point.npcType != NpcType::FishingPoint)) return {};
  auto resource = Data::row<ResourceTable>(point.resourceId);
  if (!resource || !gives(resource->reward, item)) return {};
  auto source = make<Source>(field);
  source->resourceType = resource->type;
  return source;
}

static Ref<Source> soldBy(const NpcPointData& point, const FieldData& field, const ItemData& item) {
  if (point.isForQuest() || point.npcType != NpcType::NpcShop) return {};
  auto goods = Data::table<StoreTable>()->findByMenuCategory(point.shopCategory,
                                                             toText(KelvoBuildSetting::currentSetting().buildStage));
  if (StoreLockManager::Instance) goods = StoreLockManager::Instance->checkLocked(goods);
  // A row counts if it sells the item itself or if its first reward contains the item. The first
  // such row alone decides the recipe flag.
  auto sold = goods.find([&](auto& row) { return row->itemType == item.id || gives(row->rewardId1, item); });
  if (!sold) return {};
  auto source = make<Source>(field);
  source->npcId = point.id;
  source->recipe = (*sold)->category == StoreCategory::CraftRecipe;
  return source;
}

// Adds at most one source for the field in general, one for a field boss and one for gathering,
// but one for each different shop NPC that sells the item.
void AcquirableInfoManager::addFieldSources(Sources& sources, const FieldData& field, const ItemData& item) {
  auto drops = [&](const SpawnPointData& point) {
    auto spawn = point.spawnInfoData();
    return spawn && Data::table<RewardTable>()->IsIncludedInReward(*spawn, item);
  };
  Set<Text> known = empty;  // avoids checking the same monster for each of its many spawn points
  // Set::add() tells whether the id was new, so 40 spawn points with the same id cost one reward
  // check. This needs isNew() to stand before drops() in the search below.
  auto isNew = [&](const Text& spawnInfoId) { return !spawnInfoId.isEmpty() && known.add(spawnInfoId); };
  // Drops and bosses of a quest dungeon don't count, but its gathering points and shops are still
  // examined below.
  if (!field.isQuestDungeon()) {
    if (Data::table<FieldRewardTable>()->IsIncluded(field.id, item) ||
        field.spawns.any([&](auto& point) { return isNew(point->spawnInfoId) && drops(*point); }))
      addOnce(sources, make<Source>(field));
    if (auto boss = field.fieldBosses.find([&](auto& point) { return drops(*point); })) {
      auto source = make<Source>(field);
      source->fieldBossRaceType = (*boss)->race();
      addOnce(sources, source);
    }
  }
  // The first point that yields the item stands for the whole field; later ones are no longer
  // tested, even if their resource type differs.
  bool gathered = false;
  for (auto& point : field.npcs) {
    if (auto source = gathered ? nullptr : gatheredAt(*point, field, item)) {
      addOnce(sources, source);
      gathered = true;
    }
    if (auto source = soldBy(*point, field, item)) addOnce(sources, source);
  }
}

AcquirableInfoManager::Sources AcquirableInfoManager::build(ItemType itemType) {
  Sources sources = empty;
  // A recipe is looked up by the id of the item it makes.
  auto recipe = Data::row<CraftTable>(itemType);
  auto special = SpecialInfoManager::Instance;
  // Recipes of the Event job count only while the special manager allows them, so they are left
  // out if there is no such manager.
  if (recipe && !recipe->disabled &&
      (recipe->job != JobType::Event || (special && special->isAbleSpecialCraft(itemType))))
    sources.add(make<Source>(*recipe));
  if (auto item = Data::GetItemData(itemType))
    for (auto [id, field] : Data::table<FieldTable>()->GetAll()) addFieldSources(sources, *field, *item);

  // Builds each text once up front, since a sort compares the same source several times and
  // BuildString() reads tables.
  std::vector<std::pair<std::string, Ref<Source>>> texts;
  for (auto& source : sources) texts.emplace_back(source->BuildString().str(), source);
  std::ranges::stable_sort(texts, [](auto& a, auto& b) {
    return std::tie(a.second->contentType, a.first) < std::tie(b.second->contentType, b.first);
  });
  // The pairs in texts still hold the sources, so clearing the list doesn't lose them.
  sources.clear();
  for (auto& [text, source] : texts) sources.add(source);
  return sources;
}

AcquirableInfoManager::Sources AcquirableInfoManager::GetAcquirableDatas(ItemType itemType) {
  if (!Instance) return empty;
  // Shop locks and event recipes are judged when the entry is built. A later change shows up once
  // invalideCache() or OnLowMemory() has dropped the entry.
  return Instance->cached_.getOrAdd(itemType, [&] { return build(itemType); });
}

Routine AcquirableInfoManager::Init() { co_await nextFrame(); }

}  // namespace Kelvo
