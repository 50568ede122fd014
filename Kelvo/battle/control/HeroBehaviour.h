#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class HeroController;
class SkillUseHandler;

// Base of longer actions that the hero performs automatically, such as walking to an NPC. A behaviour may continue in
// the next field, with another controller.
class HeroBehaviour : public Object {
 public:
  ENUM(Status, Processing, Completed, Failed);

  bool started = false;
  Text onlyInField;                         // if set, the behaviour ends when the hero leaves this field
  Callback<bool /*completed*/> onFinished;  // not called if another behaviour replaces this one

  virtual bool alertAutoMove() const { return false; }  // whether to notify the player of the automatic movement
  virtual bool canRideVehicle() const { return true; }
  virtual bool autoAttack() const { return true; }
  virtual Text alertAutoWarpToField() const { return {}; }  // field for which a paid warp is offered; empty for none
  virtual float GetAutoMoveRemainDist(Monster& /*hero*/) { return 0; }
  static bool isPlayerBusy();             // whether a window or tutorial is open that a moving hero would disturb
  virtual bool checkIdle(Monster& hero);  // true if the hero stands still, isn't steered, and the player isn't busy
  virtual Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) = 0;
  virtual void start(Monster& hero, SkillUseHandler& useHandler, HeroController& controller);
  virtual void stop(Monster* hero, SkillUseHandler& useHandler);
  Status update(Monster& hero, SkillUseHandler& useHandler) { return action(hero, useHandler, checkIdle(hero)); }

  // Returns the next field on the way, or no value if there is no way.
  static std::optional<Text> GetNextFieldId(const FieldData& start, const Text& goalFieldId);

 protected:
  std::optional<Text> getNextFieldIdCache(const FieldData& start, const Text& goalFieldId);  // caches the last result

 private:
  Ptr<const FieldData> lastStart_;
  Text lastGoal_;
  std::optional<Text> lastNext_;
};

}  // namespace Kelvo
