/*
 * Puts a progress window and an error notice around requests to a social network, and answers them
 * from a fake one that waits, changes its own state and reports success. ProcessRequest() wraps
 * the caller's callback and passes the wrapper to the matching protected method. SocialManager
 * initializes its networks one after another, each from the callback of the one before.
 */
#include "Kelvo/devtools/SocialManager.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/screens/notices/NoticeWindows.h"
#include "Kelvo/ui/controls/Progress.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace Kelvo {

// --- SocialProvider

template <class Request>
void SocialProvider::ProcessRequest(Request request, ResultCallback callback) {
  auto progress = ProgressWindow::ShowStandalone(Localizer::LT("code.socialprovider.cs.1"));
  auto onResult = [progress, callback = std::move(callback)](SocialErrorType error) {
    if (progress) destroy(*progress);
    // An empty callback counts as not having handled the error, so that a failure still shows the
    // notice.
    bool isDone = callback && callback(error);
    if (error != SocialErrorType::Success && !isDone)
      NoticeWindow::Show(Localizer::LT("code.socialprovider.cs.2"), [] {}, NoticeWindow::NoticeType::Error);
    return true;
  };
  // std::invoke calls a pointer to a member and the lambda of SendMessage() alike, with the
  // provider as first argument.
  std::invoke(request, *this, onResult);
}

void SocialProvider::SendMessage(Text receiverId, Text message, ResultCallback callback) {
  auto send = [=](SocialProvider& self, ResultCallback onResult) { self.OnSendMessage(receiverId, message, onResult); };
  ProcessRequest(send, std::move(callback));
}

// --- SocialFacebookForPC

void SocialFacebookForPC::answer(float wait, std::function<void()> action, ResultCallback callback) {
  start(WaitAndProcess(wait, std::move(action), std::move(callback)));
}

// The arguments are taken by value, since they have to live in the coroutine's frame until the
// wait is over. The action runs before the callback, which can therefore already read the new
// state.
Routine SocialFacebookForPC::WaitAndProcess(float waitTime, std::function<void()> action, ResultCallback callback) {
  co_await seconds(waitTime);
  action();
  if (callback) callback(SocialErrorType::Success);
}

void SocialFacebookForPC::OnInit(ResultCallback callback) {
  answer(0.1f, [] {}, std::move(callback));
}
void SocialFacebookForPC::OnRegister(ResultCallback callback) {
  answer(1, [this] { accessToken_ = Text("abcdefghijklmnopqrstuvwxyz"); }, std::move(callback));
}
void SocialFacebookForPC::OnLogout(ResultCallback callback) {
  answer(1, [this] { accessToken_ = Text(""); }, std::move(callback));
}
void SocialFacebookForPC::OnSendMessage(const Text&, const Text&, ResultCallback callback) {
  answer(1, [] {}, std::move(callback));
}

static Ref<SocialUser> person(Text id, Text name, bool installed) {
  auto user = make<SocialUser>();
  user->userId = std::move(id);
  user->nickname = std::move(name);
  user->installed = installed;
  return user;
}
void SocialFacebookForPC::OnLoadLocalUser(ResultCallback callback) {
  answer(1, [this] { localUser_ = person("3456", "Test", true); }, std::move(callback));
}
void SocialFacebookForPC::OnLoadFriends(ResultCallback callback) {
  auto load = [this] {
    friends_ = empty;
    for (int i = 1; i < 200; ++i) {
      auto number = std::to_string(i);
      // Makes friends 1 to 199, of whom about one in ten has the game. Friend 7 is "Test7" and, if
      // so, has the team "Team7".
      auto& user = friends_.add(person(number, "Test" + number, RandomSelector::random().Next(100) < 10));
      if (user->installed) user->teamNames.add("Team" + number);
    }
  };
  answer(1, load, std::move(callback));
}

// --- SocialManager

void SocialManager::onWake() { providers_.add(create("SocialDefault", &node()).add<SocialFacebookForPC>()); }

void SocialManager::Init(Callback<> callback) {
  if (initialized_) return callback();
  initFrom(0, std::move(callback));
}

void SocialManager::initFrom(int index, Callback<> callback) {
  if (!providers_.has(index)) {
    initialized_ = true;
    return callback();
  }
  // The result is ignored, so a network that fails doesn't keep the next from its turn, and
  // returning true suppresses the error notice.
  providers_[index]->Init([=, this](SocialErrorType) {
    initFrom(index + 1, callback);
    return true;
  });
}

}  // namespace Kelvo
