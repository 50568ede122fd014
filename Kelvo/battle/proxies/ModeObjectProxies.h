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

// The figure of something that isn't a unit: a model, a ring while it is picked, perhaps a plate.
class ModeObjectProxy : public ClientProxy, public PickingTarget::IHandler {
 public:
  static constexpr float Height = 2;          // of what floats above it
  static constexpr Vector3 Size{2.5f, 3, 2};  // in which a finger finds it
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
  virtual std::string_view hudPath() const { return {}; }  // none for most
  virtual bool canBePicked() const { return false; }
  virtual void onInit() {}  // the model is there
  template <class T>
  T& entityAs() const {
    return static_cast<T&>(*entity_);
  }
  const Ref<WorldProxy>& worldProxy() const { return worldProxy_; }

 private:
  void createHud();

  Ref<Entity> entity_;
  Ref<WorldProxy> worldProxy_;
  Live<Node> model_;
  Live<ModeObjectHud> hud_;
  Live<TargetCircleEffect> circle_;
};

// The gate into a chaos dungeon. A tap asks to enter.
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

// The flag lies on the ground or goes with its holder, whose hand it follows unseen.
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

// Where a team brings the flag.
class FlagGoalAreaProxy final : public ModeObjectProxy, public IEntityProxy {
  ResourcePath resrcPath() const override {
    return ResourcePath("Effect/Common_Effect/Common/fx_siege_goal_area.template");
  }
  bool canBePicked() const override { return true; }
  void onInit() override;
};

// Where a team waits for the battle to begin.
class StartAreaProxy final : public ModeObjectProxy, public IEntityProxy {
  ResourcePath resrcPath() const override { return ResourcePath(lockAreaPath); }
  void onInit() override;
};

// A tower that can be captured so many times.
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

// The circle that shrinks.
class StormProxy final : public ModeObjectProxy, public IStormProxy {
 public:
  void Damage() override;
  void onFrame() override;

 private:
  ResourcePath resrcPath() const override { return ResourcePath("Effect/Common_Effect/Common/fx_pk_floor_01"); }
  void onInit() override;

  Live<StormProxyEffect> eff_;
};

// Figure of a thing that an item has put on the ground.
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

// Makes the figure of an entity that isn't a unit: gates, flags, areas, towers, storms, boxes. None for one that isn't
// seen. The entity knows it by its proxy; the mirror of the world destroys it when the entity leaves.
Live<ClientProxy> createModeObjectProxy(Entity& entity, WorldProxy& worldProxy, Node& parent);

}  // namespace Kelvo
