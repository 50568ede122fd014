#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"

// Coming into a field, and what a player does there.
namespace host {

static Ref<EnterBattleState::Result> enterBattleState(Visitor& visitor, const EnterBattleState&) {
  if (!visitor.team) throw Refusal("not_in_battlestate");
  auto& field = visitor.host.field(visitor.team->team->savedFieldId);
  visitor.leaveField();
  field.enter(
      visitor.team, [&visitor](auto& message) { visitor.Send(message); },
      [&visitor] { visitor.host.accounts.save(*visitor.account); });
  visitor.field = &field;
  auto reply = make<EnterBattleState::Result>();
  auto param = visitor.seal(*field.param());
  reply->buf = Bytes(param.begin(), param.end());
  reply->length = int(param.size());
  reply->snapshot = field.snapshot();
  reply->channelNumber = 0;
  return reply;
}

Handlers worldHandlers() { return handlers<enterBattleState>(); }

}  // namespace host
