#pragma once
#include <optional>

#include "engine/Base.h"
#include "TovakCoreLib/tasks/AsyncOp.h"

namespace engine {

// Escapes a name or value for an address or a form: everything except letters, digits and "-._~*()" becomes %XX.
std::string urlEscape(std::string_view text);

struct HttpBody {
  Bytes content;  // absent if the request has no body
  Text type;

  struct Field {
    Text name;
    Text value;
  };
  struct Part {
    Text name;
    Bytes content;
    Text fileName;                            // absent for a plain field
    Text type = "text/plain; charset=utf-8";  // type of the content
  };
  static HttpBody form(const List<Field>& fields);
  static HttpBody multipart(const List<Part>& parts);
};

// Request for an address with "http:", "https:" or "file:". It runs on a separate thread; check done() once per frame.
// There is no time limit: the caller decides when a transfer has stalled, and calls dispose().
class HttpRequest : public AsyncOp {
 public:
  explicit HttpRequest(Text url, Text method = "GET");
  ~HttpRequest() override;

  // Set these before calling start().
  Dict<Text, Text> headers = empty;
  HttpBody body;
  // Writes the response to this file, under a temporary name until it is complete. Creates missing folders.
  Text saveTo;
  // Requests a part of the file, including both ends, and writes it at its position into the existing file `saveTo`.
  struct Range {
    int64_t first = 0, last = 0;
  };
  std::optional<Range> range;
  // Signs the request for an S3-compatible storage service.
  struct Signature {
    Secret<Text> accessKey, secretKey;
    Text region;
  };
  std::optional<Signature> signature;

  void start();
  void dispose();  // cancels the transfer; nothing is written afterwards

  bool done() const override;
  float progress() const override;  // 0 to 1; remains 0 while the length is unknown
  int64_t received() const;
  int64_t sent() const;  // bytes of the body sent so far

  // Only valid when done() is true.
  int status() const;         // 0 if no server has responded; 200 for a file
  const Text& error() const;  // empty after a success; also set for a status of 300 and above
  const Bytes& data() const;  // empty if the response was saved to a file
  Text header(std::string_view name) const;

 private:
  class Transfer;
  class Thread;
  Text url_, method_;
  Ref<Transfer> transfer_;
};

}  // namespace engine
