#include "host/Field.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"

// Quests, and what they set off.
namespace host {

// The others' clients show it, too. His own has done so.
static void activateTrigger(Visitor& visitor, const ActivateTrigger& request) {
  auto news = make<ActivateTrigger::Notify>();
  news->teamId = visitor.hero().getUid();
  news->triggerIndex = request.triggerIndex;
  visitor.field->tellAll(news, news->teamId);
}

Handlers questHandlers() { return handlers<activateTrigger>(); }

}  // namespace host
