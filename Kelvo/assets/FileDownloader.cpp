/*
 * Asks the host for the length of a file, splits it into ranges and requests them all at once into
 * the same target file. Download() then looks at each part once per frame, repeats failed ones and
 * reports the sum of the received bytes. The result is set only when each part has either
 * succeeded or used up its attempts.
 */
#include "Kelvo/assets/FileDownloader.h"

#include <cstdlib>

#include "engine/platform/Files.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {
namespace {

constexpr int retryCount = 3;
constexpr double timeout = 100;  // seconds without a single byte

}  // namespace

float DownloadProgressEventArgs::ProgressPercentage() const {
  // Divides whole numbers, so 15 of 25 bytes give 60, and 1 of 3 gives 33.
  return TotalBytesToReceive > 0 ? float(BytesReceived * 100 / TotalBytesToReceive) : 0.f;
}

Routine FileDownloader::Download(Text url, Text saveAs, int64_t expectedLength, int64_t partSize) {
  auto probe = make<HttpRequest>(url, "HEAD");
  StallWatch watch(timeout);
  probe->start();
  while (!probe->done() && !watch.checkDelay(0)) co_await nextFrame();
  if (probe->status() == 0) throw Error(format("{0} doesn't answer: {1}", url, probe->error()));
  total_ = std::atoll(probe->header("Content-Length").c_str());
  // Comes before the target is touched, so a wrong length leaves an existing file as it was.
  if (expectedLength != 0 && total_ != expectedLength)
    throw Error(format("ContentLengthIsDifferent exptected:{0} but:{1}", expectedLength, total_));

  url_ = url;
  saveAs_ = saveAs;
  // Removes old content, which could otherwise remain behind the new end. It also creates the file
  // if there is nothing to download.
  files::write(saveAs, "");
  bool inParts = lower(probe->header("Accept-Ranges")).find("bytes") != std::string::npos;
  if (!inParts) partSize = std::max<int64_t>(total_, 1);
  // Ranges include both ends, so the first part is one byte longer. A file of unknown length is downloaded as a whole.
  for (int64_t first = 0; first < total_ || (!inParts && first == 0); first = parts_.last().range.last + 1) {
    int number = parts_.size();
    // 25 bytes in parts of 10 give 0-10, 11-20 and 21-25. The last end is one past the final byte,
    // which HTTP permits.
    parts_.add({number, {first, std::min(partSize * (number + 1), total_)}, nullptr, StallWatch(timeout)});
  }
  for (auto& part : parts_) attempt(part);

  while (parts_.any([](auto& part) { return !part.over; })) {
    co_await nextFrame();
    for (auto& part : parts_) follow(part);
    reportProgress();
  }
  result_ = !parts_.any([](auto& part) { return !part.request->error().isEmpty(); });
}

void FileDownloader::attempt(Part& part) {
  trace("Begin", part);
  ++part.attempts;
  // Each attempt gets the full time again.
  part.watch = StallWatch(timeout);
  part.request = make<HttpRequest>(url_);
  part.request->saveTo = saveAs_;
  if (total_ > 0) part.request->range = part.range;
  part.request->start();
}

void FileDownloader::follow(Part& part) {
  if (part.over) return;
  auto& request = *part.request;
  if (!request.done()) {
    if (!part.watch.checkDelay(request.received())) return;
    // Disposing leaves an error in the request, so a stalled part is repeated like a failed one.
    request.dispose();
  }
  if (request.error().isEmpty()) {
    trace("End", part);
    part.over = true;
    return;
  }
  Logger::error(request.error());
  trace(format("ResponseFalse-{0}", request.status()), part);
  // attempt() has already counted the current try, so the third failure is final.
  if (cancelled_ || part.attempts == retryCount)
    part.over = true;
  else
    attempt(part);
}

void FileDownloader::trace(std::string_view step, const Part& part) const {
  auto& [first, last] = part.range;
  Logger::log(format("{0} {1}-{2} {3}-{4} {5}", step, saveAs_, part.number, first, last, url_));
}

void FileDownloader::reportProgress() {
  int64_t received = 0;
  for (auto& part : parts_)
    if (part.request->error().isEmpty()) received += part.request->received();  // a failed attempt starts again at 0
  if (received == received_) return;
  received_ = received;
  DownloadProgressChanged.raise(DownloadProgressEventArgs{received_, total_});
}

void FileDownloader::Dispose() {
  // Without this, follow() would take the disposed requests for failures and start them again.
  cancelled_ = true;
  for (auto& part : parts_) part.request->dispose();
}

}  // namespace Kelvo
