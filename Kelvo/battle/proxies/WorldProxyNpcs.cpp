/*
 * Creates the NPC figures and triggers of a field for WorldProxy, and decides on release whether
 * the figures are destroyed or handed to the next battle. loadNpc asks the cache first and
 * otherwise joins the points of the field with the settings found in the stage. releaseNpcs fills
 * or empties that cache, whose key is the id of the field. Event shops share npcs_ with the other
 * NPCs but keep their points in shopPoints_, and the quest methods walk through npcs_.
 */
#include "engine/scene/Scene.h"
#include "Kelvo/battle/hud/NpcHud.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/proxies/WorldRules.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/field/FieldTriggerManager.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/npcs/CachedNpcParent.h"
#include "KelvoBattleLib/battle/EventShop.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

// The NPCs of a field. They aren't entities of the simulated world, but placed by the level designers. Creating them
// takes long, so they are cached while the same field is rebuilt.
namespace Kelvo {

static bool isAlwaysBuilt(NpcType type) {
  switch (type) {
    case NpcType::Normal:
    case NpcType::WarpPointIn:
    case NpcType::Resource:
    case NpcType::FishingPoint:
    case NpcType::Operate:
    case NpcType::NpcShop:
    case NpcType::CastleBattleTowerPoint:
    case NpcType::Identify:
    case NpcType::Sell:
    case NpcType::FamilyShop:
      return true;
    default:
      return false;
  }
}

// Returns a new list, so the shop points of the running battle don't end up in the field's own
// table. They are added just for the very field object that this battle uses, compared by address.
List<Ref<const NpcPointData>> WorldProxy::npcPointsOf(const FieldData& field) {
  auto points = field.npcs;
  if (instance && instance->fieldData() == &field) points.addAll(instance->shopPoints_);
  return points;
}

void WorldProxy::loadNpc() {
  if (LoadFromCachedNpcs()) return;
  npcParent_ = create("npcs", setup_.parent.get());
  auto stage = battleStage();
  if (!stage) return;
  auto settings = stage->node().getBelow<FieldSettingNpc>(true);
  auto& field = *fieldData();
  auto points = field.npcs;
  // Without a camera the angle is 0, which puts large z first: a point at z 4 is created before
  // one at z -5.
  WorldRules::sortByView(points, BattleCamera::instance ? BattleCamera::instance->GetDafaultViewConfig().angle : 0);
  for (auto& point : points) {
    auto setting = std::ranges::find_if(settings, [&](auto& each) { return each->node().name == point->id.view(); });
    if (setting == settings.end() || point->npcType == NpcType::EventShop) continue;
    if (!isAlwaysBuilt(point->npcType) && !(*setting)->hasSomethingToPlay()) continue;
    // An NPC that fails is logged and left out, and the loop goes on. If two points share an id,
    // the figure created first stays.
    try {
      if (npcs_.has(point->id)) throw Error("Duplicate NPC id");
      if (auto npc = LobbyNpc::create(point, *npcParent_, *setting, *stage)) npcs_.add(point->id, npc);
    } catch (...) {
      Logger::exception(format("[{0}] {1}", field.id, point->id));
    }
  }
}

void WorldProxy::loadTriggers() {
  auto stage = battleStage();
  if (!stage) return;
  auto triggers = stage->node().getBelow<FieldSettingTrigger>(true);
  if (triggers.empty()) return;
  triggerMgr_ = create("triggerManager", setup_.parent.get()).add<FieldTriggerManager>();
  triggerMgr_->Init(*this, List<Live<FieldSettingTrigger>>(triggers.begin(), triggers.end()));
}

// --- caching for the same field

void WorldProxy::SetCachedNpcs() {
  auto& group = *npcParent_;
  // Takes the group out of the battle's node, so that it isn't destroyed along with it, and lets
  // it outlive the change of scene.
  group.setParent(nullptr, true);
  group.setActive(false);
  keepAcrossScenes(group);
  auto& cached = group.add<CachedNpcParent>();
  cached.fieldId = fieldData()->id;
  cached.npcs = std::exchange(npcs_, empty);
  CachedNpcParent::instance = cached;
  for (auto [id, npc] : cached.npcs)
    if (auto hud = npc ? npc->hud() : nullptr) hud->destroy();
}

bool WorldProxy::LoadFromCachedNpcs() {
  auto cached = CachedNpcParent::instance;
  if (!cached) return false;
  // A dungeon leaves the cache as it is, so going from a field to a dungeon and back finds the
  // same NPCs again. Entering a different field destroys them.
  if (cached->fieldId != fieldData()->id) {
    if (fieldData()->isField()) ClearCachedNpcs();
    return false;
  }
  npcParent_ = cached->node();
  npcParent_->setParent(setup_.parent.get(), true);
  npcParent_->setActive(true);
  npcs_ = cached->npcs;
  for (auto [id, npc] : npcs_)
    if (npc) npc->Reset();
  // Removes the component alone. Its node lives on as npcParent_, and the NPCs were taken over
  // into npcs_ before.
  destroyNow(*cached);
  return true;
}

static void destroyAll(Dict<Text, Live<LobbyNpc>>& npcs) {
  for (auto [id, npc] : npcs)
    if (npc) npc->destroy();
  npcs.clear();
}

void WorldProxy::ClearCachedNpcs() {
  auto cached = CachedNpcParent::instance;
  if (!cached) return;
  destroyAll(cached->npcs);
  destroyNow(cached->node());
}

// A field that is rebooting hands its NPCs to the cache. Without a reboot it destroys them and the
// cache as well, while a dungeon destroys its own NPCs and keeps the cache for the return to the
// field.
void WorldProxy::releaseNpcs(bool rebooting) {
  // The server sends event shops again.
  for (auto [id, npc] : npcs_)
    if (auto* shop = dynamic_cast<EventShopProxy*>(npc.get())) {
      RemoveEventShopProxy(*shop);
      shop->destroy();
    }
  bool isField = !fieldData() || fieldData()->isField();
  if (isField && rebooting) {
    if (npcParent_) SetCachedNpcs();
    return;
  }
  if (isField) ClearCachedNpcs();
  destroyAll(npcs_);
}

// --- event shops

void WorldProxy::AddEventShopProxy(EventShopProxy& proxy) {
  auto point = proxy.npcPoint();
  shopPoints_.add(point);
  if (auto& id = proxy.eshop()->ID(); !npcs_.has(id)) npcs_.add(id, proxy);
  if (MainUI::instance)
    MainUI::instance->RefreshMinimap(
        *proxy.eshop(), true, [point](MinimapMark& mark) { MinimapWidget::ApplyShopTypeInfoToMark(*point, mark); });
}

void WorldProxy::RemoveEventShopProxy(EventShopProxy& proxy) {
  npcs_.remove(proxy.eshop()->ID());
  shopPoints_.remove(proxy.npcPoint());
  if (MainUI::instance) MainUI::instance->RefreshMinimap(*proxy.eshop(), false);
}

// --- quests

void WorldProxy::updateQuestNpcs(const List<Ref<QuestInfo>>& quests, bool cheat) {
  // Clears all links first, since updating one NPC may set the link of another.
  for (auto [id, npc] : npcs_)
    if (npc) npc->showingChild = nullptr;
  for (auto [id, npc] : npcs_)
    if (npc) npc->updateQuest(quests, fieldData()->id, cheat);
}

// Operate points match by their quest and either end of the step: with taskFrom 2 and taskTo 3,
// both task 2 and task 3 fire. Normal NPCs fire once for each matching sequence, and other types
// ignore the event.
void WorldProxy::fireTaskComplete(int questId, int taskId) {
  for (auto [id, npc] : npcs_) {
    auto setting = npc ? npc->setting() : nullptr;
    if (!setting) continue;
    if (npc->npcPoint()->npcType == NpcType::Operate) {
      auto& point = *setting->npcPoint;
      if (questId == point.questId && (taskId == point.taskTo || taskId == point.taskFrom))
        npc->fireTaskComplete(questId, taskId);
    } else if (npc->npcPoint()->npcType == NpcType::Normal) {
      for (auto& seq : setting->npcOperSeqs)
        if (seq.questId == questId && seq.taskIdx == taskId) npc->fireTaskComplete(questId, taskId);
    }
  }
}

}  // namespace Kelvo
