#pragma once
#include "Kelvo/battle/control/PickingTarget.h"
#include "Kelvo/battle/proxies/ClientProxy.h"
#include "Kelvo/core/FrameOrder.h"
#include "KelvoBattleLib/battle/ModeObjects.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

class Combatant;
class ModeObjectHud;
class StormProxyEffect;
class TargetCircleEffect;
class WorldProxy;

// The figure of an entity that isn't a unit. Has a model, a target circle while it is selected, and optionally a HUD.
class ModeObjectProxy : public ClientProxy, public PickingTarget::IHandler {
 public:
  static constexpr float Height = 2;          // height of the HUD above it
  static constexpr Vector3 Size{2.5f, 3, 2};  // size of the box that receives touches
  static constexpr std::string_view flagPath = "Gadget/flag_01.template",
                                    lockAreaPath = "Effect/Common_Effect/Common/fx_siege_lock_area.template";

  void init(Entity& entity, Ref<WorldProxy> worldProxy);
  void showCircle(const Text& circleType);
  void hideCircle();
  Vector3 getHitEffectPos() const { return getPos() + Vector3::up; }
  Live<ModeObjectHud> hud() const { return hud_; }
  Live<Node> model() const { return model_; }

  uint64_t getUid() const override { return entity_->getUid(); }
  Vector3 getPos() const override { return entity_->getPos(); }
  Text getName() const override { return std::to_string(getUid()); }
  void destroy() override;

  Text getTagName() const override { return "Chaos"; }
  PickingTarget::TargetType getTargetType() const override { return PickingTarget::TargetType::Dungeon; }
  void onClick() override {}
  bool isValid() const override { return true; }
  Vector3 getTagPos() const override { return node().worldPos(); }
  Vector3 getTagAddPos() const override { return {0, Height, 0}; }
  void onPicked(bool show) override { show ? showCircle("me") : hideCircle(); }
  void onDestroy() override;

 protected:
  virtual ResourcePath resrcPath() const = 0;
  virtual std::string_view hudPath() const { return {}; }  // empty if it has no HUD
  virtual bool canBePicked() const { return false; }
  virtual void onInit() {}  // called once the model exists
  template <class T>
  T& entityAs() const {
    return static_cast<T&>(*entity_);
  }
  const Ref<WorldProxy>& worldProxy() const { return worldProxy_; }

 private:
  void createHud();
  Routine showHudAfterPause();

  Ref<Entity> entity_;
  Ref<WorldProxy> worldProxy_;
  Live<Node> model_;
  Live<ModeObjectHud> hud_;
  Live<TargetCircleEffect> circle_;
};

// The gate to a chaos dungeon. Tapping it requests to enter.
class ChaosProxy final : public ModeObjectProxy, public IEntityProxy {
 public:
  Text getName() const override { return "CHAOS"; }
  void onClick() override;

 private:
  ResourcePath resrcPath() const override {
    return ResourcePath("Effect/Common_Effect/Common/fx_ChaosDungeon_potal_01.template");
  }
  std::string_view hudPath() const override { return "UI/Combat/ChaosHud.template"; }
  bool canBePicked() const override { return true; }
};

// The flag lies on the ground until it is picked up. Then it is hidden, and follows the hand of its holder.
class FlagProxy final : public ModeObjectProxy, public IFlagProxy {
 public:
  static constexpr auto frameOrder = FrameOrder::CarriedFlags;
  FlagProxy() { operateDist_ = 1; }

  Live<Combatant> holder() const { return holder_; }
  bool isOperatable() const override { return entityAs<Flag>().holder() == 0; }
  void operate(Monster& heroMon, SkillUseHandler& useHandler, int questId, int taskIdx) override;
  Text getTagName() const override { return "Flag"; }
  void OnHolderChanged(uint64_t oldHolder, uint64_t newHolder) override;
  void onLateFrame() override;

 private:
  ResourcePath resrcPath() const override { return ResourcePath(flagPath); }
  std::string_view hudPath() const override { return "UI/Combat/FlagHud.template"; }

  Live<Combatant> holder_;
};

// The goal area to which a team brings the flag.
class FlagGoalAreaProxy final : public ModeObjectProxy, public IEntityProxy {
  ResourcePath resrcPath() const override {
    return ResourcePath("Effect/Common_Effect/Common/fx_siege_goal_area.template");
  }
  bool canBePicked() const override { return true; }
  void onInit() override;
};

// The area where a team waits for the battle to begin.
class StartAreaProxy final : public ModeObjectProxy, public IEntityProxy {
  ResourcePath resrcPath() const override { return ResourcePath(lockAreaPath); }
  void onInit() override;
};

// A tower that can be captured a limited number of times.
class SkyLightTowerProxy final : public ModeObjectProxy, public ISkyLightTowerProxy {
 public:
  bool isOperatable() const override { return entityAs<SkyLightTower>().CheckValid(); }
  void operate(Monster& heroMon, SkillUseHandler& useHandler, int questId, int taskIdx) override;
  void OnRemainCountChanged() override;
  float GetRemainCountRate() const { return entityAs<SkyLightTower>().GetRemainRate(); }
  void Damage();

 private:
  ResourcePath resrcPath() const override { return ResourcePath(flagPath); }
  std::string_view hudPath() const override { return "UI/Combat/SkyLightTowerHud.template"; }
  bool canBePicked() const override { return true; }
};

// The shrinking circle outside of which units take damage.
class StormProxy final : public ModeObjectProxy, public IStormProxy {
 public:
  void Damage() override;
  void onFrame() override;

 private:
  ResourcePath resrcPath() const override { return ResourcePath("Effect/Common_Effect/Common/fx_pk_floor_01"); }
  void onInit() override;

  Live<StormProxyEffect> eff_;
};

// An object that was placed on the ground by an item.
class TempObjectProxy final : public ModeObjectProxy, public IEntityProxy {
  ResourcePath resrcPath() const override;
};

class DropBoxProxy final : public ModeObjectProxy, public IDropBoxProxy {
 public:
  void Damage() override;

 private:
  ResourcePath resrcPath() const override { return ResourcePath(lockAreaPath); }
  bool canBePicked() const override { return true; }
  void onInit() override;
};

// Creates the figure of an entity that isn't a unit: a gate, flag, area, tower, storm or box. Returns null if the
// entity is invisible. The figure becomes the entity's proxy, and WorldProxy destroys it when the entity is removed.
Live<ClientProxy> createModeObjectProxy(Entity& entity, WorldProxy& worldProxy, Node& parent);

}  // namespace Kelvo
