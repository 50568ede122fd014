#pragma once
#include "engine/assets/Texture.h"
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

struct PhotoServerInfo {
  Text UploadUrl = "http://localhost:15001/api/image";  // on the developer's machine
};

// Downloads pictures: player photos, guild marks, events and notices. Each picture is stored on the device, and deleted
// after seven days without a request.
//
// While a picture is being downloaded, further requests for it are ignored, so that only the first image and callback
// receive it. Another image only takes the place of the first one if that has been destroyed, or shows another picture
// by then.
class TextureUpDownLoader : public Module<TextureUpDownLoader> {
 public:
  ENUM(TextureDownloadType, None, GuildMark, UserLicense, NoticeData, EventData);
  ENUM(ProcessSeq, None, CheckFile, ReqFileLoad, ReqDownload, Downloading);
  static constexpr USec OldFileOffsetSec = 7 * TimeUtil::Const_SecPerDay;

  // The callback receives the picture, or null on failure. It may run before this returns.
  void LoadGuildMark(Live<Image> image, int64_t guildId, uint64_t photoUid,
                     Callback<const Ref<Texture>&> onLoadComplete = {});
  // Returns true if the photo is shown immediately. The callback receives whether there is a photo, and may run before
  // this returns.
  bool LoadUserLicense(Live<Image> image, int64_t teamId, uint64_t photoUid, Callback<bool> onLoadComplete);
  void LoadEventData(Live<Image> image, int64_t eventId, const Text& url, Callback<bool> onLoadComplete);
  void LoadNoticeData(Live<Image> image, uint64_t noticeId, const Text& url, Callback<bool> onLoadComplete);

  // To be awaited by the caller. A failed upload is logged, and the callback isn't called.
  static Routine UploadBuf(Text uploadUrl, Bytes buf, uint64_t photoUid, Callback<bool> callback);
  static Text GetUrl(uint64_t photoUid);

  Routine Init() override;

 private:
  struct DownloadInfoUnit;
  bool LoadSub(Live<Image> image, TextureDownloadType type, const Text& key, const Text& url,
               Callback<bool> onLoadComplete);
  Routine download(Ref<DownloadInfoUnit> unit);
  void readIndex();
  void writeIndex() const;
  Dict<Text, Ref<DownloadInfoUnit>> units_ = empty;  // by key
};

}  // namespace Kelvo
