#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class CombatantChatBalloonTable;
struct CombatantChatData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class Combatant;

// Lets a fighter say something now and then, and when it dies, if its kind has lines.
class CombatantChatBalloonTrigger : public Component {
 public:
  static void AddTo(Combatant& combatant);
  void onDead();
  void onBegin() override;

 private:
  using Lines = std::pair<Ref<CombatantChatBalloonTable>, Ptr<const CombatantChatData>>;
  static Lines linesOf(const Text& kind);  // in the language of the moment
  Routine talk(float interval);
  void say(const Text& line);

  Live<Combatant> combatant_;
  Text kind_;
};

}  // namespace Kelvo
