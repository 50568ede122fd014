#pragma once
#include <optional>

#include "Kelvo/Base.h"
#include "TovakCoreLib/util/Hash.h"

// Status of servers and data, as in the JSON files of the content delivery network.
namespace Kelvo {

struct ServerState : Record {
  Text Comment, State, Message, CompleteTime;
  FIELDS(Comment, State, Message, CompleteTime)
};
struct AuthServer : Record {
  Text PlatformURL, Comment, LoginServerAddr;
  FIELDS(PlatformURL, Comment, LoginServerAddr)
};
struct CrashReport : Record {
  Text URL;
  FIELDS(URL)
};
struct UrlsInfo : Record {
  Text CS = "", Help = "", Coupon = "", Terms = "", News = "";
  FIELDS(CS, Help, Coupon, Terms, News)
};
struct ServerInfoStatus : Record {
  Ref<Kelvo::ServerState> ServerState;
  Ref<Kelvo::AuthServer> AuthServer;
  Text EmergencyInfoURL, BadWordInfoURL;
  Ref<Kelvo::CrashReport> CrashReport;
  Text PhotoUploadUrl, ErrorReportUrl;
  Ref<UrlsInfo> Urls;
  Text FCMTopic;
  FIELDS(ServerState, AuthServer, EmergencyInfoURL, BadWordInfoURL, CrashReport, PhotoUploadUrl, ErrorReportUrl, Urls,
         FCMTopic)

  // Topic of the push notifications for this platform.
  Text getFCMTopic() const { return FCMTopic.isEmpty() ? "" : FCMTopic + "A"; }
};

struct BlockedBundle : Record {
  Text platform, bundleId, downloadLink;
  FIELDS(platform, bundleId, downloadLink)
};
struct AppBlockInfo : Record {
  List<Text> MappingKeyPopUpLogins = empty;
  List<Ref<Kelvo::BlockedBundle>> BlockedBundle = empty;
  FIELDS(MappingKeyPopUpLogins, BlockedBundle)
};
struct AppMeta : Record {
  Text platform, bundleId, metainfos;
  FIELDS(platform, bundleId, metainfos)
};
struct AppMetaInfo : Record {
  List<Ref<AppMeta>> AppMetas = empty;
  FIELDS(AppMetas)
};

struct ServerStatus : Record {
  Ref<ServerInfoStatus> ServerInfo;
  Ref<Kelvo::AppBlockInfo> AppBlockInfo;
  Ref<Kelvo::AppMetaInfo> AppMetaInfo;
  FIELDS(ServerInfo, AppBlockInfo, AppMetaInfo)
};

// Address and version of an archive, or of a packed group of archives.
class AssetUrl : public Record {
 public:
  Text name, url, urlSub, hash;
  uint32_t crc = 0;
  int64_t size = 1;
  Text hashExtra;  // of an alternative version that is valid, too
  uint32_t crcExtra = 0;
  int64_t sizeExtra = 1;
  bool additional = false;  // optional; only downloaded if the player wants it
  FIELDS(name, url, urlSub, hash, crc, size, hashExtra, crcExtra, sizeExtra, additional)

  AssetUrl() = default;
  explicit AssetUrl(Text localPath) : localPath_(std::move(localPath)) {}
  const Text& GetLocalPath() const { return localPath_; }

  // Checks the device on the first call, and keeps the result until onDownloaded(). Sets the hash to the version on the
  // device, or else to the one to download.
  bool ShouldBeDownloaded(Hash128& downloadedHash, bool includeAdditional);
  bool GetDownloadedHash(Hash128& downloadedHash) const;  // whether a valid version is on the device
  void onDownloaded();
  Hash128 version() const;  // newest version; zeros if `hash` is absent
  bool accepts(const Hash128& version) const;

 private:
  Text localPath_;
  std::optional<bool> shouldBeDownloaded_;
  Hash128 downloadedHash_;
};

struct DataStatus : Record {
  int dataVersion = 0;
  Dict<Text, Ref<AssetUrl>> groups = empty, assets = empty;
  FIELDS(dataVersion, groups, assets)
};

struct EmergencyNotice : Record {
  Text message, action, link;
  FIELDS(message, action, link)
};

}  // namespace Kelvo
