#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {

// A region of the content delivery network.
struct AwsRegion : Record {
  ENUM(RefreshMethod, None, ReqByUrl, Invalidate);
  Text name, serviceUrl, region, bucketName, cloudFrontBaseUrl, distibutionId, invalidationUrl;
  RefreshMethod refreshMethod{};
  FIELDS(name, serviceUrl, region, bucketName, cloudFrontBaseUrl, distibutionId, invalidationUrl, refreshMethod)

  // Returns the URL of a file. If cloudFrontBaseUrl has no scheme, it is a local folder.
  Text GetUrl(const Text& key) const;
};

// Settings for uploading error reports.
struct ErrorReportSetting : Record {
  bool canEditName = false;
  Text uploadUrl, uploadFileUrlFmt;
  Secret<Text> apikey;
  Text projectId;
  FIELDS(canEditName, uploadUrl, uploadFileUrlFmt, apikey, projectId)
};

// Build stages, one for each region or store.
ENUM(BuildStage, INTERNAL, TOVAK, STAGE2, STAGE3, STAGE4, STAGE5, STAGE6, STAGE7, STAGE8, STAGE9, STAGE10, STAGE11);
constexpr bool isKorean(BuildStage stage) { return stage >= BuildStage::STAGE3 && stage <= BuildStage::STAGE8; }

// Settings of all build stages, with their servers, store pages and switches. Loaded from a single file.
struct KelvoBuildSetting : Record {
  ENUM(BuildClientOption, DontBuild, APK, AAB);
  static constexpr std::string_view LatestDataVersionPostfix = "lastest2";

  struct Setting : Record {
    Text companyName;
    BuildStage buildStage{};    // stage that these settings belong to
    BuildStage runtimeStage{};  // stage whose servers and content it uses
    BuildClientOption buildClientForQA = BuildClientOption::APK, buildClientForLIVE = BuildClientOption::APK;
    Text packageName_And, packageName_Ios, productName, iosAppId, updatePage, reviewPage;
    Text iosSigninUrl = "AppleSignIn";
    Text appleAuthUrl = "", appleClientId = "";  // for Apple's sign-in page
    bool enableGoogleLogin = true, enableAppleLogin = true, enableFacebookLogin = true;
    Platform market{};  // store that sells this build; None means the default store of the device
    StoreMenuCategory firstStoreMenu = StoreMenuCategory::Package;  // first category shown in the in-game store
    Ref<ErrorReportSetting> errorReportSetting = make<ErrorReportSetting>();
    Secret<Text> appsFlyerKey = Text("");  // for the service that counts installations
    Text appsFlyerAppleId = "", appsFlyerScheme = "";
    Text defines = "";
    List<Ref<AwsRegion>> feRegions = empty, abRegions = empty;
    Ref<AwsRegion> photoRegion, apkRegion;
    FIELDS(companyName, buildStage, runtimeStage, buildClientForQA, buildClientForLIVE, packageName_And,
           packageName_Ios, productName, iosAppId, updatePage, reviewPage, iosSigninUrl, appleAuthUrl, appleClientId,
           enableGoogleLogin, enableAppleLogin, enableFacebookLogin, market, firstStoreMenu, errorReportSetting,
           appsFlyerKey, appsFlyerAppleId, appsFlyerScheme, defines, feRegions, abRegions, photoRegion, apkRegion)

    // File keys on the content delivery network, and their URLs.
    Text GetServerStatusFile(const Text& server) const;
    Text GetServerListFile() const;
    Text GetDataStatusFile(const Text& platform, int dataVersion) const;  // -1 for the latest version
    Text GetLatestDataStatus(const Text& platform) const { return GetDataStatusFile(platform, -1); }
    Text GetBuildCodeFile(const Text& platform, int buildCode) const;
    Text GetServerStatusUrl(const Text& server) const { return urlInRegion(0, GetServerStatusFile(server)); }
    Text GetServerListUrl() const { return urlInRegion(0, GetServerListFile()); }
    Text GetDataStatusUrl(const Text& platform, int dataVersion, int idx) const {
      return urlInRegion(idx, GetDataStatusFile(platform, dataVersion));
    }
    Text GetBuildCodeUrl(const Text& platform, int buildCode) const {
      return urlInRegion(0, GetBuildCodeFile(platform, buildCode));
    }
    Ref<AwsRegion> feRegion() const { return feRegions.get(0); }
    Text GetUpdatePage() const { return storePage(updatePage); }
    Text GetReviewPage() const { return storePage(reviewPage); }

   private:
    Text urlInRegion(int idx, const Text& key) const;  // URL in the region at this index, limited to the existing ones
    Text storePage(const Text& own) const;
  };

  BuildStage current{};           // build stage of this program
  Secret<Text> saveDataKey;       // encrypts the values in ClientSaveData; after a change, stored entries can't be read
  Secret<Text> balanceDataKey;    // encrypts the design data that the balance tool reads and writes
  Text globalServerDataSet = "";  // name of the design data set of the global servers
  Ref<AwsRegion> buildSettingRegion = make<AwsRegion>();
  List<Ref<Setting>> settings = empty;
  FIELDS(current, saveDataKey, balanceDataKey, globalServerDataSet, buildSettingRegion, settings)

  // Call load() once, before anything else. Without it, there is a single INTERNAL stage with default settings.
  static void load(const std::string& path);
  static void setInstance(Ref<KelvoBuildSetting> settings) { instance_ = std::move(settings); }
  static const KelvoBuildSetting& instance();

  static const Setting& currentSetting();
  static BuildStage runtimeStage() { return currentSetting().runtimeStage; }
  static Ref<Setting> getSetting(BuildStage stage);       // throws if the stage has no settings
  static Ref<Setting> getSetting(const Text& stageName);  // the name is case-sensitive
  static Text getPackageName(BuildStage stage, bool useIosBuild);
  static Text getProductName(BuildStage stage) { return getSetting(stage)->productName; }
  static bool checkDefine(const List<Text>& defines, const Text& val) { return defines.contains(val); }
  static Text GetBuildVersionFile(BuildStage stage, const Text& platform);
  static Text GetBuildVersionUrl(BuildStage stage, const Text& platform);
  static Text globalServerOverrideDir() { return instance().globalServerDataSet; }

 private:
  static inline Ref<KelvoBuildSetting> instance_;
};

namespace AppHelper {
void Quit();
}

}  // namespace Kelvo
