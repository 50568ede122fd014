#include "Kelvo/login/LoginModule.h"

#include "Kelvo/net/GameClient.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/messages/Message.h"

namespace Kelvo {

void LoginModule::Process(List<Ref<ILoginProcess>>) {}
void LoginModule::RegisterEventHandler(Live<IHandler>) {}
void LoginModule::UnregisterEventHandler(Live<IHandler>) {}
Ref<LoginStep> LoginModule::GetStep(LoginStep::StepIdx) const { return {}; }
void LoginModule::SetStep(Ref<LoginStep>) {}
void LoginModule::CancelServerSelectProcess(Callback<>) {}
void LoginModule::ClearCancelProcess() {}
bool LoginModule::IsCancelLoginProcess() const { return {}; }
void LoginModule::CloseConnections() {}
Routine LoginModule::ConnectToGlobalServer(Text) { co_return; }
void LoginModule::SetLastLoginTeam(uint64_t) {}
Secret<Text> LoginModule::getGuestKey() { return {}; }
Routine LoginModule::Init() { co_return; }
void LoginModule::OnDisconnected(GameClient&, Network&) {}
void LoginModule::OnMsg(const Ref<NetMsgResult>&) {}

}  // namespace Kelvo
