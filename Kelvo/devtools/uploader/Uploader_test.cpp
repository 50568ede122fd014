/*
 * Tests uploads and downloads over real HTTP against a fake storage that runs inside the test
 * process. Storage keeps contents in a map behind a TestServer: signed requests list buckets,
 * create them or store files, while paths under "public/" read the same map without a signature.
 * UploaderTest points its AwsRegion at this server, so an upload can be read back from the address
 * it returned. Tests set Storage::failures to make requests fail and compare Storage::requests
 * with what should have been sent.
 */
#include <gmock/gmock.h>
#include <openssl/sha.h>

#include <atomic>
#include <map>
#include <mutex>

#include "engine/net/TestServer.h"
#include "engine/platform/Files.h"
#include "Kelvo/devtools/uploader/AwsUploader.h"
#include "Kelvo/devtools/uploader/LoadFromUrlEditor.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/log/Stopwatch.h"
#include "TovakCoreLib/util/Hash.h"

namespace Kelvo {
namespace {

using testing::Contains;
using testing::HasSubstr;

std::string hex(ByteView bytes) {
  std::string text;
  for (auto byte : bytes) text += format("{0:x2}", byte);
  return text;
}
std::string sha256(std::string_view text) {
  uint8_t digest[SHA256_DIGEST_LENGTH];
  SHA256(bytesOf(text).data(), text.size(), digest);
  return hex(digest);
}

// A fake storage service with one account. It checks signatures like a real one.
struct Storage {
  std::mutex guard;
  std::map<std::string, std::string> files;  // contents by bucket and key; the bucket itself has an empty key
  std::vector<std::string> requests;         // first line of each request
  int failures = 0;                          // number of requests that will fail next
  // Declared last, so that the data used by its handler is constructed before the server and
  // destroyed after it.
  TestServer server{[this](auto& request) { return answer(request); }};

  // Returns what lies between `start` and the next `end`, or the whole rest if `end` doesn't
  // follow. A missing `start` gives "", while an empty one matches at the beginning: part("GET /a
  // HTTP", "", " ") is "GET".
  static std::string part(std::string_view text, std::string_view start, std::string_view end) {
    auto from = text.find(start);
    if (from == text.npos) return "";
    text.remove_prefix(from + start.size());
    return std::string(text.substr(0, text.find(end)));
  }
  // Computes the AWS Signature Version 4 again from the request as it arrived and the known secret
  // key, then compares it with the signature in the Authorization header.
  static bool isSigned(const std::string& request, std::string_view body) {
    // Keeps the line break after the last header, so that its value ends like the others. The name
    // is searched in a lower-case copy, but the value is taken from the original text.
    auto header = [lines = request.substr(0, request.find("\r\n\r\n") + 2)](std::string name) {
      auto at = lower(lines).find("\r\n" + name + ":");
      return at == lines.npos ? "" : std::string(trim(part(lines.substr(at), ":", "\r\n")));
    };
    auto proof = header("authorization"), scope = part(proof, "Credential=right/", ","),
         names = part(proof, "SignedHeaders=", ",");
    auto canonical = part(request, "", " ") + "\n/" + TestServer::pathOf(request) + "\n\n";
    // Takes one name off the front per round: "host;x-amz-date" loses 4 + 1 characters, then the
    // last name loses 9 + 1 and nothing is left. Without min(), npos + 1 would wrap to 0 and the
    // loop wouldn't end.
    for (std::string_view rest = names; !rest.empty();
         rest.remove_prefix(std::min(rest.find(';'), rest.size() - 1) + 1)) {
      auto name = std::string(rest.substr(0, rest.find(';')));
      canonical += name + ":" + header(name) + "\n";
    }
    canonical += "\n" + names + "\n" + sha256(body);
    auto text = "AWS4-HMAC-SHA256\n" + header("x-amz-date") + "\n" + scope + "\n" + sha256(canonical);
    // The signing key is a chain: the HMAC of one part of the scope is the key for the next part.
    std::string key = "AWS4secret";
    for (std::string_view rest = scope; !rest.empty();
         rest.remove_prefix(std::min(rest.find('/'), rest.size() - 1) + 1)) {
      auto mac = hmacSha256(bytesOf(key), bytesOf(rest.substr(0, rest.find('/'))));
      key = textOf(mac);
    }
    // The header must be either sent and signed or absent from both places. A request without it
    // passes here; answer() refuses it later if it is an upload.
    bool isAclSigned = !header("x-amz-acl").empty() == (names.find("x-amz-acl") != names.npos);
    return isAclSigned && hex(hmacSha256(bytesOf(key), bytesOf(text))) == part(proof, "Signature=", "\r");
  }
  static std::string refuse(const char* status, const char* code) {
    auto page = format("<Error><Code>{0}</Code><Message>No {0}.</Message></Error>", code);
    return format("HTTP/1.1 {0}\r\nContent-Length: {1}\r\n\r\n{2}", status, page.size(), page);
  }

