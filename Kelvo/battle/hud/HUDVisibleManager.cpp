/*
 * Decides which units show their overhead display, from the player's options and the relation to
 * the unit. subscribe() applies the decision at once, and SetState() applies it again to one
 * group. Both go through the member isVisible(), which collects the owner, the relation and the
 * options for the static rule.
 */
#include "Kelvo/battle/hud/HUDVisibleManager.h"

#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/OptionManager.h"

namespace Kelvo {

namespace {

using Manager = HUDVisibleManager;

Manager::Owner ownerOf(IVisibleHUD& hud) {
  if (auto* fighter = dynamic_cast<CombatantHud*>(&hud))
    return fighter->type == CombatantHud::HudType::Monster ? Manager::Owner::Monster : Manager::Owner::Fighter;
  auto* pet = dynamic_cast<HudBase<PetProxy>*>(&hud);
  if (!pet) return Manager::Owner::Unknown;
  // Without a world, every pet counts as someone else's.
  bool mine = WorldProxy::instance && WorldProxy::instance->isMyPet(pet->proxy);
  return mine ? Manager::Owner::MyPet : Manager::Owner::OtherPet;
}

Manager::HudObjectType groupOf(Manager::Owner owner) {
  switch (owner) {
    case Manager::Owner::Monster:
      return Manager::HudObjectType::monster;
    case Manager::Owner::MyPet:
    case Manager::Owner::OtherPet:
      return Manager::HudObjectType::pet;
    // Fighters and unknown displays share the group none.
    default:
      return Manager::HudObjectType::none;
  }
}

// Without an OptionManager, the state is HideAll, which hides fighters; monsters and pets still
// follow their own options.
Manager::Choice choice() {
  auto& options = OptionManager::options();
  return {
      .state = OptionManager::Instance ? Manager::HudVisibleState(options.hudvisible.get())
                                       : Manager::HudVisibleState::HideAll,
      .hidePlayer = OptionManager::Instance && OptionManager::Instance->IsHidePlayer(),
      .monsterHudActive = options.monsterHudVisible.get() == 1,
      .petHudActive = options.petHudVisible.get() == 1,
  };
}

}  // namespace

bool HUDVisibleManager::isVisible(Owner owner, HudTypeSub relation, const Choice& choice) {
  // Comes first, so observers are hidden whatever the options say.
  if (relation == HudTypeSub::Observer) return false;
  switch (owner) {
    case Owner::Monster:
      return choice.monsterHudActive;
    case Owner::MyPet:
      return choice.petHudActive;
    case Owner::OtherPet:
      return choice.petHudActive && !choice.hidePlayer;
    case Owner::Unknown:
      return false;
    case Owner::Fighter:
      break;
  }
  if (choice.state == HudVisibleState::HideAll) return false;
  // The player's own display ignores hidePlayer and is hidden only by HideAll. A party member
  // under OnlyParty is still hidden if hidePlayer is set.
  if (relation == HudTypeSub::Me) return true;
  if (choice.state == HudVisibleState::OnlyParty && relation != HudTypeSub::Party) return false;
  return !choice.hidePlayer;
}

bool HUDVisibleManager::isVisible(IVisibleHUD& hud) const {
  // The relation must be brought up to date before GetHudType() is read.
  hud.RefreshHudType();
  return isVisible(ownerOf(hud), hud.GetHudType(), choice());
}

void HUDVisibleManager::subscribe(Live<IVisibleHUD> hud) {
  if (!hud) return;
  // Subscribing twice adds no second entry but applies the visibility again.
  if (!_huds.contains(hud)) _huds.add(hud);
  hud->SetVisible(isVisible(*hud));
}

void HUDVisibleManager::unsubscribe(Live<IVisibleHUD> hud) { _huds.remove(hud); }

void HUDVisibleManager::SetState(HudObjectType type) {
  // Iterates over a copy, so that a display may subscribe or unsubscribe during SetVisible().
  for (auto hud : List<Live<IVisibleHUD>>(_huds))
    if (hud && groupOf(ownerOf(*hud)) == type) hud->SetVisible(isVisible(*hud));
  if (type != HudObjectType::pet || !WorldProxy::instance) return;
  // The hero's pet is also told directly, by its own option alone.
  if (auto pet = WorldProxy::instance->heroPet()) pet->SetHudVisible(choice().petHudActive);
}

Routine HUDVisibleManager::Init() { co_await nextFrame(); }

}  // namespace Kelvo
