#pragma once
#include <optional>

#include "Kelvo/Base.h"
#include "TovakCoreLib/util/Hash.h"

// State of servers and data by the content delivery network, as its JSON files have it.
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

  Text getFCMTopic() const { return FCMTopic.isEmpty() ? "" : FCMTopic + "A"; }  // whose messages this program gets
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

// An archive, or a packed group of them, and where it comes from.
class AssetUrl : public Record {
 public:
  Text name, url, urlSub, hash;
  uint32_t crc = 0;
  int64_t size = 1;
  Text hashExtra;  // of a second version that will do as well
  uint32_t crcExtra = 0;
  int64_t sizeExtra = 1;
  bool additional = false;  // only who wants it gets it
  FIELDS(name, url, urlSub, hash, crc, size, hashExtra, crcExtra, sizeExtra, additional)

  AssetUrl() = default;
  explicit AssetUrl(Text localPath) : localPath_(std::move(localPath)) {}
  const Text& GetLocalPath() const { return localPath_; }

  // The first question looks at the device, later ones remember the answer until the archive has come. The hash is that
  // of the version on the device, or else of the one to fetch.
  bool ShouldBeDownloaded(Hash128& downloadedHash, bool includeAdditional);
  bool GetDownloadedHash(Hash128& downloadedHash) const;  // whether a version that will do is on the device
  void onDownloaded();
  Hash128 version() const;  // the newest one; zeros when `hash` is none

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
