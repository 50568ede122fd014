/*
 * Plays through the social menu and the making of a profile as a player would, by pressing buttons
 * and tapping cells. A small web server inside the test receives the uploaded photos and writes
 * them to a folder, which the game is told to use as its source of photos. The photo picker is
 * replaced too, so the test decides when a picture is chosen. The test ends with two attempts to
 * change the photo, one refused and one accepted.
 */
#include <atomic>

#include "engine/net/TestServer.h"
#include "engine/platform/TestDevice.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/characters/CharacterInfoWindow.h"
#include "Kelvo/screens/social/RegisterLicense_Photo.h"
#include "Kelvo/screens/social/RegisterLicensePages.h"
#include "Kelvo/screens/social/SocialWidget.h"
#include "Kelvo/screens/social/UserListItem.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/WindowManager.h"

namespace Kelvo {
namespace {

// With a photo server, which keeps what it is sent where the game looks for it.
struct ProfileJourney : PlayTest {
  // Writes a plain picture of 200 by 100 pixels, with four bytes for each, as the photo to be
  // chosen.
  ProfileJourney() : PlayTest({.fullBags = true}) {
    services().pictures = pictures;
    KelvoBuildSetting::getSetting(BuildStage::INTERNAL)->photoRegion->cloudFrontBaseUrl = folder;
    Bytes pixels;
    pixels.resize(200 * 100 * 4);
    std::ranges::fill(pixels, uint8_t(200));
    files::write(photo, textOf(Texture(200, 100, pixels).toPng()));
  }
  // The services outlive this fixture, so the ordinary picker is put back for whatever runs next.
  ~ProfileJourney() override { services().pictures = make<PicturePicker>(); }
  // Cuts the file out of a multipart upload. The name follows filename=" (10 characters), and the
  // content starts after the next blank line and ends at the last boundary. A file named 7 ends up
  // as photos/7. A refusal is told by the text "full" alone, as the answer is sent with ok either
  // way.
  std::string keep(const std::string& request) {
    if (!accepts) return "full";
    auto name = request.find("filename=\"") + 10, body = request.find("\r\n\r\n", name) + 4;
    auto id = request.substr(name, request.find('"', name) - name);
    files::write(folder + "/" + id, request.substr(body, request.rfind("\r\n--") - body));
    return "OK";
  }
  void choosePhoto() {
    // Opening the picker leaves the game for a while, which SwitchingApp has to show until the
    // reply comes.
    press("Btn_SelectPicture");
    EXPECT_TRUE(Session::instance->SwitchingApp);
    pictures->reply(photo);
    EXPECT_FALSE(Session::instance->SwitchingApp);
  }
  // Places count from 0. The cells may appear some frames after the page, hence the wait.
  void tapCell(SmartGrid& grid, int place) {
    ASSERT_TRUE(wait([&] { return int(grid.Objs().size()) > place && grid.Objs()[place]->activeInScene(); }));
    tap(*grid.Objs()[place]);
  }
  const std::string folder = blankDevice.folder + "/photos", photo = blankDevice.folder + "/me.png";
  const Ref<TestPictures> pictures = make<TestPictures>();
  std::atomic<bool> accepts = true;
  // Declared last and so destroyed first, while the folder and the flag that its handler uses
  // still exist.
  TestServer photos{[this](auto& request) { return TestServer::Answer{TestServer::ok(keep(request))}; }};
};

TEST_F(ProfileJourney, SeesFriendsMakesAProfileAndPaysForAnotherPhoto) {
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  // Must be set before a photo is chosen, or the upload would not reach the test's own server.
  VersionCheckModule::Instance->serverstatus->ServerInfo->PhotoUploadUrl = photos.at("upload");
  press("tabSocial");
  EXPECT_TRUE(wait([] { return seen("socialWidget") && seenIn(*seen("socialWidget"), "widgetPanel"); }));
  auto friends = find<SocialWidget>();
  auto names = [&] {
    std::string text;
    for (auto& row : friends->smartGrid->Objs())
      if (row && row->activeInScene()) text += row->get<UserListItem>()->teamName().str() + " ";
    return text;
  };
  EXPECT_TRUE(wait([&] { return names() == "Mira Odo "; })) << "he comes a moment later: " << names();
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
  EXPECT_EQ(window->GetCurrentStep(), Live<RegisterLicenseWindow::Step>(window->gender)) << "nothing is chosen yet";
  press("female");
  press("Btn_Next");
  tapCell(*window->age->grid, 2);
  press("Btn_Next");
  tapCell(*window->nation->grid, 1);
  press("Btn_Next");
  tapCell(*window->address->grid, 3);
  press("Btn_Next");
  choosePhoto();
  ASSERT_TRUE(wait([&] { return window->photo->photoUid() != 0; })) << lastLines();
  auto first = window->photo->photoUid();
  press("Btn_Next");
  // The cells stand for 1 to 6. The first five taps give 1 2 3 4 5, the sixth makes it 2 3 4 5 6,
  // and the second tap on place 1 takes 2 away again. That leaves 3 4 5 6 and an empty slot, 0.
  for (int place : {0, 1, 2, 3, 4, 5, 1}) tapCell(*window->prefs->grid, place);
  press("Btn_Next");
  press("Btn_Confirm");
  auto& own = *Session::getTeamInfo()->team;
  ASSERT_TRUE(wait([&] { return !window->isActive(); })) << lastLines();
  EXPECT_FALSE(own.license.isEmpty());
  EXPECT_EQ(format("{0} {1} {2} {3} {4}", own.gender, own.age, own.nation, own.address, own.photoUid),
            format("1 3 {0} islands {1}", int(Nationality::English), first));
  EXPECT_EQ(format("{0}{1}{2}{3}{4}", own.pref0, own.pref1, own.pref2, own.pref3, own.pref4), "34560")
      << "the sixth took the place of the first";

  WindowManager::open<CharacterInfoWindow>(true);
  press("Tab_License");
  auto gold = own.gold;
  // The refused upload comes first and must cost nothing: a toast appears, while photo and gold
  // stay as they were. Only the accepted one changes both.
  for (bool isTaken : {false, true}) {
    accepts = isTaken;
    press("btn_ChangePhoto");
    press("Btn_Yes");
    choosePhoto();
    ASSERT_TRUE(wait([&] { return isTaken ? own.photoUid != first : bool(seen("Toast")); })) << lastLines();
    EXPECT_EQ(own.photoUid != first, isTaken);
    EXPECT_EQ(own.gold != gold, isTaken);
    // Leaves the photo page, so that the next round can press the button for changing it again.
    if (!isTaken) press("Btn_Prev");
  }
}

}  // namespace
}  // namespace Kelvo
