#pragma once
#include "Kelvo/net/NetMsgExtension.h"

namespace Kelvo {

struct LoginStep;

// One step on the way into the game. The module runs them in turn.
struct ILoginProcess : Object {
  ENUM(ConnectionType, None, LoginSvr, GameSvr);
  // A message is shown as it stands, an error is a key of "errormsgs".
  ENUM(LoginErrorType, None, OperationMsg, Error);

  virtual ConnectionType connectionType() const = 0;
  virtual bool needReconnect() const = 0;
  virtual LoginErrorType errType() const = 0;
  virtual const Text& err() const = 0;
  virtual const Text& errArg() const = 0;
  virtual bool processAgain() const = 0;
  virtual void setProcessAgain(bool again) = 0;
  virtual bool IsDone() const = 0;
  virtual uint32_t getProcessEndAbleTime() = 0;  // when it may run again, in Unix seconds
  virtual int getReconnectingTryCount() const = 0;
  virtual int getReconnectingMaxCount() const = 0;
  virtual void OnMsg(const Ref<NetMsgResult>& message) = 0;
  virtual void Process(Live<GameClient> client) = 0;
  virtual void CancelProcess(GameClient& client, Callback<> callback) = 0;
};

// Base of all steps, without the kind of their result.
class LoginProcessCore : public ILoginProcess {
 public:
  static constexpr int MaxReconnectLimit = 5;
  static constexpr int ReconnectingPeriodSec = 5;

  Callback<> onCompleted;  // may queue the next steps

  bool needReconnect() const override { return needReconnect_; }
  LoginErrorType errType() const override { return errType_; }
  const Text& err() const override { return err_; }
  const Text& errArg() const override { return errArg_; }
  bool processAgain() const override { return processAgain_; }
  void setProcessAgain(bool again) override { processAgain_ = again; }
  uint32_t getProcessEndAbleTime() override;
  int getReconnectingTryCount() const override { return processAgainCount_; }
  int getReconnectingMaxCount() const override { return MaxReconnectLimit; }
  void OnMsg(const Ref<NetMsgResult>&) override {}
  void Process(Live<GameClient> client) override;
  void CancelProcess(GameClient& client, Callback<> callback) override;

  void requestProcessAgain(const Text& err);  // fails with that text when it has run too often
  void setError(LoginErrorType type, Text err, Text errArg = "");

 protected:
  virtual void doProcess(Live<GameClient> client) = 0;
  void complete(Ref<LoginStep> result);  // stores it in the module

  // A request without a reply fails the step.
  template <class M, class X, class F>
  void Request(const Ref<M>& request, Live<GameClient> client, X& self, F onReply) {
    NetMsgExtension::Request(request, self, onReply, &LoginProcessCore::OnRequestFailed, 0, client);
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
class LoginProcessBase : public LoginProcessCore {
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
