#pragma once
#include "engine/assets/Texture.h"
#include "engine/platform/Services.h"
#include "Kelvo/ui/windows/Toast.h"

namespace Kelvo {

// A photo taken with the camera or selected from the gallery.
struct OwnPicture {
  Ref<Texture> tex;  // width and height are PhotoWidget::photoSize
  Bytes photoBuf;    // the same photo as a PNG file
};

// Picks photos on the device and uploads them to the photo server, for profiles and guild marks. This continues after
// the screen that started it has closed, so callbacks must capture components as Live:
//
//   PictureUpload::pick(PictureSource::Gallery, [self = Live(*this)](const OwnPicture& picture) {
//     if (self) self->show(picture);
//   });
namespace PictureUpload {

// Calls back only if the player has picked a photo. Errors are shown to the player.
void pick(PictureSource source, Callback<const OwnPicture&> onPicked);

// Calls back with the id of the photo on the server, or with 0 after an error. In that case the player has been shown
// `failure`, or the server's own text.
void upload(const Bytes& photoBuf, const ToastKey& failure, Callback<uint64_t> onUploaded);

}  // namespace PictureUpload

}  // namespace Kelvo
