/*
 * Get takes a plate out of the list for its type, so the pool doesn't know plates in use until
 * Release puts them back. Reserve fills the lists by creating plates and releasing them at once.
 * Changes of the battle stage fill the player list before a castle battle and destroy the waiting
 * plates when no field follows.
 */
#include "Kelvo/battle/hud/CombatantHudPool.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"

namespace Kelvo {

using HudType = CombatantHud::HudType;

Routine CombatantHudPool::Init() { co_return; }
Live<Node> CombatantHudPool::hudRoot() { return MainUI::hudRoot(); }

List<Live<CombatantHud>>& CombatantHudPool::getPool(HudType type) {
  return poolTable.getOrAdd(type, [] { return List<Live<CombatantHud>>(empty); });
}

Live<CombatantHud> CombatantHudPool::create(HudType type, Live<Node> parent) {
  auto path = type == HudType::Player ? playerPath : type == HudType::Boss ? bossPath : monsterPath;
  if (!AssetLoader::Instance) return nullptr;
  auto hud = AssetLoader::Instance->LoadUI<CombatantHud>(ResourcePath(path), parent, true);
  if (hud) hud->type = type;
  return hud;
}

void CombatantHudPool::Reserve() {
  if (!layerNames().contains("UI")) layerNames().add("UI");
  setLayer(node(), layerNamed("UI"));
  Reserve(HudType::Player, 50);
  Reserve(HudType::Monster, 10);
}

void CombatantHudPool::Reserve(HudType type, int size) {
  for (int i = 0; i < size; ++i)
    if (auto hud = create(type, hudRoot())) Release(*hud);
}

Live<CombatantHud> CombatantHudPool::Get(HudType type) {
  // A plate can be destroyed while it waits, so dead handles are dropped until a living one turns
  // up.
  for (auto& pool = getPool(type); !pool.isEmpty();) {
    auto hud = pool.last();
    pool.removeAt(pool.size() - 1);
    if (!hud) continue;
    if (hud->node().parent() == node()) hud->node().setScale(Vector3::one);
    return hud;
  }
  return create(type, hudRoot());
}

void CombatantHudPool::Release(CombatantHud& hud) {
  auto& pool = getPool(hud.type);
  if (!hud.isAlive() || pool.contains(hud)) return;
  pool.add(hud);
  UIFollowTarget::StopFollow(hud);
}

void CombatantHudPool::ClearPools() {
  // The table is emptied first, so a Release during the destruction can't alter the lists being
  // walked.
  for (auto [type, pool] : std::exchange(poolTable, empty))
    for (auto& hud : pool)
      if (hud) destroyNow(hud->node());
}

void CombatantHudPool::OnBattleStageInit(Ptr<const FieldData> fieldData) {
  // getPool adds a list even for a mere Get, so a pool already used reserves nothing here until
  // ClearPools.
  if (fieldData && poolTable.isEmpty() && AssetLoader::Instance && fieldData->type == BattleType::CastleBattle)
    Reserve(HudType::Player, 100);
}

void CombatantHudPool::OnBattleStageRelease(SceneType, Ptr<const FieldData> nextField) {
  if (!nextField) ClearPools();
}

}  // namespace Kelvo