  TestServer::Response answer(const std::string& request) {
    std::lock_guard lock(guard);
    auto path = TestServer::pathOf(request), body = request.substr(request.find("\r\n\r\n") + 4);
    // Recorded before a failure is simulated, so failed attempts are listed as well.
    requests.push_back(part(request, "", " HTTP"));
    if (failures > 0) return --failures, TestServer::Response{refuse("503 Busy", "SlowDown")};
    if (path.starts_with("public/")) {
      // Skips the 7 characters of "public/": "public/77" finds "builds/77".
      auto file = files.find("builds/" + path.substr(7));
      if (file == files.end()) return {refuse("404 Not Found", "NoSuchKey")};
      return {TestServer::file(request, file->second)};
    }
    if (request.find("Credential=right/") == request.npos) return {refuse("403 Forbidden", "InvalidAccessKeyId")};
    if (!isSigned(request, body)) return {refuse("403 Forbidden", "SignatureDoesNotMatch")};
    if (request.starts_with("GET")) {
      std::string names;
      // Creating a bucket stores an entry such as "builds/", so a closing slash marks a bucket
      // here.
      for (auto& [name, content] : files)
        if (name.ends_with('/')) names += "<Name>" + name.substr(0, name.size() - 1) + "</Name>";
      return {TestServer::ok(names)};
    }
    if (request.find("x-amz-acl: public-read") == request.npos) return {refuse("403 Forbidden", "AccessDenied")};
    files[path] = body;
    return {TestServer::ok("")};
  }
};

struct UploaderTest : testing::Test {
  UploaderTest() {
    StorageClient::pause = std::chrono::milliseconds(0);
    region->serviceUrl = storage.server.url("").view().substr(0, storage.server.url("").view().size() - 1);
    region->bucketName = "builds";
    region->cloudFrontBaseUrl = storage.server.url("public");
  }
  // FailedRequestIsRetriedFiveTimes replaces the clock, which is global. Later tests in the same
  // process would otherwise run on the jumping one.
  ~UploaderTest() override { Stopwatch::clock = &Stopwatch::steadyNanoseconds; }
  AwsUploader uploader(const char* key = "right") const { return {region, Text(key), Text("secret")}; }

