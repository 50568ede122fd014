/*
 * Holds the field party and the dungeon party of the player and keeps whatever shows them up to
 * date. Messages from the server change field_ or dungeon_, and DoInvalidate then redraws the
 * panel, tells the subscribers and refreshes HUD, chat and minimap. Invitations go to the list in
 * the party panel or, without a panel, to a yes/no window; both answer through JoinParty or
 * LeaveParty. init creates the instance, and OnLogIn must follow once a client exists, or no
 * messages arrive.
 */
#include "Kelvo/screens/social/party/PartyManager.h"

#include "engine/scene/Scene.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/hud/CombatantStateHudWidget.h"
#include "Kelvo/battle/hud/HUDVisibleManager.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/party/PartyInviteListWidget.h"
#include "Kelvo/screens/social/party/PartyWidget.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/field/FieldTriggerManager.h"
#include "Kelvo/world/maps/MinimapListStore.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo {

// A second call replaces the manager. The new one has empty subscriptions, so it needs its own
// OnLogIn.
void PartyManager::init() {
  if (instance) destroy(instance->node());
  instance = create("PartyManager").add<PartyManager>();
  keepAcrossScenes(instance->node());
}

// Registers with the client that exists at this moment. Without one it does nothing, so it has to
// be called again later.
void PartyManager::OnLogIn() {
  auto client = GameClient::Instance();
  if (!client) return;
  client->addReceiveFilter(*this);
  client->packets<PartyStateNotify>().add(*this, &PartyManager::onState);
  client->packets<PartyMemberStateNotify>().add(*this, &PartyManager::onMemberState);
  client->packets<PartyMemberLeaveNotify>().add(*this, &PartyManager::onMemberLeft);
  client->packets<PartyInvite::Notify>().add(*this, &PartyManager::onInvited);
  client->packets<PartyInviteCancel::Notify>().add(*this, &PartyManager::onInvitationCancelled);
  client->packets<PartyInviteRejectUser::Notify>().add(*this, &PartyManager::onRefused);
  client->packets<ActivateTrigger::Notify>().add(*this, &PartyManager::onTrigger);
}

Subscription PartyManager::Subscribe(std::function<void(const Members&, const Members&)> listener) {
  // The listener gets the current members at once, before the caller holds the subscription, so it
  // must not rely on that being stored yet. InviteWindow::onBegin, for example, is called back
  // before party_ is set.
  listener(field_, dungeon_);
  return changed_.listen(std::move(listener));
}

// --- members

static auto is(uint64_t teamId) {
  // Builds the condition for looking up a player by id. Null entries never match.
  return [teamId](const Ref<PartyMember>& member) { return member && member->teamId == teamId; };
}

// Being listed is not enough: an entry without a state does not count as a member.
bool PartyManager::isMember(uint64_t teamId) const {
  auto joined = [&](const Members& members) {
    return members.any([&](auto& member) { return member && member->teamId == teamId && member->state; });
  };
  return joined(dungeon_) || joined(field_);
}

// The first entry of the field party is its master, so the order of the list carries meaning and
// must not be changed. The dungeon party plays no part here.
bool PartyManager::IsMaster() const { return !field_.isEmpty() && field_[0]->teamId == Session::teamId(); }
bool PartyManager::IsMaster(const PartyMember& member) const {
  return !field_.isEmpty() && field_[0]->teamId == member.teamId;
}

// Looks in the field party alone. Null means either a stranger or a member whose state is not
// known.
Ref<PartyMemberState> PartyManager::GetState(uint64_t uid) const {
  auto member = field_.getIf(is(uid));
  return member ? member->state : nullptr;
}

float PartyManager::getPartyExpBonus() const {
  // There is no bonus during a dungeon party, without a field party or outside a world.
  if (!dungeon_.isEmpty() || field_.isEmpty() || !WorldProxy::instance) return 0;
  auto battle = WorldProxy::getBattleStateId();
  int here = 0;
  for (auto& member : field_) {
    auto& state = member->state;
    // Adds 1 for a member who is online and in the same battle state as the player. Of three
    // members with one offline and one elsewhere, just one counts.
    here += state && state->online() && state->battleStateId == battle;
  }
  return Data::table<GameParameters>()->party->GetExpBonusRate(here);
}

