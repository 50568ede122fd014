#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/CashRecords.h"

namespace Kelvo {

// A place of the content delivery network.
struct AwsRegion : Record {
  ENUM(RefreshMethod, None, ReqByUrl, Invalidate);
  Text name, serviceUrl, region, bucketName, cloudFrontBaseUrl, distibutionId, invalidationUrl;
  RefreshMethod refreshMethod{};
  FIELDS(name, serviceUrl, region, bucketName, cloudFrontBaseUrl, distibutionId, invalidationUrl, refreshMethod)

  Text GetUrl(const Text& key) const;
};

// The editions, by region or store.
ENUM(BuildStage, INTERNAL, TOVAK, STAGE2, STAGE3, STAGE4, STAGE5, STAGE6, STAGE7, STAGE8, STAGE9, STAGE10, STAGE11);

// What one edition of the program is.
struct KelvoBuildSetting {
  struct Setting : Record {
    Text companyName;
    BuildStage buildStage{};    // that this record builds
    BuildStage runtimeStage{};  // whose servers and content it uses
    Text packageName_And, packageName_Ios, productName, iosAppId, updatePage, reviewPage;
    Text iosSigninUrl = "AppleSignIn";
    Text appleAuthUrl = "", appleClientId = "";  // of Apple's page for signing in
    bool enableGoogleLogin = true, enableAppleLogin = true, enableFacebookLogin = true;
    Platform market{};  // the store that sells this edition; None is that of the device
    List<Ref<AwsRegion>> feRegions = empty, abRegions = empty;
    Ref<AwsRegion> photoRegion;
    FIELDS(companyName, buildStage, runtimeStage, packageName_And, packageName_Ios, productName, iosAppId, updatePage,
           reviewPage, iosSigninUrl, appleAuthUrl, appleClientId, enableGoogleLogin, enableAppleLogin, enableFacebookLogin, market, feRegions, abRegions,
           photoRegion)

    Text GetServerStatusUrl(const Text& server) const;
    Text GetServerListUrl() const;
    Text GetDataStatusUrl(const Text& platform, int dataVersion, int idx) const;  // -1 is the latest
    Text GetBuildCodeUrl(const Text& platform, int buildCode) const;
    Text GetUpdatePage() const;
    Text GetReviewPage() const;
  };

  static const Setting& currentSetting();
  static BuildStage runtimeStage() { return currentSetting().runtimeStage; }
  static Ref<Setting> getSetting(BuildStage stage);
  static Text globalServerOverrideDir();  // the design data that global servers use
};

namespace AppHelper {
void Quit();
}

}  // namespace Kelvo
