#pragma once
#include "Kelvo/battle/hud/HudBase.h"
#include "Kelvo/battle/hud/HUDVisibleManager.h"
#include "Kelvo/battle/proxies/Combatant.h"

namespace Kelvo {

// A fighter's name, guild and health, and the numbers that rise from him.
class CombatantHud : public HudBase<Combatant>, public IVisibleHUD {
 public:
  ENUM(HudType, Player, Boss, Monster, NPC, Pet, Chaos);
  HudType type{};

  void activate(bool show);  // after its fighter has been shown or hidden
  void Refresh();            // its bars, in each frame
  void SetDirty();
  void setNameAlpha(float alpha);
  void showHitInfo(Live<ClientProxy> attacker, const DamageInfo& dmgInfo);
  void showHeal(float amount, bool isFriend);
  void setHighlight();
  void onAddState(MonsterState& state, bool showText);
  void onRemoveState(MonsterState& state);

  void RefreshHudType() override;
  HudTypeSub GetHudType() const override;
  void SetVisible(bool visible) override;
};

}  // namespace Kelvo
