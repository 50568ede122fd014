/*
 * Runs the fake network frame by frame and checks when its requests are answered and what they
 * leave in the getters. The steps build on each other: the manager has to be initialized before
 * the network registers, loads users and logs out.
 */
#include "Kelvo/devtools/SocialManager.h"

#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

struct SocialTest : KelvoTest {
  // Returns the result of a request, and how long it took.
  template <class Ask>
  std::string answer(Ask ask) {
    std::string result;
    ask([&](SocialErrorType error) {
      result = toText(error);
      return true;
    });
    // An answer within the first 5 frames reads "after a moment", one in frames 6 to 12 "after a
    // second". Without any the result stays empty.
    for (int i = 0; i < 12 && result.empty(); ++i) {
      frame();
      if (!result.empty()) result += format(" after {0}", i < 5 ? "a moment" : "a second");
    }
    return result;
  }
};

TEST_F(SocialTest, FakeNetworkAnswersRequests) {
  auto manager = SocialManager::Instance();
  int ready = 0;
  manager->Init([&] { ++ready; });
  EXPECT_EQ(ready, 0);
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_EQ(ready, 1);
  manager->Init([&] { ++ready; });
  // The second Init() calls back before it returns, so no frame is needed.
  EXPECT_EQ(ready, 2);

  auto& network = *manager->Default();
  using Answer = SocialProvider::ResultCallback;
  EXPECT_FALSE(network.IsLoggedIn());
  EXPECT_EQ(answer([&](Answer to) { network.Register(to); }), "Success after a second");
  EXPECT_TRUE(network.IsLoggedIn());
  answer([&](Answer to) { network.LoadLocalUser(to); });
  EXPECT_EQ(network.LocalUser()->nickname, "Test");
  answer([&](Answer to) { network.LoadFriends(to); });
  ASSERT_EQ(network.Friends().size(), 199);
  for (auto& user : network.Friends())
    EXPECT_EQ(user->teamNames, user->installed ? List<Text>{"Team" + user->userId} : List<Text>(empty));
  EXPECT_EQ(answer([&](Answer to) { network.SendMessage("1", "hello", to); }), "Success after a second");
  network.Logout();
  // This Logout() takes no callback, so answer() can't wait for it.
  for (int i = 0; i < 12; ++i) frame();
  EXPECT_FALSE(network.IsLoggedIn());
}

}  // namespace
}  // namespace Kelvo
