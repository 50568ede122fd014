#pragma once
#include <future>

#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/devtools/uploader/StorageClient.h"

namespace Kelvo {

// Uploads builds and texts to cloud storage, for the tools that publish them:
//   auto address = AwsUploader(region, key, secret).uploadFile("kelvo.apk", "builds/kelvo.apk").get();
//
// Each call runs in a thread of its own. The address is null if the service refuses the upload, and the log contains
// the reason; get() throws if the service doesn't respond.
class AwsUploader {
 public:
  AwsUploader(Ref<AwsRegion> region, Secret<Text> accessKey, Secret<Text> secretKey);
  void Dispose() { client_ = nullptr; }  // running uploads are still completed

  Text getUrl(const Text& key) const { return region_->GetUrl(key); }

  // The result is whether the bucket exists afterwards.
  std::future<bool> checkAndCreateBucketAsync(const Text& bucketName) const;
  std::future<bool> createABucketAsync(const Text& bucketName) const;

  std::future<Text> uploadBuf(Bytes buf, uint64_t photoUid) const;
  // The future never throws; all failures are logged.
  std::future<Text> uploadFile(const Text& local, const Text& remote) const;
  std::future<Text> UploadText(const Text& text, const Text& remote) const;

 private:
  Ref<AwsRegion> region_;
  Ref<StorageClient> client_;
};

}  // namespace Kelvo
