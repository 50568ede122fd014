#pragma once
#include <future>

#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/devtools/uploader/StorageClient.h"

namespace Kelvo {

// Puts builds and texts into cloud storage, for the tools that publish them:
//   auto address = AwsUploader(region, key, secret).uploadFile("kelvo.apk", "builds/kelvo.apk").get();
//
// Each call works on a thread of its own. An address is absent when the service refuses the upload, which the log
// explains; get() throws when the service doesn't answer.
class AwsUploader {
 public:
  AwsUploader(Ref<AwsRegion> region, Secret<Text> accessKey, Secret<Text> secretKey);
  void Dispose() { client_ = nullptr; }  // what runs goes on to its end

  Text getUrl(const Text& key) const { return region_->GetUrl(key); }

  // Whether the bucket is there afterwards.
  std::future<bool> checkAndCreateBucketAsync(const Text& bucketName) const;
  std::future<bool> createABucketAsync(const Text& bucketName) const;

  std::future<Text> uploadBuf(Bytes buf, uint64_t photoUid) const;
  std::future<Text> uploadFile(const Text& local, const Text& remote) const;  // never throws: it logs every failure
  std::future<Text> UploadText(const Text& text, const Text& remote) const;

 private:
  Ref<AwsRegion> region_;
  Ref<StorageClient> client_;
};

}  // namespace Kelvo
