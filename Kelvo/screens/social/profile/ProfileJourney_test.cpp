/*
 * Plays one long visit: removes a friend, makes a profile page by page, and then changes its
 * photo, first with an upload that is refused and then with one that is accepted. The steps build
 * on each other, since the photo chosen for the profile is what makes the later change cost gold.
 * Photos come from a fake picker.
 */
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/characters/CharacterInfoWindow.h"
#include "Kelvo/screens/social/profile/RegisterLicense_Photo.h"
#include "Kelvo/screens/social/profile/RegisterLicensePages.h"
#include "Kelvo/screens/social/SocialWidget.h"
#include "Kelvo/screens/social/UserListItem.h"
#include "Kelvo/TestPhotos.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/WindowManager.h"

namespace Kelvo {
namespace {

struct ProfileJourney : PlayTest {
  ProfileJourney() : PlayTest({.fullBags = true}) {}
  void choosePhoto() {
    press("Btn_SelectPicture");
    EXPECT_TRUE(Session::instance->SwitchingApp);
    photos.pictures->reply(photos.photo);
    EXPECT_FALSE(Session::instance->SwitchingApp);
  }
  // Waits because a grid may fill its cells some time after its page opens. `place` counts from 0.
  // A failed ASSERT leaves only this helper, and the test goes on.
  void tapCell(SmartGrid& grid, int place) {
    ASSERT_TRUE(wait([&] { return int(grid.Objs().size()) > place && grid.Objs()[place]->activeInScene(); }));
    tap(*grid.Objs()[place]);
  }
  TestPhotos photos{blankDevice.folder};
};

TEST_F(ProfileJourney, SeesFriendsMakesAProfileAndPaysForAnotherPhoto) {
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  photos.connect();
  press("tabSocial");
  EXPECT_TRUE(wait([] { return seen("socialWidget") && seenIn(*seen("socialWidget"), "widgetPanel"); }));
  auto friends = find<SocialWidget>();
  // Joins the visible rows, each with a space after it, so a comparison checks the number and
  // order of friends too. Hidden rows are skipped, as the grid can keep them.
  auto names = [&] {
    std::string text;
    for (auto& row : friends->smartGrid->Objs())
      if (row && row->activeInScene()) text += row->get<UserListItem>()->teamName().str() + " ";
    return text;
  };
  EXPECT_TRUE(wait([&] { return names() == "Mira Odo "; })) << "the new friend must be added: " << names();
  press("Btn_breakRelation");
  press("Btn_Yes");
  EXPECT_TRUE(wait([&] { return names() == "Odo "; })) << "the removed friend must disappear: " << names();
  press("otherTab");
  EXPECT_EQ(names(), "");
  press("tabSocial");
  EXPECT_FALSE(friends->isOpened());

  WindowManager::open<CharacterInfoWindow>(true);
  press("Tab_License");
  press("btn_CreateLicense");
  auto window = WindowManager::get<RegisterLicenseWindow>(false);
  ASSERT_TRUE(window);
  press("Btn_Next");
  EXPECT_EQ(window->GetCurrentStep(), Live<RegisterLicenseWindow::Step>(window->gender))
      << "must stay on the first page until something is selected";
  press("female");
  press("Btn_Next");
  tapCell(*window->age->grid, 2);
  press("Btn_Next");
  tapCell(*window->nation->grid, 1);
  press("Btn_Next");
  tapCell(*window->address->grid, 3);
  press("Btn_Next");
  choosePhoto();
  // choosePhoto() returns before the upload has ended, and the id is only known after it.
  ASSERT_TRUE(wait([&] { return window->photo->photoUid() != 0; })) << lastLines();
  auto first = window->photo->photoUid();
  press("Btn_Next");
  // Places 0 to 4 select the ids 1 to 5. Place 5 adds 6 and pushes out 1, which leaves 2 3 4 5 6.
  // Tapping place 1 again takes 2 away, so 3 4 5 6 and an empty 0 remain.
  for (int place : {0, 1, 2, 3, 4, 5, 1}) tapCell(*window->prefs->grid, place);
  press("Btn_Next");
  press("Btn_Confirm");
  auto& own = *Session::getTeamInfo()->team;
  ASSERT_TRUE(wait([&] { return !window->isActive(); })) << lastLines();
  EXPECT_FALSE(own.license.isEmpty());
  // The cell at place 2 of the ages is stored as 3, and the address is stored as a key, not as a
  // number.
  EXPECT_EQ(format("{0} {1} {2} {3} {4}", own.gender, own.age, own.nation, own.address, own.photoUid),
            format("1 3 {0} islands {1}", int(Nationality::English), first));
  EXPECT_EQ(format("{0}{1}{2}{3}{4}", own.pref0, own.pref1, own.pref2, own.pref3, own.pref4), "34560")
      << "the sixth selection must replace the first";

  WindowManager::open<CharacterInfoWindow>(true);
  press("Tab_License");
  auto gold = own.gold;
  // The refused upload must come first: once a photo is accepted, photoUid differs from `first`
  // for good, and the check for an unchanged id could no longer hold.
  for (bool isTaken : {false, true}) {
    photos.accepts = isTaken;
    press("btn_ChangePhoto");
    press("Btn_Yes");
    choosePhoto();
    ASSERT_TRUE(wait([&] { return isTaken ? own.photoUid != first : bool(seen("Toast")); })) << lastLines();
    EXPECT_EQ(own.photoUid != first, isTaken);
    EXPECT_EQ(own.gold != gold, isTaken);
    // After a refusal the panel is still open, since only a finished photo closes it, so it is
    // closed by hand before the button is pressed again.
    if (!isTaken) press("Btn_Prev");
  }
}

}  // namespace
}  // namespace Kelvo
