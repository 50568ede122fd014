#pragma once
#include "engine/assets/Texture.h"
#include "engine/platform/Services.h"
#include "Kelvo/ui/windows/Toast.h"

namespace Kelvo {

// Photo that the player has taken with the camera or chosen from his gallery.
struct OwnPicture {
  Ref<Texture> tex;  // PhotoWidget::photoSize on each side
  Bytes photoBuf;    // the same as a PNG file
};

// The way of a picture from the device to the photo server, for profiles and for the marks of guilds. It goes on when
// the screen that began it has closed, so a callback names its component by a Live:
//
//   PictureUpload::pick(PictureSource::Gallery, [self = Live(*this)](const OwnPicture& picture) {
//     if (self) self->show(picture);
//   });
namespace PictureUpload {

// Calls back with a picture and not otherwise: who picks none wants none, and of a failure the player is told.
void pick(PictureSource source, Callback<const OwnPicture&> onPicked);

// Calls back with the id under which the server has it, or with 0. Then the player was told, by the text that is named
// here or by the server's own.
void upload(const Bytes& photoBuf, const ToastKey& failure, Callback<uint64_t> onUploaded);

}  // namespace PictureUpload

}  // namespace Kelvo
