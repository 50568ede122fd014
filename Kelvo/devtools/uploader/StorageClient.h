#pragma once
#include <chrono>

#include "engine/net/HttpRequest.h"
#include "Kelvo/Base.h"

namespace Kelvo {

struct AwsRegion;

// Runs a request to its end, and gives up one in which nothing moves any more. For tools, which may wait.
void finish(HttpRequest& request);

// Speaks to a cloud storage of the S3 kind. What it creates can be read by everybody.
//
// A refusal is logged and comes back as an answer; throws when the service doesn't answer.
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

  static inline std::chrono::milliseconds pause{100};  // before the first repetition; it doubles each time

 private:
  std::string addressOf(const Text& bucket) const;
  Answer ask(const char* method, const Text& bucket, const std::string& path, const HttpBody& body) const;

  const Text endpoint_;        // with its scheme
  const bool isBucketInHost_;  // or it begins the path
  HttpRequest::Signature signature_;
};

}  // namespace Kelvo
