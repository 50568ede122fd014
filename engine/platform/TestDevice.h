/*
 * Provides a device and services with fixed or adjustable answers, which record requests instead
 * of reaching the platform. Creating a TestPlatform installs them globally, and code under test
 * gets them through device() and services(). The test keeps the concrete types, so it can inspect
 * requests, end tasks and call replies itself. Destroying the TestPlatform installs the defaults
 * again.
 */
#pragma once
#include "engine/platform/Device.h"
#include "engine/platform/Services.h"

// Device and services for tests, which set their properties and can check what was requested.
namespace engine {

struct TestDevice : Device {
  float level = 1, memory = 1;
  Charge charging = Charge::Discharging;
  NetworkKind reach = NetworkKind::Local;
  ScreenInsets edges;
  List<Text> opened = empty;
  List<int64_t> vibrations = empty;

  Text model() const override { return "Test phone"; }
  Text system() const override { return "Test system 1"; }
  Text processor() const override { return "Test processor"; }
  int memoryMb() const override { return 4096; }
  float freeMemory() const override { return memory; }
  Secret<Text> id() const override { return Text("test-device"); }
  Text locale() const override { return "en-US"; }
  Text timeZone() const override { return "UTC"; }
  float battery() const override { return level; }
  Charge charge() const override { return charging; }
  NetworkKind network() const override { return reach; }
  ScreenInsets insets() const override { return edges; }
  void openAddress(const Text& address) override { opened.add(address); }
  bool canVibrate() const override { return true; }
  void vibrate(int64_t milliseconds) override { vibrations.add(milliseconds); }
  // Adds the pattern's entries to the same list as single vibrations, and ignores the second
  // argument.
  void vibrate(const List<int64_t>& pattern, int) override { vibrations.addAll(pattern); }
  // Empties the record, so check the vibrations before the code under test stops them.
  void stopVibration() override { vibrations.clear(); }
};

// Tasks stay open until the test ends them.
struct TestPush : PushMessages {
  // Shares its task with the caller, so ending it here is what the caller sees.
  struct Request {
    Text what;
    Ref<ServiceTask> task;
  };
  List<Request> requests = empty;
  Ref<ServiceTask> deleteToken() override { return request("delete token"); }
  Ref<ServiceTask> requestToken() override { return request("request token"); }
  Ref<ServiceTask> subscribe(const Text& topic) override { return request("subscribe " + topic); }
  Ref<ServiceTask> unsubscribe(const Text& topic) override { return request("unsubscribe " + topic); }

 private:
  Ref<ServiceTask> request(Text what) { return requests.add({std::move(what), make<ServiceTask>()}).task; }
};

struct TestReview : ReviewPrompt {
  // `prepared` exists from the start and is returned by each prepare(), so a test can end it in
  // advance. `shown` is null until show(), which replaces it each time.
  Ref<ServiceTask> prepared = make<ServiceTask>(), shown;
  Ref<ServiceTask> prepare() override { return prepared; }
  Ref<ServiceTask> show() override { return shown = make<ServiceTask>(); }
};

struct TestSignIn : SignIn {
  Ref<ServiceTask> started = ServiceTask::ended(true), signedIn;
  // signIn() doesn't set the account: the test assigns it before it ends `signedIn` with success.
  Ref<Account> holder;
  Ref<ServiceTask> start() override { return started; }
  Ref<ServiceTask> signIn() override { return signedIn = make<ServiceTask>(); }
  void signOut() override { holder = nullptr; }
  Ref<Account> account() const override { return holder; }
};

struct TestPictures : PicturePicker {
  Permission permission = Permission::Granted;
  Callback<Text> reply;  // the test calls it with the picked path
  Permission pick(PictureSource, const Text&, Callback<Text> picked) override {
    // Without the permission, the callback is dropped and an earlier one stays in place.
    if (permission == Permission::Granted) reply = picked;
    return permission;
  }
};

struct TestWebPage : WebPage {
  // The page created last, or null. It doesn't own the page, so the pointer is valid only while
  // the game holds a Ref.
  inline static TestWebPage* shown = nullptr;
  Text address;
  TestWebPage() { shown = this; }
  ~TestWebPage() override {
    // If a second page is created before the first is destroyed, `shown` already points to the
    // second and must stay.
    if (shown == this) shown = nullptr;
  }
  // Raises no events, so the test has to raise onFinished or onMessage itself.
  void open(const Text& page) override { address = page; }
};

// Replaces the device and the services while it exists.
struct TestPlatform {
  Ref<TestDevice> device = make<TestDevice>();
  Ref<TestPush> push = make<TestPush>();
  Ref<TestReview> review = make<TestReview>();
  Ref<TestSignIn> gameAccount = make<TestSignIn>(), socialAccount = make<TestSignIn>();
  Ref<TestPictures> pictures = make<TestPictures>();

  TestPlatform() {
    setDevice(device);
    // `crashes` isn't listed and gets its default, a new CrashReporter. The function creates a new
    // page for each call, as the real one does.
    services() = {push, review, gameAccount, socialAccount, pictures, [] { return Ref<WebPage>(make<TestWebPage>()); }};
  }
  // Installs new defaults rather than what was there before, so a nested TestPlatform would also
  // end the outer one's replacement.
  ~TestPlatform() {
    setDevice(make<Device>());
    services() = {};
    application() = {};
  }
};

}  // namespace engine
