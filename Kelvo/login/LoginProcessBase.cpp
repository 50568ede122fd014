/*
 * Starts a sign-in step through doProcess() and keeps how it ends: a result handed to LoginModule,
 * an error, or a wish for another attempt.
 */
#include "Kelvo/login/LoginProcessBase.h"

#include "Kelvo/login/LoginModule.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

uint32_t ILoginProcess::getProcessEndAbleTime() {
  if (processStartTime_ == 0) processStartTime_ = TimeUtil::GetCurrentUSec();
  return processStartTime_ + ReconnectingPeriodSec;
}

void ILoginProcess::Process(Live<GameClient> client) {
  processAgain_ = false;
  processStartTime_ = TimeUtil::GetCurrentUSec();
  doProcess(client);
}

void ILoginProcess::requestProcessAgain(const Text& err) {
  // Counts before it compares, so with a limit of 5 the calls 1 to 5 ask for another run, and the
  // 6th sets the error instead.
  if (++processAgainCount_ <= MaxReconnectLimit)
    processAgain_ = true;
  else
    setError(LoginErrorType::Error, err);
}

void ILoginProcess::setError(LoginErrorType type, Text err, Text errArg) {
  errType_ = type;
  err_ = std::move(err);
  errArg_ = std::move(errArg);
}

void ILoginProcess::complete(Ref<LoginStep> result) {
  // The result is stored first, so that onCompleted can already read it from LoginModule.
  if (LoginModule::Instance) LoginModule::Instance->SetStep(std::move(result));
  if (onCompleted) onCompleted();
}

void ILoginProcess::OnRequestFailed(const ReqError& error) {
  if (error.errType == ReqError::Type::ServerError && error.serverError)
    setError(LoginErrorType::Error, error.serverError->msg, error.serverError->log);
  else
    setError(LoginErrorType::Error, error.errType == ReqError::Type::TimeOut ? "timeout" : "UnknownError");
}

}  // namespace Kelvo
