#pragma once
#include "Kelvo/screens/social/profile/RegisterLicenseWindow.h"

namespace Kelvo {

class PhotoWidget;
struct OwnPicture;

// Takes or selects a photo for the profile. It is either a page of the registration, which reads photoUid(), or a panel
// in front of a profile card, which passes a callback.
class RegisterLicense_Photo : public RegisterLicenseWindow::Step {
 public:
  Live<Button> Btn_Camera, Btn_SelectPicture;
  Live<Node> uploading;
  Live<PhotoWidget> photo;
  FIELDS(base<RegisterLicenseWindow::Step>(this), Btn_Camera, Btn_SelectPicture, uploading, photo)
  void plain(Node& node);

  // The last photo that was uploaded; null and 0 before that.
  const Ref<Texture>& tex() const { return tex_; }
  uint64_t photoUid() const { return photoUid_; }

  void Show(Callback<uint64_t> onChangedPhoto);
  void onOpen() override;
  void AutoSelect() override {}
  void onWake() override;
  void onDestroy() override { onChangePhotoUid_ = nullptr; }

 private:
  void pick(bool fromCamera);
  void onPicked(const OwnPicture& picture);
  void onUploaded(const Ref<Texture>& picture, uint64_t uid);

  Ref<Texture> tex_;
  uint64_t photoUid_ = 0;
  Callback<uint64_t> onChangePhotoUid_;
  bool isUploading_ = false;
};

}  // namespace Kelvo
