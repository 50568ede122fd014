#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class CombatantChatBalloonTable;
struct CombatantChatData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class Combatant;

// Shows chat balloons with the lines of a unit's race, from time to time and on its death.
class CombatantChatBalloonTrigger : public Component {
 public:
  static void AddTo(Combatant& combatant);
  void onDead();
  void onBegin() override;

 private:
  using Lines = std::pair<Ref<CombatantChatBalloonTable>, Ptr<const CombatantChatData>>;
  static Lines linesOf(const Text& kind);  // in the current language; the second is null if there are no lines
  Routine talk(float interval);
  void say(const Text& line);

  Live<Combatant> combatant_;
  Text kind_;
};

}  // namespace Kelvo
