#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// What a unit is to the hero.
ENUM(HudTypeSub, Me, Other, Party, Guild, Union, OtherGuild, WeakenMob, NormalMob, StrongerMob, StrongestMob, Default,
     Company, Guard, Observer);

// A plate whose kind the player may hide; a component.
class IVisibleHUD {
 public:
  virtual ~IVisibleHUD() = default;
  virtual void RefreshHudType() = 0;
  virtual HudTypeSub GetHudType() const = 0;
  virtual void SetVisible(bool visible) = 0;
};

// Decides by the options which plates are seen.
class HUDVisibleManager : public Module<HUDVisibleManager> {
 public:
  ENUM(HudObjectType, none, monster, pet);
  void subscribe(Live<IVisibleHUD> hud);
  void unsubscribe(Live<IVisibleHUD> hud);
  bool isVisible(IVisibleHUD& hud) const;
  void SetState(HudObjectType type);  // applies the options again
  Routine Init() override;
};

}  // namespace Kelvo
