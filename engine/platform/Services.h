#pragma once
#include "engine/Base.h"
#include "engine/view/Box.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/tasks/AsyncOp.h"

// Services of the platform: stores, sign-in partners, the device's own screens. Each class is the plain desktop form; a
// platform puts its own in place at the start, a test those of TestServices.h. All answers come on the main thread.
namespace engine {

// Work of an outside service.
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

// The store's question for a rating: first prepared, then shown.
class ReviewPrompt : public Object {
 public:
  virtual Ref<ServiceTask> prepare() { return ServiceTask::ended(false); }
  virtual Ref<ServiceTask> show() { return ServiceTask::ended(false); }
};

// An account with a partner of the platform.
class SignIn : public Object {
 public:
  struct Account : Object {
    Text id;
    Secret<Text> token;
  };
  // Prepares the partner's library; done again, it ends at once.
  virtual Ref<ServiceTask> start() { return ServiceTask::ended(false); }
  virtual Ref<ServiceTask> signIn() { return ServiceTask::ended(false); }
  virtual void signOut() {}
  virtual Ref<Account> account() const { return nullptr; }  // of an earlier run, too
};

ENUM(PictureSource, Gallery, Camera);
ENUM(Permission, Denied, Granted, ShouldAsk);

class PicturePicker : public Object {
 public:
  // Opens the picker when that is granted. The reply is the path of a file, or none when the player left without one.
  // On a desktop the gallery is the folder "gallery" below the data folder.
  virtual Permission pick(PictureSource source, const Text& title, Callback<Text> reply);
  virtual void askPermission(PictureSource /*source*/) {}
  virtual void openSettings() {}
};

// A page shown over the game until its last Ref goes; its cache goes with it. A desktop shows it in the browser, so
// nothing comes back from the page.
class WebPage : public Object {
 public:
  // In front of the addresses by which a page speaks to the game; onMessage gets them whole.
  static constexpr std::string_view scheme = "app://";

  Event<int, Text> onError;     // status and address
  Event<int, Text> onFinished;  // the same
  Event<Text, Text> onMessage;  // and the address of the page that says it, which may still be loading
  Event<> onClose;              // the player went back beyond the first page
  Box place{0, 0, 1, 1};        // of the screen, in shares from the lower left corner; may change while it is open

  virtual void open(const Text& address);
};

// Tells the maker why the game died. No secret belongs into it.
class CrashReporter : public Object {
 public:
  virtual Ref<ServiceTask> start();  // deaths are reported from here on
  virtual void setUser(uint64_t number);
  virtual void setKey(const Text& name, const Text& value);  // goes with later reports; the newest value counts
  void setKey(const Text& name, const Secret<Text>&) = delete;
  virtual void log(const Text& line);  // the latest go with a report

  // On a desktop a report is this file below the data folder, with the call stack.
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
