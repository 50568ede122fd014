/*
 * Lets the player take or choose a photo, uploads it and remembers the picture and its id. A press
 * leads from pick through onPicked to onUploaded, and isUploading_ connects these steps, so that
 * only one upload runs at a time. The result is read by the registration window or passed to the
 * callback given to Show.
 */
#include "Kelvo/screens/social/profile/RegisterLicense_Photo.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/profile/PictureUpload.h"
#include "Kelvo/screens/social/profile/RegisterLicensePages.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RegisterLicense_Photo)

void RegisterLicense_Photo::plain(Node& node) {
  using namespace PlainParts;
  constexpr float side = 2 * PhotoWidget::photoSize;
  constexpr Vector2 press{160, look.line};
  auto& stage = plainPage(node, "Add a photo");
  photo = addPlain<PhotoWidget>(stage, "photo");
  Rect::of(photo->node()).setSize({side, side});
  // The photo is moved up by half a button's height. Together with the offset of the buttons, this
  // leaves exactly look.gap between the photo and the buttons.
  pin(photo->node(), {0.5f, 0.5f}, {0, press.y / 2});
  Btn_Camera = addTextButton(stage, "Btn_Camera", {}, press, "Take photo");
  // The buttons are 160 wide and their centres are 84 to the left and right, which leaves 8
  // between them.
  pin(Btn_Camera->node(), {0.5f, 0.5f}, {-press.x / 2 - 4, -side / 2 - look.gap});
  Btn_SelectPicture = addTextButton(stage, "Btn_SelectPicture", {}, press, "Choose photo");
  pin(Btn_SelectPicture->node(), {0.5f, 0.5f}, {press.x / 2 + 4, -side / 2 - look.gap});
  auto& wait = addText(photo->node(), "uploading", {}, {side, look.line}, look.small);
  wait.setText("Uploading…");
  wait.colour = look.title;
  uploading = wait.node();
}

void RegisterLicense_Photo::onWake() {
  GUIHelper::AddButtonHandler(Btn_Camera, *this, [](RegisterLicense_Photo& self) { self.pick(true); });
  GUIHelper::AddButtonHandler(Btn_SelectPicture, *this, [](RegisterLicense_Photo& self) { self.pick(false); });
}

// The uploaded picture has to be set after the current photo, or it would be replaced. The label
// is set here too, since an upload may still be running when the page opens again.
void RegisterLicense_Photo::onOpen() {
  if (photo) photo->Set(Session::getAvatarGuild());
  if (photo && tex_) photo->SetTex(tex_);
  SceneHelper::setActive(uploading, isUploading_);
}

void RegisterLicense_Photo::Show(Callback<uint64_t> onChangedPhoto) {
  // Forgets the picture of an earlier use, so onOpen shows the current photo.
  tex_ = nullptr;
  onChangePhotoUid_ = std::move(onChangedPhoto);
  onOpen();
  node().setActive(true);
}

// Uploads only one photo at a time, since each new photo on a card may cost something.
void RegisterLicense_Photo::pick(bool fromCamera) {
  if (isUploading_) return;
  PictureUpload::pick(fromCamera ? PictureSource::Camera : PictureSource::Gallery,
                      whileAlive(*this, &RegisterLicense_Photo::onPicked));
}

void RegisterLicense_Photo::onPicked(const OwnPicture& picture) {
  // pick doesn't set the flag, so a second picture could arrive after two requests. The first one
  // sets it here, and the second is dropped.
  if (std::exchange(isUploading_, true)) return;
  SceneHelper::setActive(uploading, true);
  PictureUpload::upload(picture.photoBuf, Toast::Key("uploadphoto.failed"),
                        [self = Live(*this), tex = picture.tex](uint64_t uid) {
                          if (self) self->onUploaded(tex, uid);
                        });
}

void RegisterLicense_Photo::onUploaded(const Ref<Texture>& picture, uint64_t uid) {
  // Reset before the result is checked, so that the player can try again after a failure. An id of
  // 0 means failure and keeps the previous photo.
  isUploading_ = false;
  SceneHelper::setActive(uploading, false);
  if (uid == 0) return;
  tex_ = picture;
  photoUid_ = uid;
  if (photo) photo->SetTex(picture);
  // Calls a copy, because the callback may close this panel or show it again, which changes the
  // field while the function is still running.
  if (auto callback = onChangePhotoUid_) callback(uid);
}

}  // namespace Kelvo
