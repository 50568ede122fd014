/*
 * Shows pictures from the web in images, and keeps them in memory and in files. Each picture has a
 * unit under a key such as "GM_7", which also names its file. LoadSub serves a request from
 * memory, then from the file, and otherwise starts a download; all of these finish in the unit's
 * end method, which updates the image and calls back. An index file records the units, so that
 * Init can find the stored pictures after a restart and delete old ones.
 */
#include "Kelvo/assets/TextureUpDownLoader.h"

#include "engine/platform/Files.h"
#include "engine/ui/Image.h"
#include "Kelvo/core/Helper.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/net/WebClientExtension.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Split.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Base64.h"

namespace Kelvo {
namespace {

// Counts only the repetitions: a download makes up to four requests.
constexpr int retries = 3;

std::string indexFile() { return Helper::PathForDocumentsFile("TDindexfile.txt"); }

// A failure is only logged, since the picture can be shown without being stored.
void store(const std::string& path, ByteView content) try { files::write(path, content); } catch (const Error&) {
  Logger::exception();
}

}  // namespace

// The state of one picture. It stays in the table after a failure, ready for the next request.
struct TextureUpDownLoader::DownloadInfoUnit : Object {
  // Anything but None means that a request is under way, and makes LoadSub turn away others for
  // the same key.
  ProcessSeq curSeq{};
  Live<Image> targetImg;
  Text resUrl = "";
  TextureDownloadType eType{};
  Text identifyKey;
  USec accessTimeUSec = 0;
  Ref<Texture> textureData;
  Callback<bool> onLoadComplete;

  // Parses "aHR0cDovL2E/Yg==/GuildMark/GM_7/1600000000". The Base64 URL may contain slashes, too, so reads from the
  // end.
  static Ref<DownloadInfoUnit> parseEntry(std::string_view entry) {
    // In the example, the loop takes "1600000000", "GM_7" and "GuildMark" from the end. What is
    // left is "aHR0cDovL2E/Yg==", with its own slash intact.
    std::string_view fields[3];
    for (int i = 2; i >= 0; --i) {
      auto slash = entry.rfind('/');
      if (slash == entry.npos) throw FormatError("fields are missing");
      fields[i] = entry.substr(slash + 1);
      entry = entry.substr(0, slash);
    }
    auto unit = make<DownloadInfoUnit>();
    unit->resUrl = textOf(fromBase64(entry));
    unit->eType = parseEnum<TextureDownloadType>(fields[0]);
    unit->identifyKey = fields[1];
    unit->accessTimeUSec = parse<USec>(fields[2]);
    return unit;
  }
  // The reverse of parseEntry; the order of the fields must match.
  std::string entry() const {
    return format("{0}/{1}/{2}/{3}", toBase64(bytesOf(resUrl)), eType, identifyKey, accessTimeUSec);
  }

