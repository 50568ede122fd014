#pragma once
#include <chrono>

#include "engine/net/HttpRequest.h"
#include "engine/ResetAtStart.h"
#include "Kelvo/Base.h"

namespace Kelvo {

struct AwsRegion;

// Runs a request and blocks until it ends. Cancels it after several minutes without progress. For tools only.
void finish(HttpRequest& request);

// Client of an S3-compatible cloud storage. Everything that it creates is publicly readable.
//
// Errors of the service are logged and returned as an answer. Throws if the service doesn't respond.
class StorageClient : public Object {
 public:
  struct Answer {
    int status = 0;
    std::string text;
    bool isGood() const { return status == 200; }
  };
  StorageClient(const AwsRegion& region, Secret<Text> accessKey, Secret<Text> secretKey);

  Answer listBuckets() const { return ask("GET", {}, {}, {}); }
  Answer createBucket(const Text& bucket) const;
  Answer putObject(const Text& bucket, const Text& key, HttpBody body) const;

  // Before the first retry. It doubles with each further one.
  static inline std::chrono::milliseconds& pause = resetAtStart(100);

 private:
  std::string addressOf(const Text& bucket) const;
  Answer ask(const char* method, const Text& bucket, const std::string& path, const HttpBody& body) const;

  const Text endpoint_;        // including the scheme
  const bool isBucketInHost_;  // otherwise the path begins with the bucket
  HttpRequest::Signature signature_;
};

}  // namespace Kelvo
