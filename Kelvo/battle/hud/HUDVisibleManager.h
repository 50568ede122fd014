#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Relation of a unit to the hero, by which the player chooses what plates to show.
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
  ENUM(HudObjectType, none, monster, pet);  // none: all other fighters
  ENUM(HudVisibleState, HideAll, OnlyParty, ShowAll);

  // Whose plate it is, and what the player has chosen.
  ENUM(Owner, Fighter, Monster, MyPet, OtherPet, Unknown);
  struct Choice {
    HudVisibleState state{};
    bool hidePlayer = false;
    bool monsterHudActive = true;
    bool petHudActive = true;
  };
  static bool isVisible(Owner owner, HudTypeSub relation, const Choice& choice);

  void subscribe(Live<IVisibleHUD> hud);  // and shows or hides it
  void unsubscribe(Live<IVisibleHUD> hud);
  bool isVisible(IVisibleHUD& hud) const;
  void SetState(HudObjectType type);  // applies the options again

  Routine Init() override;
  void Release() override { _huds.clear(); }

 private:
  List<Live<IVisibleHUD>> _huds = empty;
};

}  // namespace Kelvo