  std::string file() const { return Helper::PathForDocumentsFile(identifyKey + ".tmp"); }
  // Players' own pictures are small, unless a cheating client has uploaded one that fills the memory of all who see it.
  bool decode(const Bytes& content) try {
    constexpr int maxPhotoSide = 1024;
    bool isPlayers = eType == TextureDownloadType::UserLicense || eType == TextureDownloadType::GuildMark;
    // Drops the old picture first, so that it is gone even if decoding throws.
    textureData = nullptr;
    textureData = Texture::decode(content, isPlayers ? maxPhotoSide : Texture::maxSide);
    return true;
  } catch (const Error& failure) {
    Logger::error(format("{0} isn't a valid picture: {1}", identifyKey, failure.message()));
    return false;
  }
  // Shows the picture, or none after a failure. In that case the next request downloads it again.
  bool end(bool success) {
    // Without a URL, the unit differs from any request with a real one, which leads LoadSub to the
    // download.
    if (!success) {
      resUrl = "";
      textureData = nullptr;
    }
    SceneHelper::setActive(targetImg, true);
    if (targetImg) GUIHelper::setTexture(targetImg, textureData);
    // The unit is idle and its callback taken out before the call, so the callback can request the
    // same picture again without being turned away or losing its new callback.
    curSeq = ProcessSeq::None;
    if (auto callback = std::exchange(onLoadComplete, nullptr)) callback(success);
    return success;
  }
};

Routine TextureUpDownLoader::Init() {
  files::makeFolder(Helper::PathForDocumentsFile(""));
  if (files::exists(indexFile())) readIndex();
  co_return;
}

void TextureUpDownLoader::readIndex() {
  auto index = files::readText(indexFile());
  for (auto entry : split(index, ";")) {
    if (entry.empty()) continue;
    // A damaged entry is logged and skipped on its own; the rest of the index is still read.
    try {
      auto unit = DownloadInfoUnit::parseEntry(entry);
      // An entry that is exactly seven days old is kept.
      if (TimeUtil::GetCurrentUSec() - unit->accessTimeUSec <= OldFileOffsetSec)
        units_.set(unit->identifyKey, unit);
      else
        files::remove(unit->file());
    } catch (const Error& failure) {
      Logger::error(format("Skipped the index entry {0}: {1}", entry, failure.message()));
    }
  }
}

void TextureUpDownLoader::writeIndex() const {
  std::string index;
  // Rewrites the whole index, with semicolons only between the entries.
  for (auto [key, unit] : units_) index += (index.empty() ? "" : ";") + unit->entry();
  store(indexFile(), bytesOf(index));
}

Text TextureUpDownLoader::GetUrl(uint64_t photoUid) {
  auto region = KelvoBuildSetting::currentSetting().photoRegion;
  // Without a region the URL is empty, and LoadSub reports a failure for it.
  return region ? region->GetUrl(std::to_string(photoUid)) : "";
}

void TextureUpDownLoader::LoadGuildMark(Live<Image> image, int64_t guildId, uint64_t photoUid,
                                        Callback<const Ref<Texture>&> onLoadComplete) {
  // The image stays as it is, and the callback isn't called.
  if (guildId == 0) return;
  Text key = format("GM_{0}", guildId);
  Callback<bool> onEnd;
  // Looks the unit up when the loading ends. LoadSub has added it by then, and its texture is null
  // after a failure, so the flag isn't needed.
  if (onLoadComplete) onEnd = [=, this](bool) { onLoadComplete(units_.get(key)->textureData); };
  LoadSub(image, TextureDownloadType::GuildMark, key, GetUrl(photoUid), onEnd);
}
bool TextureUpDownLoader::LoadUserLicense(Live<Image> image, int64_t teamId, uint64_t photoUid,
                                          Callback<bool> onLoadComplete) {
  return teamId != 0 && LoadSub(image, TextureDownloadType::UserLicense, format("UL_{0}", teamId), GetUrl(photoUid),
                                std::move(onLoadComplete));
}
void TextureUpDownLoader::LoadEventData(Live<Image> image, int64_t eventId, const Text& url,
                                        Callback<bool> onLoadComplete) {
  // The prefix keeps the kinds apart: event 5 and notice 5 have different keys and files.
  LoadSub(image, TextureDownloadType::EventData, format("ED_{0}", eventId), url, std::move(onLoadComplete));
}
void TextureUpDownLoader::LoadNoticeData(Live<Image> image, uint64_t noticeId, const Text& url,
                                         Callback<bool> onLoadComplete) {
  LoadSub(image, TextureDownloadType::NoticeData, format("ND_{0}", noticeId), url, std::move(onLoadComplete));
}

bool TextureUpDownLoader::LoadSub(Live<Image> image, TextureDownloadType type, const Text& key, const Text& url,
                                  Callback<bool> onLoadComplete) {
  auto unit = units_.get(key);
  // User photos stay visible while they load. Images of the other kinds are hidden until the end
  // method shows them.
  if (type != TextureDownloadType::UserLicense) SceneHelper::setActive(image, false);
  for (auto [otherKey, other] : units_)  // the cell of a list may have been waiting for another picture
    if (other != unit && other->targetImg == image) other->targetImg = nullptr;
  if (unit && unit->curSeq != ProcessSeq::None) {
    // Even if the image is adopted here, the callback of this request is dropped and the first one
    // stays.
    if (!unit->targetImg) unit->targetImg = image;
    return false;
  }

  bool isNew = !unit;
  if (isNew) {
    unit = units_.add(key, make<DownloadInfoUnit>());
    unit->eType = type;
    unit->identifyKey = key;
  }
  unit->targetImg = image;
  unit->onLoadComplete = std::move(onLoadComplete);
  unit->accessTimeUSec = TimeUtil::GetCurrentUSec();
  // A new unit also discards a leftover file, because nothing tells which URL it came from.
  if (isNew || unit->resUrl.view() != url.view()) {
    files::remove(unit->file());  // otherwise the old picture would be shown for the new URL if the download fails
    unit->resUrl = url.str();
    writeIndex();
  } else if (unit->textureData) {
    return unit->end(true);
  } else if (files::exists(unit->file())) {
    // If the file is damaged, this request fails and the next one downloads the picture.
    unit->curSeq = ProcessSeq::ReqFileLoad;
    return unit->end(unit->decode(files::read(unit->file())));
  }
  unit->curSeq = ProcessSeq::ReqDownload;
  // Fails at once, without a request to the network.
  if (url.isEmpty()) return unit->end(false);
  start(download(unit));
  return false;
}

Routine TextureUpDownLoader::download(Ref<DownloadInfoUnit> unit) {
  unit->curSeq = ProcessSeq::Downloading;
  // Runs with 3, 2, 1 and 0 left. Only failed requests are repeated.
  for (int left = retries; left >= 0; --left) {
    auto request = make<HttpRequest>(unit->resUrl);
    co_await WebClientExtension::fetch(request);
    if (request->error().isEmpty()) {
      // An answer that isn't a picture ends the download, and is never stored.
      bool isPicture = unit->decode(request->data());
      if (isPicture) store(unit->file(), request->data());
      unit->end(isPicture);
      co_return;
    }
    Logger::log(format("{0} / {1}", request->error(), left));
  }
  unit->end(false);
}

Routine TextureUpDownLoader::UploadBuf(Text uploadUrl, Bytes buf, uint64_t photoUid, Callback<bool> callback) {
  auto request = make<HttpRequest>(uploadUrl, "POST");
  // The server receives the photo's number as the file name.
  request->body = HttpBody::multipart({{"file", buf, std::to_string(photoUid), "image/png"}});
  co_await WebClientExtension::fetch(request);
  Logger::log(request->error().isEmpty() ? "Form upload complete!" : request->error());
  // The answer must be exactly "OK"; a line break after it already counts as a failure.
  if (textOf(request->data()) != "OK")
    Logger::log(format("Photo upload failed url:{0} filesize:{1}", uploadUrl, buf.size()));
  else if (callback)
    callback(true);
}

}  // namespace Kelvo
