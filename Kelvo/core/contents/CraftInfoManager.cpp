/*
 * Indexes recipes by material, so that a screen can list what an item is good for. OnLogIn()
 * builds one index for ordinary recipes and one for event recipes, and GetCraftable() merges and
 * sorts them on request. The lists share their entries, so a recipe enabled by
 * onAvailableChanged() also changes in lists handed out earlier.
 */
#include "Kelvo/core/contents/CraftInfoManager.h"

#include <algorithm>
#include <limits>

#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "Kelvo/core/Session.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {

Routine CraftInfoManager::Init() { co_await nextFrame(); }

static bool has(const CraftInfoManager::Craftables& list, ItemType type) {
  return list.any([&](auto& entry) { return entry->itemType == type; });
}

void CraftInfoManager::OnLogIn(const Ref<TeamInfo>& team) {
  ordinary_.clear();
  ofEvents_.clear();
  for (auto [id, recipe] : Data::table<CraftTable>()->GetAll()) {
    if (recipe->disabled) continue;
    auto& byMaterial = recipe->job == JobType::Event ? ofEvents_ : ordinary_;
    for (auto& material : recipe->materials) {
      auto& list = byMaterial.getOrAdd(material->type, [] { return Craftables(empty); });
      // A hidden recipe is visible only if the character has already learned it.
      bool able = !recipe->hide || (team && team->craft && team->craft->IsAvailable(int(recipe->id)));
      // A recipe that names the same material twice is still listed once.
      if (!has(list, recipe->id)) list.add(make<CraftableData>(recipe->id, able));
    }
  }
}

CraftInfoManager::Craftables CraftInfoManager::GetCraftable(ItemType material) {
  Craftables found = empty;
  if (!Instance) return found;
  for (auto& entry : Instance->ordinary_.get(material)) found.add(entry);
  // Event recipes are filtered at each request, since they can become available or end after the
  // login.
  for (auto& entry : Instance->ofEvents_.get(material))
    if (SpecialInfoManager::Instance && SpecialInfoManager::Instance->isAbleSpecialCraft(entry->itemType))
      found.add(entry);
  auto level = [](const Ref<CraftableData>& entry) {
    auto item = Data::GetItemData(entry->itemType);
    // Recipes whose item has no data go to the end.
    return item ? item->level : std::numeric_limits<int>::max();
  };
  // The stable sort keeps ordinary recipes before event recipes of the same level.
  std::stable_sort(found.begin(), found.end(), [&](auto& a, auto& b) { return level(a) < level(b); });
  return found;
}

void CraftInfoManager::onAvailableChanged() {
  auto team = Session::getTeamInfo();
  if (!team || !team->craft) return;
  for (auto* byMaterial : {&ordinary_, &ofEvents_})
    for (auto [material, list] : *byMaterial)
      for (auto& entry : list)
        if (team->craft->availables.has(int(entry->itemType))) entry->enable = true;
}

}  // namespace Kelvo
