/*
 * Gets a photo from the camera or gallery as a scaled PNG and sends such a PNG to the photo
 * server. pick() opens the picker of the platform and hands the path to load(), which reads,
 * scales and encodes the photo. upload() first registers a photo with the game server, and send()
 * then stores the bytes under the id from the reply. Both routines run on TextureUpDownLoader
 * instead of a screen.
 */
#include "Kelvo/screens/social/profile/PictureUpload.h"

#include "engine/platform/Files.h"
#include "Kelvo/assets/TextureUpDownLoader.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/net/WebClientExtension.h"
#include "Kelvo/platform/InBackground.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"

namespace Kelvo::PictureUpload {

// --- picking

static void setSwitching(bool isAway) {
  if (Session::instance) Session::instance->SwitchingApp = isAway;
}

static bool isOnTheWeb(const Text& path) {
  return path.view().find("http://") != std::string_view::npos ||
         path.view().find("https://") != std::string_view::npos;
}

// Reads and scales the photo in the background, since photos from a camera are large.
static Routine load(Text path, Callback<const OwnPicture&> onPicked) {
  // The parameters are taken by value because the routine goes on after its caller has returned.
  bool isRemote = isOnTheWeb(path);
  Bytes downloaded = empty;
  if (isRemote) {
    auto request = make<HttpRequest>(path);
    co_await WebClientExtension::fetch(request);
    // After a failed download the bytes stay empty, so the failure shows up below as an empty
    // photoBuf, like that of an unreadable file.
    if (request->error().isEmpty()) downloaded = request->data();
  }
  auto picture = inBackground([=] {
    auto tex = PhotoWidget::scaleTexture(*Texture::decode(isRemote ? downloaded : files::read(path.str())));
    return OwnPicture{tex, tex->toPng()};
  });
  co_await picture;
  if (picture->result.photoBuf.isEmpty())
    Toast::ShowMsg(Toast::Key(isRemote ? "license.imagefail2" : "license.imagefail"));
  else
    onPicked(picture->result);
}

// Neither answer repeats the pick. After changing the permission the player has to choose the
// photo again.
static void explain(PictureSource source, bool isDenied) {
  if (isDenied)
    Toast::ShowMsg(
        Toast::Key(source == PictureSource::Camera ? "license.camerapermission" : "license.gallerypermission"));
  MessageWindow::ShowOk("license.reqpermission", [=](MessageWindowResultType answer) {
    if (answer != MessageWindowResultType::Ok) return;
    if (isDenied)
      services().pictures->openSettings();
    else
      services().pictures->requestPermission(source);
  });
}

void pick(PictureSource source, Callback<const OwnPicture&> onPicked) {
  // Set before the picker opens. It is cleared when the picker replies, or below if the permission
  // is not granted.
  setSwitching(true);
  auto permission = services().pictures->pick(source, "Select a image", [onPicked](const Text& path) {
    setSwitching(false);
    // An absent path means that the player picked nothing, which needs no message. A path that is
    // present but empty is a failure.
    if (path.isAbsent()) return;
    if (path.isEmpty()) return Toast::ShowMsg(Toast::Key("license.imagefail"));
    if (auto loader = TextureUpDownLoader::Instance) loader->start(load(path, onPicked));
  });
  if (permission == Permission::Granted) return;
  setSwitching(false);
  explain(source, permission == Permission::Denied);
}

// --- uploading

static Routine send(Bytes photoBuf, uint64_t photoId, ToastKey failure, Callback<uint64_t> onUploaded) {
  auto check = VersionCheckModule::Instance;
  bool arrived = false;
  // An id of 0 cannot hold a photo, so it skips the upload and ends like a failure. `arrived` can
  // be captured by reference because it lives in the routine, which waits here.
  if (photoId != 0)
    co_await TextureUpDownLoader::UploadBuf(check ? check->PhotoUploadUrl() : "", photoBuf, photoId,
                                            [&arrived](bool) { arrived = true; });
  if (!arrived) Toast::ShowMsg(failure);
  onUploaded(arrived ? photoId : 0);
}

void upload(const Bytes& photoBuf, const ToastKey& failure, Callback<uint64_t> onUploaded) {
  auto request = make<RegisterPhoto>();
  request->stage = toText(KelvoBuildSetting::runtimeStage());
  // Copies the bytes and callbacks, since the reply comes after upload() has returned.
  Callback<RegisterPhoto::Result&> onReply = [=](RegisterPhoto::Result& reply) {
    TextureUpDownLoader::Instance->start(send(photoBuf, reply.uid, failure, onUploaded));
  };
  ErrorCallback onError = [=](const ReqError& error) {
    // A ServerError brings its own text, so `failure` would be a second message. The caller gets 0
    // either way.
    if (error.errType != ReqError::Type::ServerError) Toast::ShowMsg(failure);
    onUploaded(0);
  };
  NetMsgExtension::Request(request, onReply, onError);
}

}  // namespace Kelvo::PictureUpload
