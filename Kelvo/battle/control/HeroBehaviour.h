#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class HeroController;
class SkillUseHandler;

// Base of what the hero does by himself for a while. It may go on in the next field, with the next controller.
class HeroBehaviour : public Object {
 public:
  ENUM(Status, Processing, Completed, Failed);

  bool started = false;
  Text onlyIn;                              // a field: it ends with the hero's stay there
  Callback<bool /*completed*/> onFinished;  // not when another behaviour takes its place

  virtual bool alertAutoMove() const { return false; }  // tells the player that the hero is on his way
  virtual bool canRideVehicle() const { return true; }
  virtual bool autoAttack() const { return true; }
  virtual Text alertAutoWarpToField() const { return {}; }  // where a paid warp would save the way
  virtual float GetAutoMoveRemainDist(Monster& /*hero*/) { return 0; }
  static bool isPlayerBusy();             // with something that a hero on the move would spoil
  virtual bool checkIdle(Monster& hero);  // he stands, nobody steers him, and the player looks at the game
  virtual Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) = 0;
  virtual void start(Monster& hero, SkillUseHandler& useHandler, HeroController& controller);
  virtual void stop(Monster* hero, SkillUseHandler& useHandler);
  Status update(Monster& hero, SkillUseHandler& useHandler) { return action(hero, useHandler, checkIdle(hero)); }

  // The next field on the way; none when there is no way.
  static std::optional<Text> GetNextFieldId(const FieldData& start, const Text& goalFieldId);

 protected:
  std::optional<Text> getNextFieldIdCache(const FieldData& start, const Text& goalFieldId);  // keeps the last answer

 private:
  Ptr<const FieldData> lastStart_;
  Text lastGoal_;
  std::optional<Text> lastNext_;
};

}  // namespace Kelvo