// --- server messages

void PartyManager::SetMembers(PartyType type, const Members& members) {
  (type == PartyType::Field ? field_ : dungeon_) = members;
  // A new dungeon party brings its tab to the front before the panel is redrawn.
  if (auto panel = widget(); panel && type == PartyType::Dungeon && !members.isEmpty()) panel->SelectDungeonTab();
  DoInvalidate();
}

void PartyManager::SetMemberState(PartyType type, uint64_t teamId, const Ref<PartyMemberState>& state) {
  auto& members = type == PartyType::Field ? field_ : dungeon_;
  // After the player has left, the list is null, and a late state must not bring the party back.
  // An empty list is different and does accept new members.
  if (members.isAbsent()) return;
  auto member = members.getIf(is(teamId));
  if (!member) {
    // Unknown players are appended at the end, so an existing master keeps the first place.
    member = members.add(make<PartyMember>());
    member->teamId = teamId;
  }
  member->state = state;
  DoInvalidate();
}

void PartyManager::RemovePartyMember(PartyType type, uint64_t teamId) {
  auto& members = type == PartyType::Field ? field_ : dungeon_;
  if (teamId != Session::teamId()) {
    if (!members.isAbsent()) members.removeIf(is(teamId));
    return DoInvalidate();
  }
  // Has to be read before the list is cleared, because IsMaster looks at its first entry.
  bool wasMaster = IsMaster();
  // Null instead of empty, so that SetMemberState ignores states still on their way.
  members = nullptr;
  if (type == PartyType::Field) {
    if (ChatClient::Instance) ChatClient::Instance->RemoveChatLogs(ChatType::Party);
    // For a player who was not the master, an open question is closed and a toast says why.
    if (!wasMaster && MessageWindow::isMessageWindowActive()) {
      MessageWindow::CloseWnd();
      Toast::ShowMsg(Toast::Key("partyinvite.expired"));
    }
  }
  DoInvalidate();
}

static void refreshChatWindow() {
  if (auto chat = MainUI::chatWindow()) {
    chat->refreshTab();
    chat->Invalidate();
  }
}

void PartyManager::onState(PartyStateNotify& news) {
  SetMembers(news.partyType, news.members);
  refreshChatWindow();
}
void PartyManager::onMemberState(PartyMemberStateNotify& news) {
  SetMemberState(news.partyType, news.teamId, news.state);
  refreshChatWindow();
}
void PartyManager::onMemberLeft(PartyMemberLeaveNotify& news) {
  RemovePartyMember(news.partyType, news.teamId);
  refreshChatWindow();
}

void PartyManager::OnDisconnected(GameClient&, Network&) {
  // Sets the lists to empty, not to null, so states that arrive after the next login are accepted.
  for (auto type : {PartyType::Dungeon, PartyType::Field}) SetMembers(type, empty);
}

void PartyManager::onTrigger(ActivateTrigger::Notify& news) {
  auto& proxy = WorldProxy::instance;
  auto* world = proxy ? proxy->world() : nullptr;
  auto* unit = world ? world->findMonster(news.teamId) : nullptr;
  // The member may be in another world or not loaded here; the message is then dropped.
  if (unit && proxy->triggerMgr()) proxy->triggerMgr()->onTriggeredPoint(*unit, news.triggerIndex);
}

// Null while there is no main menu, so callers have to check the result.
Live<PartyWidget> PartyManager::widget() {
  auto menu = WindowManager::get<MainMenuWindow>(false);
  return menu ? menu->party : nullptr;
}

// Redraws everything that shows party members.
void PartyManager::DoInvalidate() {
  // The panel gets both lists, since it has a tab for the dungeon party besides the field party.
  if (auto panel = widget()) panel->Set(field_, dungeon_);
  changed_.raise(field_, dungeon_);
  if (auto control = MainUI::heroControlWidget(); control && control->stateHud) control->stateHud->invalidate();
  MainUI::InvalidateChatWindow();
  if (auto plates = HUDVisibleManager::Instance) plates->SetState(HUDVisibleManager::HudObjectType::none);
  if (auto scene = BattleScene::instance()) scene->minimapStore_Entity()->Notify();
}

