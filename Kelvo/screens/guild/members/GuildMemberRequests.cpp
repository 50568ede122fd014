/*
 * Sends rank changes and dismissals of guild members to the server, directly or after a question.
 * The asking functions end in changeRank or ban once the player confirms, and both of these pass
 * their message to send, which runs onReply when the answer arrives.
 */
#include "Kelvo/screens/guild/members/GuildMemberRequests.h"

#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"

namespace Kelvo::GuildMemberRequests {

using MemberType = GuildSchema::MemberType;

template <class M>
static void send(const Ref<M>& request, Callback<> onReply) {
  // The reply's content is dropped, so callers learn only that it came. No error callback is
  // passed along.
  Callback<typename M::Result&> answered = [onReply](auto&) {
    if (onReply) onReply();
  };
  NetMsgExtension::RequestWithLock(request, answered);
}

void changeRank(uint64_t memberId, MemberType rank, bool degrade, Callback<> onReply) {
  auto request = make<GuildChangeMemberClassType>();
  request->memberId = memberId;
  request->type = rank;
  request->degrade = degrade;
  send(request, onReply);
}

void ban(uint64_t memberId, Callback<> onReply) {
  auto request = make<GuildBanMember>();
  request->memberId = memberId;
  send(request, onReply);
}

void askToChangeRank(const GuildMemberInfo& member, MemberType rank, Callback<> onReply) {
  bool handsOver = rank == MemberType::Master;
  auto question = handsOver ? "guild.changemembertype_master.confirm" : "guild.changemembertype.confirm";
  // Copies the id, since the reference to the member may no longer be valid when the player
  // answers.
  MessageWindow::ask(question, [=, id = member.teamId] {
    changeRank(id, rank, false, onReply);
    // Runs as soon as the request is sent, without waiting for the reply. The window may have been
    // closed meanwhile, hence the test.
    if (handsOver && GuildWindow::instance) GuildWindow::instance->showGuild(0);
  });
}

void askToBan(const GuildMemberInfo& member, Callback<> onReply, Callback<> onConfirmed) {
  MessageWindow::ask("guild.banmember.confirm", [=, id = member.teamId] {
    ban(id, onReply);
    // Marks the player's consent, not the server's; onReply follows the answer.
    if (onConfirmed) onConfirmed();
  });
}

}  // namespace Kelvo::GuildMemberRequests
