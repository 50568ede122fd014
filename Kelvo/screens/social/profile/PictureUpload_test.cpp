/*
 * Checks the ways in which picking or uploading ends without a photo, using a fake device and a
 * fake server. One test runs pick() through a table of permissions and paths and compares the
 * toast, the message window and the SwitchingApp flag. The other lets the server refuse an upload
 * and expects the id 0.
 */
#include "Kelvo/screens/social/profile/PictureUpload.h"

#include "engine/platform/TestDevice.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/TextureUpDownLoader.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"

namespace Kelvo {
namespace {

struct PictureUploadTest : ScreenTest {
  // load() runs on this module, and without it pick() would drop the path.
  PictureUploadTest() { module<TextureUpDownLoader>(); }
  static Text toast() {
    auto toast = find<Toast>();
    return toast ? toast->tmp_msg->text() : "";
  }
  TestPlatform platform;
};

TEST_F(PictureUploadTest, ExplainsWhyThereIsNoPhoto) {
  using enum Permission;
  // The file exists but has no bytes, so it is the decoding that fails, not the search for the
  // file.
  auto empty = blankDevice.folder + "/empty.jpg";
  files::write(empty, "");
  const struct {
    Permission permission;
    PictureSource source;
    Text path;  // absent if the player picks none
    const char* toast;
  } cases[] = {
      {Granted, PictureSource::Gallery, Text(), ""},
      {ShouldAsk, PictureSource::Camera, Text(), ""},
      {Denied, PictureSource::Camera, Text(), "camerapermission"},
      {Denied, PictureSource::Gallery, Text(), "gallerypermission"},
      {Granted, PictureSource::Gallery, "", "imagefail"},
      {Granted, PictureSource::Camera, empty, "imagefail"},
      {Granted, PictureSource::Gallery, "http://127.0.0.1:1/me.png", "imagefail2"},
  };
  for (auto& [permission, source, path, reason] : cases) {
    // Two rows in a row expect "imagefail", so a toast left from the first would satisfy the
    // second before its photo was even read.
    if (auto old = find<Toast>()) destroyNow(old->node());
    MessageWindow::CloseWnd();
    platform.pictures->permission = permission;
    bool picked = false;
    PictureUpload::pick(source, [&](auto&) { picked = true; });
    // While the picker is open the flag stays set until reply(). Without permission pick() has
    // already cleared it.
    EXPECT_EQ(Session::instance->SwitchingApp, permission == Granted);
    EXPECT_EQ(MessageWindow::isMessageWindowActive(), permission != Granted);
    if (permission == Granted) platform.pictures->reply(path);
    EXPECT_FALSE(Session::instance->SwitchingApp);
    auto expected = Text(*reason ? "<<toasts>>#license." + std::string(reason) : "");
    wait([&] { return toast() == expected; });
    EXPECT_EQ(toast(), expected);
    EXPECT_FALSE(picked);
  }
}

TEST_F(PictureUploadTest, CallsBackIfTheServerRefuses) {
  server.on<RegisterPhoto>([](auto& request) {
    auto error = make<ServerError>();
    error->msg = "full";
    error->reqPacketIdx = request.packetIdx;
    return error;
  });
  // Starts at a value other than 0, so that 0 proves the callback has run.
  uint64_t uid = 1;
  PictureUpload::upload({1, 2}, Toast::Key("failed"), [&](uint64_t given) { uid = given; });
  EXPECT_TRUE(wait([&] { return uid == 0; }));
}

}  // namespace
}  // namespace Kelvo