  LogLines log;
  Storage storage;
  const Ref<AwsRegion> region = make<AwsRegion>();
};

TEST_F(UploaderTest, UploadedFilesAreFoundByTheirAddress) {
  auto address = uploader().UploadText("ready", "live/a (1).txt").get();
  EXPECT_EQ(address, region->GetUrl("live/a (1).txt"));
  EXPECT_EQ(storage.files["builds/live/a%20%281%29.txt"], "ready");
  EXPECT_EQ(storage.requests, (std::vector<std::string>{"GET /", "PUT /builds/", "PUT /builds/live/a%20%281%29.txt"}));

  address = uploader().uploadBuf({1, 2, 3}, 77).get();
  EXPECT_EQ(address, storage.server.url("public/77"));
  EXPECT_TRUE(LoadFromUrlEditor::CheckExists(address));
  EXPECT_TRUE(LoadFromUrlEditor::CheckEquals(address, 3));
  EXPECT_FALSE(LoadFromUrlEditor::CheckEquals(address, 4));
  EXPECT_EQ(std::ranges::count(storage.requests, "PUT /builds/"), 1) << "the bucket must be created only once";

  auto file = testing::TempDir() + "upload" + std::to_string(getpid());
  files::write(file, "content");
  EXPECT_TRUE(LoadFromUrlEditor::CheckEquals(uploader().uploadFile(file, "b").get(), "content"));
  files::remove(file);
  // Drops the earlier lines, so that the check below sees only what the upload of the removed file
  // logs.
  log.take();
  EXPECT_TRUE(uploader().uploadFile(file, "b").get().isAbsent());
  EXPECT_THAT(log.take(), Contains(HasSubstr(file)));
}

TEST_F(UploaderTest, RefusedUploadReturnsNoAddress) {
  EXPECT_TRUE(uploader("wrong").UploadText("ready", "a").get().isAbsent());
  EXPECT_THAT(log.take(), Contains("E Check the provided AWS Credentials."));
  EXPECT_FALSE(uploader("wrong").checkAndCreateBucketAsync("builds").get());
  // The access key is known but the secret key isn't, so the request passes the first check in
  // answer() and fails in isSigned().
  AwsUploader forged(region, Text("right"), Text("guess"));
  EXPECT_TRUE(forged.uploadBuf({1}, 1).get().isAbsent());
  EXPECT_THAT(log.take(), Contains("E Error occurred. Message:No SignatureDoesNotMatch."));
  EXPECT_TRUE(storage.files.empty());

  storage.requests.clear();
  region->bucketName = nullptr;
  EXPECT_TRUE(uploader().UploadText("ready", "a").get().isAbsent());
  EXPECT_TRUE(uploader().uploadBuf({1}, 1).get().isAbsent());
  EXPECT_FALSE(uploader().createABucketAsync("").get());
  EXPECT_TRUE(storage.requests.empty());
}

TEST_F(UploaderTest, FailedRequestIsRetriedFiveTimes) {
  // The first attempt and five retries make six. Five failures leave the last attempt to succeed;
  // six use up the attempts.
  storage.failures = 5;
  EXPECT_TRUE(uploader().createABucketAsync("a").get());
  storage.failures = 6;
  EXPECT_FALSE(uploader().createABucketAsync("b").get());

  TestServer silent([](auto&) { return TestServer::Response{"", false}; });
  region->serviceUrl = silent.url("");
  static std::atomic<int64_t> now;
  Stopwatch::clock = [] { return now += 400'000'000'000; };  // each call advances the clock by 400 seconds
  EXPECT_THROW(uploader().uploadBuf({1}, 1).get(), Error);
  EXPECT_TRUE(uploader().uploadFile("README.md", "a").get().isAbsent());
}

TEST_F(UploaderTest, FetchesTexts) {
  storage.files["builds/a"] = "ready";
  storage.files["builds/empty"] = "";
  auto at = [&](const char* name) { return region->GetUrl(name); };
  log.take();
  // The range covers the whole file, as "ready" has 5 bytes, but a partial answer still counts as
  // an error.
  LoadFromUrlEditor good(at("a"), true, {"Range: bytes=0-4"});
  EXPECT_EQ(good.error, "PartialContent");
  good = LoadFromUrlEditor(at("a"), true, {});
  EXPECT_TRUE(good.error.isAbsent());
  EXPECT_EQ(good.result, "ready");
  EXPECT_THAT(log.take(), Contains("LoadFromUrlEditor Result status:ready"));
  LoadFromUrlEditor missing(at("b"), true, {});
  EXPECT_EQ(missing.error, "NotFound");
  EXPECT_TRUE(missing.result.isAbsent());
  EXPECT_THAT(log.take(), Contains("LoadFromUrlEditor Error status:NotFound"));

  // An error page has a length, too.
  EXPECT_FALSE(LoadFromUrlEditor::CheckExists(at("b")));
  // An empty file counts as not existing, although the next line can fetch it and finds it equal
  // to "".
  EXPECT_FALSE(LoadFromUrlEditor::CheckExists(at("empty")));
  EXPECT_TRUE(LoadFromUrlEditor::CheckEquals(at("empty"), ""));
  const Text nowhere = "http://127.0.0.1:1/";
  // A failed connection must not pass for an empty file. CheckEquals() reports it as a difference,
  // whereas CheckExists() throws.
  EXPECT_FALSE(LoadFromUrlEditor::CheckEquals(nowhere, ""));
  EXPECT_THROW(LoadFromUrlEditor::CheckExists(nowhere), Error);
}

}  // namespace
}  // namespace Kelvo
