/*
 * Runs bucket and object requests in threads of their own and returns futures. Uploads share one
 * path: ensure that the configured bucket exists, store the object, and return its address or
 * null. The tasks hold their own references to the client and the region, so they don't depend on
 * the uploader once started.
 */
#include "Kelvo/devtools/uploader/AwsUploader.h"

#include "engine/platform/Files.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

AwsUploader::AwsUploader(Ref<AwsRegion> region, Secret<Text> accessKey, Secret<Text> secretKey)
    : region_(std::move(region)), client_(make<StorageClient>(*region_, std::move(accessKey), std::move(secretKey))) {}

// --- buckets

static bool createBucket(const StorageClient& client, const Text& bucket) {
  // An empty name is refused here, as it would otherwise address the service itself.
  return !bucket.isEmpty() && client.createBucket(bucket).isGood();
}

static bool needBucket(const StorageClient& client, const Text& bucket) {
  if (bucket.isEmpty()) return false;
  auto known = client.listBuckets();
  if (!known.isGood()) return false;
  // The tags are part of the search, so that "app" isn't found in "<Name>apple</Name>".
  return known.text.find("<Name>" + bucket.str() + "</Name>") != known.text.npos || createBucket(client, bucket);
}

template <class F>
static auto work(F task) {
  // The destructor of a future from `std::async` waits for its task. A caller that drops the
  // result therefore blocks until the upload has ended.
  return std::async(std::launch::async, std::move(task));
}

std::future<bool> AwsUploader::checkAndCreateBucketAsync(const Text& bucketName) const {
  return work([client = client_, bucketName] { return needBucket(*client, bucketName); });
}

std::future<bool> AwsUploader::createABucketAsync(const Text& bucketName) const {
  return work([client = client_, bucketName] { return createBucket(*client, bucketName); });
}

// --- objects

static Text upload(const StorageClient& client, const AwsRegion& region, const Text& key, HttpBody body) {
  // The object is only sent if the bucket is there, so each upload first costs a request for the
  // list of buckets.
  bool isStored =
      needBucket(client, region.bucketName) && client.putObject(region.bucketName, key, std::move(body)).isGood();
  return isStored ? region.GetUrl(key) : nullptr;
}

static constexpr auto anyType = "application/octet-stream";

std::future<Text> AwsUploader::uploadBuf(Bytes buf, uint64_t photoUid) const {
  // The client omits the header for public access if the content is absent, so it is replaced
  // first.
  if (buf.isAbsent()) buf = empty;
  return work([client = client_, region = region_, body = HttpBody{std::move(buf), anyType}, photoUid] {
    return upload(*client, *region, std::to_string(photoUid), body);
  });
}

std::future<Text> AwsUploader::uploadFile(const Text& local, const Text& remote) const {
  return work([client = client_, region = region_, local, remote]() -> Text {
    try {
      // The file is read within the task, so it must stay unchanged until the future is ready. A
      // failure to read it is logged like a failed upload.
      return upload(*client, *region, remote, {files::read(local), anyType});
    } catch (...) {
      Logger::exception("Upload of " + local.str());
      return nullptr;
    }
  });
}

std::future<Text> AwsUploader::UploadText(const Text& text, const Text& remote) const {
  return work([client = client_, region = region_, text, remote] {
    return upload(*client, *region, remote, {Bytes(text.str().begin(), text.str().end()), "text/plain; charset=utf-8"});
  });
}

}  // namespace Kelvo
