/*
 * Declares what the game can ask of a social network, a fake network that answers with invented
 * data, and the manager that initializes them. A caller makes a request with a callback and, once
 * that has run, reads the outcome from the getters, such as Friends() after LoadFriends(). Another
 * network would derive from SocialProvider and implement the getters and the protected methods.
 */
#pragma once
#include <functional>

#include "Kelvo/core/Singleton.h"

namespace Kelvo {

ENUM(SocialErrorType, Success, NotInitialized = -1, Failed = -2, UserCancelledAction = -3);

struct SocialUser : Object {
  Text userId, nickname, profileImageUrl = "";
  bool installed = false;  // whether the user has installed the game, too
  // The fake network fills this only for friends who have installed the game.
  List<Text> teamNames = empty;
};

// A social network. Each request shows a progress window and, if it fails, an error message unless the callback has
// handled the error.
class SocialProvider : public Component {
 public:
  using ResultCallback = std::function<bool(SocialErrorType error)>;  // returns true if it has handled the error

  virtual Text ProviderName() const = 0;
  virtual Ref<SocialUser> LocalUser() const = 0;
  virtual const List<Ref<SocialUser>>& Friends() const = 0;
  virtual const Secret<Text>& AccessToken() const = 0;
  virtual bool IsLoggedIn() const = 0;

  void Init(ResultCallback callback) { ProcessRequest(&SocialProvider::OnInit, std::move(callback)); }
  void Register(ResultCallback callback) { ProcessRequest(&SocialProvider::OnRegister, std::move(callback)); }
  // Goes past ProcessRequest(), so there is neither a progress window nor an error notice.
  void Logout() { OnLogout({}); }
  void Logout(ResultCallback callback) { ProcessRequest(&SocialProvider::OnLogout, std::move(callback)); }
  void Unregister(ResultCallback callback) { ProcessRequest(&SocialProvider::OnUnregister, std::move(callback)); }
  void LoadLocalUser(ResultCallback callback) { ProcessRequest(&SocialProvider::OnLoadLocalUser, std::move(callback)); }
  void LoadFriends(ResultCallback callback) { ProcessRequest(&SocialProvider::OnLoadFriends, std::move(callback)); }
  void SendMessage(Text receiverId, Text message, ResultCallback callback);

 protected:
  // An implementation has to call the callback when it is done, as that is what closes the
  // progress window.
  virtual void OnInit(ResultCallback callback) = 0;
  virtual void OnRegister(ResultCallback callback) = 0;
  virtual void OnLogout(ResultCallback callback) = 0;  // the callback may be empty
  virtual void OnUnregister(ResultCallback callback) = 0;
  virtual void OnLoadLocalUser(ResultCallback callback) = 0;
  virtual void OnLoadFriends(ResultCallback callback) = 0;
  virtual void OnSendMessage(const Text& receiverId, const Text& message, ResultCallback callback) = 0;

 private:
  // Request is whatever std::invoke can call with a provider and a callback: a pointer to one of
  // the protected members above, or a lambda.
  template <class Request>
  void ProcessRequest(Request request, ResultCallback callback);
};

// A fake network with invented users, for platforms without a real one.
class SocialFacebookForPC : public SocialProvider {
 public:
  Text ProviderName() const override { return "facebook"; }
  Ref<SocialUser> LocalUser() const override { return localUser_; }
  const List<Ref<SocialUser>>& Friends() const override { return friends_; }
  const Secret<Text>& AccessToken() const override { return accessToken_; }
  // Derived from the token alone, so that there is no flag to keep in step with it.
  bool IsLoggedIn() const override { return !accessToken_.reveal().isEmpty(); }

 protected:
  void OnInit(ResultCallback callback) override;
  void OnRegister(ResultCallback callback) override;
  void OnLogout(ResultCallback callback) override;
  void OnUnregister(ResultCallback callback) override { OnLogout(std::move(callback)); }
  void OnLoadLocalUser(ResultCallback callback) override;
  void OnLoadFriends(ResultCallback callback) override;
  void OnSendMessage(const Text&, const Text&, ResultCallback callback) override;

 private:
  // Starts WaitAndProcess(), in which each fake request ends: after the wait in seconds it runs
  // the action, then reports success.
  void answer(float wait, std::function<void()> action, ResultCallback callback);
  Routine WaitAndProcess(float waitTime, std::function<void()> action, ResultCallback callback);
  Ref<SocialUser> localUser_;
  List<Ref<SocialUser>> friends_ = empty;
  Secret<Text> accessToken_ = Text("");
};

class SocialManager : public SingletonA<SocialManager> {
 public:
  // The first network of the list, which onWake() adds.
  Live<SocialProvider> Default() const { return providers_.get(0); }
  void Init(Callback<> callback);  // initializes each network once, even if another one fails

  void onWake() override;

 private:
  // Initializes the network at this index and goes on to the next from its callback. Past the end
  // it sets initialized_ and runs the caller's callback: with one network, index 0 asks it and
  // index 1 finishes.
  void initFrom(int index, Callback<> callback);
  List<Live<SocialProvider>> providers_ = empty;
  // Set once the last network has answered, with or without success. From then on Init() calls
  // back at once.
  bool initialized_ = false;
};

}  // namespace Kelvo
