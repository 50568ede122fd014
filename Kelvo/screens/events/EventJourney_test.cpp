/*
 * Plays through the events as a user would, pressing buttons in the real windows while a server in
 * the same process answers. The first test claims rewards of several events, buys a starter pack
 * and a premium pass, and then loads the event list again to compare it with what was claimed. The
 * second test switches the language and searches the labels of the event windows for English
 * words. Since replies arrive later, the steps wait for a change in the records before they go on.
 */
#include <regex>

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "host/Goals.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/events/EventDataRewardWindow.h"
#include "Kelvo/screens/events/EventPremiumPassWindow.h"
#include "Kelvo/screens/events/EventWindows.h"
#include "Kelvo/screens/events/StarterPackMainWindow.h"
#include "Kelvo/screens/notices/NoticeEventWindow.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"

namespace Kelvo {
namespace {

struct EventJourney : PlayTest {
  EventJourney() : PlayTest({.fullBags = true, .news = true}) {}
  // Buys one piece by its store id, without going through the store window.
  void buy(const char* id) {
    auto request = make<BuyItem>();
    request->storeId = id;
    request->amount = 1;
    StoreHelper::buy(request);
  }
  static Ref<EventDataSchema> record(uint64_t id) { return EventDataManager::Instance->getEventDataSchema(id); }
};

// The ids are those of the server's events.
TEST_F(EventJourney, EachEventPaysOnceAndIsSaved) {
  constexpr uint64_t week = 1, pack = 4, twoWeeks = 5, back = 6, soup = 7, hunt = 8;
  enter();
  // The code below reads the records without a null check, so the test ends here if they don't
  // arrive.
  ASSERT_TRUE(wait([] { return record(week) && record(hunt); }));
  auto gold = [] { return Session::getTeamInfo()->getPoint(RewardType::Gold); };
  auto soups = [] { return Session::getTeamInfo()->inventory->countMaterial(parseEnum<ItemType>("Meadow_Soup")); };
  auto before = gold();
  auto soupsBefore = soups();
  press("tabMainMenu");
  press("Btn_DailyCheck");
  for (auto id : {soup, back, twoWeeks, week}) {
    ASSERT_TRUE(wait([&] { return WindowManager::isOpened<EventDataWindow>(true); })) << lastLines();
    // The events share one window, so each is selected before its button is pressed.
    WindowManager::get<EventDataWindow>(false)->selectEventData(id);
    // twoWeeks is claimed by the button of a calendar day and the others by the button for all
    // rewards, so both ways are tested.
    press(id == twoWeeks ? "Btn_TakeDay" : "Btn_TakeAll");
    EXPECT_TRUE(wait([&] { return record(id)->rewardedDay == 1; })) << id << lastLines();
  }
  // The four claims together must pay 300 gold and one soup. A reward paid twice or not at all
  // would change these sums.
  EXPECT_EQ(gold(), before + 300);
  EXPECT_EQ(soups(), soupsBefore + 1);

  auto badge = [] { return std::stoi(MainUI::mainMenuWindow()->tabMainMenu->notifier->tmp_countLabel->text().str()); };
  // Read before the kills are counted, since the badge is later compared with this number.
  int count = badge();
  // The goal is counted on the server's own loop, because the character belongs to the server. The
  // client learns of it through the progress that the next wait looks for.
  server->loop.post([&] {
    host::Goals::count(*server->accounts.character(Session::teamId()), AchievementTaskType::KillMonsterAny, 4);
  });
  ASSERT_TRUE(wait([] { return record(hunt)->getProgressByPos(0) == 4; })) << lastLines();
  press("closeBtn");
  EXPECT_TRUE(wait([&] { return badge() > count; }, 5)) << "the badge of the menu must count the reward";
  WindowManager::open<EventAchievementWindow>(true);
  EXPECT_TRUE(wait([] { return bool(seen("Btn_TakeStep/glow")); }, 5));
  // Four kills reach two steps. This button claims the first, which sets rewardedDay to 1, and
  // Btn_TakeAll then claims the second.
  press("Btn_TakeStep");
  EXPECT_TRUE(wait([] { return record(hunt)->rewardedDay == 1; })) << lastLines();
  press("Btn_TakeAll");
  EXPECT_TRUE(wait([] { return record(hunt)->rewardedDay == 2; })) << lastLines();

  buy("goodstart");
  // The window is opened after the purchase has reached the client, as the claim needs the pack.
  ASSERT_TRUE(wait([] { return EventDataManager::Instance->isHasStarterPack(); })) << lastLines();
  StarterPackMainWindow::Open(false);
  press("StarterPackMainWindow/Btn_TakeDay");
  // The starter pack marks each claimed day with a bit, so rewardedDay isn't checked for it.
  EXPECT_TRUE(wait([] { return record(pack)->checkRewardInfoBit(1); })) << lastLines();
  press("StarterPackMainWindow/close");

  auto today = WindowManager::open<EventPremiumPassWindow>(true)->todayPassDay();
  // Returns null until the purchase has created the record for this pass day.
  auto sold = [=] { return EventDataManager::Instance->getPremiumPassEventDataSchema(today, false); };
  press("Btn_BuyPremium");
  press("StoreConfirmWindow/Btn_Buy");
  EXPECT_TRUE(wait([&] { return bool(sold()); })) << lastLines();

  // Requests what the server has saved.
  bool answered = false;
  EventDataManager::Instance->reqEventDataList([&] { answered = true; });
  ASSERT_TRUE(wait([&] { return answered; }));
  EXPECT_TRUE(sold());
  EXPECT_TRUE(record(pack)->checkRewardInfoBit(1));
  for (auto id : {soup, back, twoWeeks, week}) EXPECT_EQ(record(id)->rewardedDay, 1) << id;
  EXPECT_EQ(record(hunt)->rewardedDay, 2);
}

// The server sends these texts in English.
TEST_F(EventJourney, NewsIsShownInThePlayersLanguage) {
  enter();
  // Changed before the windows open, so that they build their texts in Korean.
  LocalData::Instance->changeNationFlag(LanguageType::Korean);
  auto check = [&](Node& window) {
    // The condition is never true, so this just lets time pass for the window to fill its labels.
    wait([] { return false; }, 0.5f);
    for (auto& label : window.getBelow<PlainLabel>(false)) {
      // Tags are removed first, because their names are Latin letters too.
      auto text = std::regex_replace(label->shown().str(), std::regex("<[^>]*>"), "");
      // Three Latin letters in a row count as an English word, so short forms such as "HP" are
      // allowed.
      EXPECT_FALSE(std::regex_search(text, std::regex("[A-Za-z]{3}"))) << text;
    }
  };
  auto news = WindowManager::open<NoticeEventWindow>(true);
  for (auto type : {NoticeEventWindow::NoticeDataType::Notice, NoticeEventWindow::NoticeDataType::Event}) {
    news->selectTab(type);
    check(news->node());
  }
  check(WindowManager::open<EventDataWindow>(true)->node());
  check(WindowManager::open<EventAchievementWindow>(true)->node());
  check(WindowManager::open<EventPremiumPassWindow>(true)->node());
}

}  // namespace
}  // namespace Kelvo
