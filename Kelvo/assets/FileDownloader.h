#pragma once
#include <optional>

#include "engine/net/HttpRequest.h"
#include "Kelvo/assets/StallWatch.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/tasks/Routine.h"

namespace Kelvo {

struct DownloadProgressEventArgs {
  int64_t BytesReceived = 0, TotalBytesToReceive = 0;
  float ProgressPercentage() const;  // 0 to 100, in whole steps
};

// Downloads one large file, in parallel parts if the host supports that. Use a new object for each download. Destroying
// it ends the download.
class FileDownloader : public Object {
 public:
  Event<DownloadProgressEventArgs> DownloadProgressChanged;

  // Throws if the host doesn't answer, or if the file hasn't the expected length. 0 accepts any length.
  Routine Download(Text url, Text saveAs, int64_t expectedLength, int64_t partSize);
  // Whether all parts were downloaded. No value before the end, or if Download() has thrown.
  std::optional<bool> result() const { return result_; }
  void Dispose();

 private:
  struct Part {
    int number;
    HttpRequest::Range range;
    Ref<HttpRequest> request;
    StallWatch watch;
    int attempts = 0;
    bool over = false;
  };
  void attempt(Part& part);
  void follow(Part& part);
  void trace(std::string_view step, const Part& part) const;
  void reportProgress();

  Text url_, saveAs_;
  List<Part> parts_ = empty;
  int64_t total_ = 0, received_ = 0;
  std::optional<bool> result_;
  bool cancelled_ = false;
};

}  // namespace Kelvo