// --- invitations

static Live<PartyInviteListWidget> invitations(const Live<PartyWidget>& panel) {
  return panel ? panel->inviteListWidget : nullptr;
}

void PartyManager::onInvited(PartyInvite::Notify& invitation) {
  // Invitations from blocked players are declined at once, without showing anything.
  if (BlockedUsers::isBlocked(invitation.invitor)) return LeaveParty(invitation.partyId);
  if (auto list = invitations(widget())) {
    // The list keeps a reference to the message itself, which therefore lives on after this
    // handler returns.
    list->AddInvitationNotify(Ref(&invitation), true);
    // The toast is needed, since a window may cover the list.
    return Toast::ShowMsg(Toast::KeyWithParam2("messagewindow", "partyinvite.call", {invitation.invitorName}));
  }
  MessageWindow::ShowYesNo(
      "partyinvite.confirm",
      [id = invitation.partyId, channel = invitation.invitationChannelNumber](MessageWindowResultType answer) {
        if (answer == MessageWindowResultType::Yes)
          JoinParty(id, channel);
        else
          LeaveParty(id);
      },
      {invitation.invitorName});
}

void PartyManager::onInvitationCancelled(PartyInviteCancel::Notify& news) {
  // Answers the server in either case; removing the entry does nothing if the invitation was shown
  // in a yes/no window.
  LeaveParty(news.partyId);
  if (auto list = invitations(widget())) list->RemoveInvitationNotify(news.partyId, true);
}

void PartyManager::onRefused(PartyInviteRejectUser::Notify& news) {
  Toast::ShowMsg(Toast::KeyWithParam2(
      "messagewindow", news.byOption ? "partyinvite.rejectnotify" : "partyinvite.rejectbyuser", {news.targetName}));
}

void PartyManager::JoinParty(uint64_t partyId, int invitationChannelNumber) {
  auto request = make<PartyJoin>();
  request->partyId = partyId;
  Callback<PartyJoin::Result&> onReply = [invitationChannelNumber](PartyJoin::Result& reply) {
    // Read when the reply arrives, as the player may have changed the channel since the request.
    int here = MainUI::ChannelNumber();
    refreshChatWindow();
    if (reply.expired) return Toast::ShowMsg(Toast::Key("partyinvite.expired"));
    // If the invitation came from channel 3 and the player is in channel 1, the player is asked
    // whether to move to 3.
    if (here != invitationChannelNumber) MoveToChannel(here, invitationChannelNumber);
  };
  NetMsgExtension::Request(request, onReply);
}

// Also declines an invitation that was never accepted. An id of 0 refers to the player's own field
// party, as LeaveFieldParty uses it.
void PartyManager::LeaveParty(uint64_t partyId) {
  auto request = make<PartyLeave>();
  request->partyId = partyId;
  NetMsgExtension::Request(request);
}
void PartyManager::LeaveFieldParty() {
  if (IsInFieldParty()) LeaveParty(0);
}

void PartyManager::MoveToChannel(int currentChannelNumber, int newChannelNumber) {
  // Nothing is sent unless the player agrees, so joining a party does not by itself change the
  // channel.
  MessageWindow::ask("changechannel.confirm", [=] {
    auto request = make<ChangeFieldChannel>();
    request->fieldId = WorldProxy::getFieldId();
    request->currentChannelNumber = currentChannelNumber;
    request->newChannelNumber = newChannelNumber;
    request->changeKind = ChangeFieldChannel::Kind::Party;
    // The number shown is taken from the reply and not from the request, so it is the channel the
    // server reports.
    NetMsgExtension::Request(request,
                             [](ChangeFieldChannel::Result& reply) { MainUI::setChannelNumber(reply.channelNumber); });
  });
}

}  // namespace Kelvo
