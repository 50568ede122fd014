#pragma once
#include <optional>

#include "engine/Base.h"
#include "TovakCoreLib/tasks/AsyncOp.h"

namespace engine {

// For names and values in an address or a form: all but letters, digits and "-._~*()" as %XX.
std::string urlEscape(std::string_view text);

struct HttpBody {
  Bytes content;  // absent: the request has no body
  Text type;

  struct Field {
    Text name;
    Text value;
  };
  struct Part {
    Text name;
    Bytes content;
    Text fileName;                            // absent: a plain field
    Text type = "text/plain; charset=utf-8";  // of the content
  };
  static HttpBody form(const List<Field>& fields);
  static HttpBody multipart(const List<Part>& parts);
};

// HTTP request, or the same for "https:" and "file:". It runs on a thread of its own and is asked once a frame. It has
// no time limit: who waits decides when a transfer has stalled, and disposes of it.
class HttpRequest : public AsyncOp {
 public:
  explicit HttpRequest(Text url, Text method = "GET");
  ~HttpRequest() override;

  // To be set before the start.
  Dict<Text, Text> headers = empty;
  HttpBody body;
  // Writes the answer to this file while it arrives, under a side name until it is complete. Makes missing folders.
  Text saveTo;
  // Asks for a part of the file, both ends included, and writes it at its own place into the existing file `saveTo`.
  struct Range {
    int64_t first = 0, last = 0;
  };
  std::optional<Range> range;
  // Signs the request for a storage service of the S3 kind.
  struct Signature {
    Secret<Text> accessKey, secretKey;
    Text region;
  };
  std::optional<Signature> signature;

  void start();
  void dispose();  // ends the transfer; nothing is written afterwards

  bool done() const override;
  float progress() const override;  // 0 to 1, as far as the length is known
  int64_t received() const;
  int64_t sent() const;  // of the body

  // Once done.
  int status() const;         // 0 when no server answered; files answer 200
  const Text& error() const;  // empty after a success; also tells of a status of 300 and above
  const Bytes& data() const;  // empty when the answer was saved
  Text header(std::string_view name) const;

 private:
  class Transfer;
  class Thread;
  Text url_, method_;
  Ref<Transfer> transfer_;
};

}  // namespace engine
