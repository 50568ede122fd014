/*
 * Talks to a storage service with an S3 interface through signed HTTP requests. `ask` is the
 * common path: it builds the address, sends the request through `finish`, repeats it after
 * temporary failures, and logs refusals. Refusals come back as an `Answer`, while a connection
 * that keeps failing throws.
 */
#include "Kelvo/devtools/uploader/StorageClient.h"

#include <thread>

#include "Kelvo/core/KelvoBuildSetting.h"
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/Stopwatch.h"

namespace Kelvo {

// Blocks until the request is done, and gives up when no bytes have moved for too long. The total
// time is unlimited, so large files may take as long as they need.
void finish(HttpRequest& request) {
  // Milliseconds without progress, before and during a transfer.
  constexpr double answerTimeout = 300'000, stallTimeout = 600'000;
  request.start();
  Stopwatch still;
  for (int64_t moved = 0; !request.done(); std::this_thread::sleep_for(std::chrono::milliseconds(2))) {
    int64_t sent = request.sent(), received = request.received();
    // `exchange` stores the new sum and returns the old one, so the clock restarts whenever bytes
    // have moved in either direction.
    if (std::exchange(moved, sent + received) != sent + received) still.restart();
    // Once the body is sent completely and nothing has come back, the request waits for an answer
    // again, and the shorter limit applies.
    bool isWithin = received > 0 || (sent > 0 && sent < request.body.content.size());
    if (still.milliseconds() > (isWithin ? stallTimeout : answerTimeout)) request.dispose();
  }
}

// --- addresses

static constexpr auto commonRegion = "us-east-1";  // used if the address names no region

// Returns "north" for "s3.north.cloud.example".
static Text regionOf(std::string_view host) {
  constexpr std::string_view service = "s3.";
  if (!host.starts_with(service)) return commonRegion;
  host.remove_prefix(service.size());
  auto end = host.find('.');
  // A region needs two more dots behind it. "s3.cloud.example" has only one after the prefix, so
  // "cloud" isn't taken for a region.
  bool isNamed = end != host.npos && host.find('.', end + 1) != host.npos;
  return isNamed ? host.substr(0, end) : commonRegion;
}

static Text withScheme(const Text& host) {
  return host.view().find("://") == std::string_view::npos ? "https://" + host.str() : host.str();
}

// If a region is set, its text is the host and buckets become subdomains. Otherwise the service
// URL is used, buckets go into the path, and requests are signed for the common region.
StorageClient::StorageClient(const AwsRegion& region, Secret<Text> accessKey, Secret<Text> secretKey)
    : endpoint_(withScheme(region.region.isEmpty() ? region.serviceUrl : region.region)),
      isBucketInHost_(!region.region.isEmpty()),
      signature_{std::move(accessKey), std::move(secretKey), regionOf(region.region)} {}

std::string StorageClient::addressOf(const Text& bucket) const {
  if (bucket.isEmpty()) return endpoint_.str();
  if (!isBucketInHost_) return endpoint_.str() + "/" + bucket.str();
  // Skips the scheme, which `withScheme` guarantees. The bucket "photos" on
  // "s3.north.cloud.example" becomes "photos.s3.north.cloud.example".
  auto host = endpoint_.view().find("://") + 3;
  return format("{0}{1}.{2}", endpoint_.view().substr(0, host), bucket, endpoint_.view().substr(host));
}

// Escapes all characters but letters, digits and "-._~/", as the signature requires.
static std::string pathOf(const Text& key) {
  std::string path;
  for (auto& letter : key.str()) {
    if (letter == '/')
      path += letter;
    else if (std::string_view("*()").find(letter) != std::string_view::npos)
      path += format("%{0:X2}", uint8_t(letter));
    else
      path += urlEscape({&letter, 1});
  }
  return path;
}

// --- requests

static std::string_view between(std::string_view text, std::string_view start, std::string_view end) {
  auto from = text.find(start);
  if (from == text.npos) return {};
  text.remove_prefix(from + start.size());
  // Without the end mark, `find` returns `npos` and the whole rest is returned.
  return text.substr(0, text.find(end));
}

static void logError(const StorageClient::Answer& answer) {
  auto code = between(answer.text, "<Code>", "</Code>"), message = between(answer.text, "<Message>", "</Message>");
  if (code == "InvalidAccessKeyId" || code == "InvalidSecurity") {
    Logger::error("Check the provided AWS Credentials.");
    Logger::error("Create an account on the website of the storage service.");
  } else {
    Logger::error(
        format("Error occurred. Message:{0}", message.empty() ? format("status {0}", answer.status) : message));
  }
}

StorageClient::Answer StorageClient::ask(const char* method, const Text& bucket, const std::string& path,
                                         const HttpBody& body) const {
  constexpr int maxRetries = 5;
  for (int repetition = 0;; ++repetition) {
    // Each attempt needs a new request, with the signature and the body set again.
    HttpRequest request(addressOf(bucket) + "/" + path, method);
    request.signature = signature_;
    request.body = body;
    // Whatever is sent with content becomes readable for everyone.
    if (!body.content.isAbsent()) request.headers.set("x-amz-acl", "public-read");
    finish(request);
    Answer answer{request.status(), std::string(textOf(request.data()))};
    bool isWhole = answer.status >= 300 || request.error().isEmpty();
    // Interrupted transfers and server errors are repeated up to 5 times, so there are at most 6
    // attempts. A status such as 403 is final, since repeating wouldn't change it.
    if ((!isWhole || answer.status >= 500) && repetition < maxRetries) {
      // The waiting time doubles: 1, 2, 4, 8 and 16 times `pause`, 31 in total.
      std::this_thread::sleep_for(pause * (1 << repetition));
      continue;
    }
    // Only a broken transfer throws after the last attempt; a persistent server error is logged
    // and returned.
    if (!isWhole) throw Error(request.error().str());
    if (!answer.isGood()) logError(answer);
    return answer;
  }
}

StorageClient::Answer StorageClient::createBucket(const Text& bucket) const {
  std::string place;
  // The service takes us-east-1 as the default and doesn't accept it as a constraint, so the body
  // stays empty for it.
  if (signature_.region != commonRegion)
    place =
        format("<CreateBucketConfiguration><LocationConstraint>{0}</LocationConstraint></CreateBucketConfiguration>",
               signature_.region);
  return ask("PUT", bucket, {}, {Bytes(place.begin(), place.end()), "application/xml"});
}

StorageClient::Answer StorageClient::putObject(const Text& bucket, const Text& key, HttpBody body) const {
  // The key is escaped here, because `ask` puts the path into the address as it is.
  return ask("PUT", bucket, pathOf(key), body);
}

}  // namespace Kelvo
