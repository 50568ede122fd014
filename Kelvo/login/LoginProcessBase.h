#pragma once
#include "Kelvo/net/NetMsgExtension.h"

namespace Kelvo {

struct LoginStep;

// Base class of the sign-in steps, without the type of their result. LoginModule runs them one after another.
class ILoginProcess : public Object {
 public:
  ENUM(ConnectionType, None, LoginSvr, GameSvr);
  // An OperationMsg is shown unchanged, an Error is a key of "errormsgs".
  ENUM(LoginErrorType, None, OperationMsg, Error);
  static constexpr int MaxReconnectLimit = 5;
  static constexpr int ReconnectingPeriodSec = 5;

  Callback<> onCompleted;  // may queue the next steps

  virtual ConnectionType connectionType() const = 0;
  virtual bool IsDone() const = 0;
  virtual void OnMsg(const Ref<NetMsgResult>&) {}
  bool needReconnect() const { return needReconnect_; }
  LoginErrorType errType() const { return errType_; }
  const Text& err() const { return err_; }
  const Text& errArg() const { return errArg_; }
  bool processAgain() const { return processAgain_; }
  void setProcessAgain(bool again) { processAgain_ = again; }
  uint32_t getProcessEndAbleTime();  // when it may run again, in Unix seconds
  int getReconnectingTryCount() const { return processAgainCount_; }
  int getReconnectingMaxCount() const { return MaxReconnectLimit; }
  void Process(Live<GameClient> client);

  void requestProcessAgain(const Text& err);  // fails with this error after too many attempts
  void setError(LoginErrorType type, Text err, Text errArg = "");

 protected:
  virtual void doProcess(Live<GameClient> client) = 0;
  void complete(Ref<LoginStep> result);  // stores the result in LoginModule

  // Sends a request. The step fails if there is no reply.
  template <class M, class X, class F>
  void Request(const Ref<M>& request, Live<GameClient> client, X& self, F onReply) {
    NetMsgExtension::Request(request, self, onReply, &ILoginProcess::OnRequestFailed, 0, client);
  }
  void OnRequestFailed(const ReqError& error);

  bool needReconnect_ = false;

 private:
  LoginErrorType errType_{};
  Text err_ = "", errArg_ = "";
  bool processAgain_ = false;
  int processAgainCount_ = 0;
  uint32_t processStartTime_ = 0;
};

template <class T>
class LoginProcessBase : public ILoginProcess {
 public:
  const Ref<T>& result() const { return result_; }
  bool IsDone() const override { return bool(result_); }

 protected:
  void setResult(Ref<T> result) {
    result_ = result;
    complete(result);
  }

 private:
  Ref<T> result_;
};

}  // namespace Kelvo
