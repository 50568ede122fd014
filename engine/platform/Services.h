#pragma once
#include "engine/Base.h"
#include "engine/view/Box.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/tasks/AsyncOp.h"

// Services of the platform: stores, sign-in partners, and screens of the device. Each class is the desktop
// implementation. Other platforms replace them at startup, and tests use those of TestDevice.h. All callbacks run on
// the main thread.
namespace engine {

// Task of an external service.
class ServiceTask : public AsyncOp {
 public:
  static Ref<ServiceTask> ended(bool success);
  bool done() const override { return done_; }
  bool succeeded() const { return succeeded_; }
  void end(bool success) {
    done_ = true;
    succeeded_ = success;
  }

 private:
  bool done_ = false, succeeded_ = false;
};

class PushMessages : public Object {
 public:
  Event<Text> onToken;
  Event<Text> onMessage;
  virtual Ref<ServiceTask> deleteToken() { return ServiceTask::ended(false); }
  virtual Ref<ServiceTask> requestToken() { return ServiceTask::ended(false); }
  virtual Ref<ServiceTask> subscribe(const Text& /*topic*/) { return ServiceTask::ended(false); }
  virtual Ref<ServiceTask> unsubscribe(const Text& /*topic*/) { return ServiceTask::ended(false); }
};

// The store's dialog for rating the game. Call prepare() before show().
class ReviewPrompt : public Object {
 public:
  virtual Ref<ServiceTask> prepare() { return ServiceTask::ended(false); }
  virtual Ref<ServiceTask> show() { return ServiceTask::ended(false); }
};

// Signs in with an account of a partner.
class SignIn : public Object {
 public:
  struct Account : Object {
    Text id;
    Secret<Text> token;
  };
  // Initialises the partner's library. Further calls end immediately.
  virtual Ref<ServiceTask> start() { return ServiceTask::ended(false); }
  virtual Ref<ServiceTask> signIn() { return ServiceTask::ended(false); }
  virtual void signOut() {}
  // Also available if the player signed in during an earlier run.
  virtual Ref<Account> account() const { return nullptr; }
};

ENUM(PictureSource, Gallery, Camera);
ENUM(Permission, Denied, Granted, ShouldAsk);

class PicturePicker : public Object {
 public:
  // Opens the picker if the permission is granted. The reply is the path of a file, or absent if the player has
  // cancelled. A desktop opens the file dialog of zenity or kdialog. Without these, or without a display, it picks the
  // first file of the folder "gallery" in the data folder.
  virtual Permission pick(PictureSource source, const Text& title, Callback<Text> reply);
  virtual void requestPermission(PictureSource /*source*/) {}
  virtual void openSettings() {}
};

// Web page shown in front of the game until its last Ref is released, which also clears its cache. A desktop opens the
// page in the browser, so the game receives no messages from it.
class WebPage : public Object {
 public:
  // Prefix of the addresses that a page opens to send messages to the game. onMessage receives the whole address.
  static constexpr std::string_view scheme = "app://";

  Event<int, Text> onError;     // status and address
  Event<int, Text> onFinished;  // status and address
  Event<Text, Text> onMessage;  // message, and the address of its page, which may still be loading
  Event<> onClose;              // the player has gone back from the first page
  Box place{0, 0, 1, 1};  // fractions of the screen from the lower left corner; can be changed while the page is open

  virtual void open(const Text& address);
};

// Reports crashes to the developers. Never add secrets to a report.
class CrashReporter : public Object {
 public:
  virtual Ref<ServiceTask> start();  // reports all crashes from now on
  virtual void setUser(uint64_t number);
  virtual void setKey(const Text& name, const Text& value);  // included in later reports; replaces the previous value
  void setKey(const Text& name, const Secret<Text>&) = delete;
  virtual void log(const Text& line);  // reports include the latest lines

  // On a desktop, the report is this file in the data folder, with the call stack.
  static constexpr std::string_view file = "crash.txt";

 private:
  void write();
  uint64_t user_ = 0;
  Dict<Text, Text> keys_ = empty;
};

struct Services {
  Ref<PushMessages> push = make<PushMessages>();
  Ref<ReviewPrompt> review = make<ReviewPrompt>();
  Ref<SignIn> gameAccount = make<SignIn>();
  Ref<SignIn> socialAccount = make<SignIn>();
  Ref<PicturePicker> pictures = make<PicturePicker>();
  Ref<WebPage> (*webPage)() = [] { return make<WebPage>(); };
  Ref<CrashReporter> crashes = make<CrashReporter>();
};
Services& services();

}  // namespace engine
