#include "Kelvo/login/LoginProcessBase.h"

#include "Kelvo/login/LoginStep.h"
#include "KelvoBattleLib/messages/Message.h"

namespace Kelvo {

uint32_t LoginProcessCore::getProcessEndAbleTime() { return {}; }
void LoginProcessCore::Process(Live<GameClient>) {}
void LoginProcessCore::CancelProcess(GameClient&, Callback<>) {}
void LoginProcessCore::requestProcessAgain(const Text&) {}
void LoginProcessCore::setError(LoginErrorType, Text, Text) {}
void LoginProcessCore::complete(Ref<LoginStep>) {}

}  // namespace Kelvo
