/*
 * Tests badges against counts that the test sets itself, then the ids stored for each character.
 * The fixture registers notifiers for Mail and Chat that read its members, so a test changes a
 * number and calls Notify to see the badges follow. Stored ids need no Notify, since
 * LocalSavedNotifier redraws its badges itself.
 */
#include "Kelvo/ui/mainscreen/NotifierManager.h"

#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/UiTest.h"
#include "KelvoBattleLib/model/TeamInfo.h"

namespace Kelvo {
namespace {

using enum NotifierManager::NotifyType;

// Keeps a reference, so it reports later changes of the fixture's member without being registered
// again.
struct Waiting : Notifier {
  explicit Waiting(const int& count) : count(count) {}
  int check() override { return count; }
  const int& count;
};

struct NotifierTest : UiTest {
  NotifierTest() {
    signIn();
    NotifierManager::registerNotifier(Mail, make<Waiting>(mails));
    NotifierManager::registerNotifier(Chat, make<Waiting>(chats));
  }
  ~NotifierTest() override { Session::release(); }
  NotifierWidget& badge(List<NotifierManager::NotifyType> types) {
    auto& made = addPlainCopy<NotifierWidget>(canvas.node());
    made.types = std::move(types);
    made.Register();
    return made;
  }
  // The label keeps its text while the icon is hidden, so the icon decides what counts as shown.
  static std::string shown(const NotifierWidget& badge) {
    return badge.notifyIcon->active() ? badge.tmp_countLabel->text().str() : "";
  }
  int mails = 0, chats = 3;
};

TEST_F(NotifierTest, BadgeShowsTheFirstTypeWithNotifications) {
  auto &mailFirst = badge({Mail, Chat}), &chatFirst = badge({Chat, Mail}), &gone = badge({Mail});
  EXPECT_EQ(shown(mailFirst), "3");
  EXPECT_EQ(shown(gone), "");
  EXPECT_EQ(gone.tmp_countLabel->text(), "0");
  mails = 2;
  // Leaves a dead entry in the Mail list, which the next redraw has to cope with.
  destroyNow(gone.node());
  NotifierManager::Notify(Mail);
  EXPECT_EQ(shown(mailFirst), "2");
  EXPECT_EQ(shown(chatFirst), "3");
  // Without team info the count is 0, although chats is still 3. Notify(Chat) reaches mailFirst
  // because Chat is among its types.
  Session::instance->Logout();
  NotifierManager::Notify(Chat);
  EXPECT_EQ(shown(mailFirst), "");
}

struct Recipe {};
struct RecipeBadge : LocalSavedNotifierCategoryWidget<Recipe> {
  Text category() const override { return "sword"; }
};

struct RecipesBadge : LocalSavedNotifierRootWidget<Recipe> {};
struct PieBadge : LocalSavedNotifierWidget<Recipe> {
  Text id() const override { return "pie"; }
};

TEST_F(NotifierTest, StoresNewIdsUntilTheyAreRead) {
  auto& fresh = LocalSavedNotifier::of<Recipe>();
  Notifier::teamId = 1;
  auto& badge = create("badge", &canvas.node()).add<RecipeBadge>();
  badge.Register();
  // No notifyIcon is set, so the badge hides its own node.
  EXPECT_FALSE(badge.node().active());
  fresh.AddNew("sword.long");
  fresh.AddNew("pie");
  EXPECT_TRUE(badge.node().active());
  EXPECT_EQ(fresh.GetCount(), 2);
  EXPECT_FALSE(fresh.Check(""));
  EXPECT_EQ(create("all").add<RecipesBadge>().Check(), 2);
  EXPECT_EQ(create("one").add<PieBadge>().Check(), 1);
  fresh.Read("sword.long");
  EXPECT_FALSE(badge.node().active());
  Notifier::teamId = 2;
  EXPECT_EQ(fresh.GetCount(), 0);  // the ids belong to another character
  Notifier::teamId = 1;
  // Loading character 2 replaced the cached set, so "pie" can only come from the saved data.
  EXPECT_EQ(fresh.GetCount(), 1) << "must be stored";
  Notifier::teamId = 0;
}

}  // namespace
}  // namespace Kelvo
