#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Relation of a unit to the hero, which determines the options that apply to its plate.
ENUM(HudTypeSub, Me, Other, Party, Guild, Union, OtherGuild, WeakenMob, NormalMob, StrongerMob, StrongestMob, Default,
     Company, Guard, Observer);

// A plate that options can hide. Implemented by components.
class IVisibleHUD {
 public:
  virtual ~IVisibleHUD() = default;
  virtual void RefreshHudType() = 0;
  virtual HudTypeSub GetHudType() const = 0;
  virtual void SetVisible(bool visible) = 0;
};

// Shows and hides plates according to the options.
class HUDVisibleManager : public Module<HUDVisibleManager> {
 public:
  ENUM(HudObjectType, none, monster, pet);  // `none` means all other units
  ENUM(HudVisibleState, HideAll, OnlyParty, ShowAll);

  // Owner of a plate, as far as the options distinguish it.
  ENUM(Owner, Fighter, Monster, MyPet, OtherPet, Unknown);
  struct Choice {
    HudVisibleState state{};
    bool hidePlayer = false;
    bool monsterHudActive = true;
    bool petHudActive = true;
  };
  static bool isVisible(Owner owner, HudTypeSub relation, const Choice& choice);

  void subscribe(Live<IVisibleHUD> hud);  // also shows or hides the plate
  void unsubscribe(Live<IVisibleHUD> hud);
  bool isVisible(IVisibleHUD& hud) const;
  void SetState(HudObjectType type);  // applies the options again

  Routine Init() override;
  void Release() override { _huds.clear(); }

 private:
  List<Live<IVisibleHUD>> _huds = empty;
};

}  // namespace Kelvo
