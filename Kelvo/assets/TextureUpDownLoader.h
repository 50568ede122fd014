#pragma once
#include "engine/assets/Texture.h"
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

struct PhotoServerInfo {
  Text UploadUrl = "http://localhost:15001/api/image";  // of a developer's own machine
};

// Pictures from the web: photos of players, marks of guilds, events and notices. Each is fetched once for its address,
// stays on the device, and is forgotten when nobody has asked for it in seven days.
//
// A picture that is on its way finishes for the image and the callback that it began with; who asks meanwhile is passed
// over, unless that image has gone or shows another by now.
class TextureUpDownLoader : public Module<TextureUpDownLoader> {
 public:
  ENUM(TextureDownloadType, None, GuildMark, UserLicense, NoticeData, EventData);
  ENUM(ProcessSeq, None, CheckFile, ReqFileLoad, ReqDownload, Downloading);
  static constexpr USec OldFileOffsetSec = 7 * TimeUtil::Const_SecPerDay;

  // The callback gets the picture, or none, now or later.
  void LoadGuildMark(Live<Image> image, int64_t guildId, uint64_t photoUid,
                     Callback<const Ref<Texture>&> onLoadComplete = {});
  // True when the photo was shown at once. The callback tells whether there is one, then or later.
  bool LoadUserLicense(Live<Image> image, int64_t teamId, uint64_t photoUid, Callback<bool> onLoadComplete);
  void LoadEventData(Live<Image> image, int64_t eventId, const Text& url, Callback<bool> onLoadComplete);
  void LoadNoticeData(Live<Image> image, uint64_t noticeId, const Text& url, Callback<bool> onLoadComplete);

  // To be run by who waits for it. An upload that fails is logged, and ends without a call.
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
