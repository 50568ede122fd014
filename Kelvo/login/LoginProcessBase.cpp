#include "Kelvo/login/LoginProcessBase.h"

#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/login/LoginModule.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

uint32_t LoginProcessCore::getProcessEndAbleTime() {
  if (processStartTime_ == 0) processStartTime_ = TimeUtil::GetCurrentUSec();
  return processStartTime_ + ReconnectingPeriodSec;
}

void LoginProcessCore::Process(Live<GameClient> client) {
  processAgain_ = false;
  processStartTime_ = TimeUtil::GetCurrentUSec();
  doProcess(client);
}

void LoginProcessCore::CancelProcess(GameClient&, Callback<>) { MYLOG::Log("Login", "LoginProcessBase cancelProcess"); }

void LoginProcessCore::requestProcessAgain(const Text& err) {
  if (++processAgainCount_ <= MaxReconnectLimit)
    processAgain_ = true;
  else
    setError(LoginErrorType::Error, err);
}

void LoginProcessCore::setError(LoginErrorType type, Text err, Text errArg) {
  errType_ = type;
  err_ = std::move(err);
  errArg_ = std::move(errArg);
}

void LoginProcessCore::complete(Ref<LoginStep> result) {
  if (LoginModule::Instance) LoginModule::Instance->SetStep(std::move(result));
  if (onCompleted) onCompleted();
}

void LoginProcessCore::OnRequestFailed(const ReqError& error) {
  if (error.errType == ReqError::Type::ServerError && error.serverError)
    setError(LoginErrorType::Error, error.serverError->msg, error.serverError->log);
  else
    setError(LoginErrorType::Error, error.errType == ReqError::Type::TimeOut ? "timeout" : "UnknownError");
}

}  // namespace Kelvo
