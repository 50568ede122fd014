/*
 * Performs blocking HTTP requests to fetch a text or to check a file on a server. The constructor
 * does the whole download and leaves either `result` or `error`; comparing texts builds on it. The
 * checks of length and existence send HEAD requests instead, which transfer no content.
 */
#include "Kelvo/devtools/uploader/LoadFromUrlEditor.h"

#include "Kelvo/devtools/uploader/StorageClient.h"
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

// Values count up from the last given number, so Created is 201 and NotFound is 404. The names
// serve as error texts.
ENUM(HttpStatus, None, OK = 200, Created, Accepted, NonAuthoritativeInformation, NoContent, ResetContent,
     PartialContent, MultipleChoices = 300, MovedPermanently, Found, SeeOther, NotModified, UseProxy,
     TemporaryRedirect = 307, BadRequest = 400, Unauthorized, PaymentRequired, Forbidden, NotFound, MethodNotAllowed,
     NotAcceptable, ProxyAuthenticationRequired, RequestTimeout, Conflict, Gone, LengthRequired, PreconditionFailed,
     RequestEntityTooLarge, RequestUriTooLong, UnsupportedMediaType, RequestedRangeNotSatisfiable, ExpectationFailed,
     InternalServerError = 500, NotImplemented, BadGateway, ServiceUnavailable, GatewayTimeout,
     HttpVersionNotSupported);

LoadFromUrlEditor::LoadFromUrlEditor(const Text& url, bool log, const List<Text>& headers) {
  auto report = [log](const std::string& line) {
    if (log) Logger::log(line);
  };
  Logger::log("LoadFromUrlEditor: " + url.str());
  try {
    HttpRequest request(url);
    for (auto& line : headers) {
      // Only the first colon separates, so a value may contain more of them: "Time: 10:30" gives
      // "Time" and "10:30".
      auto colon = line.view().find(':');
      if (colon == std::string_view::npos) throw Error("The header " + line.str() + " has no value");
      request.headers.set(trim(line.view().substr(0, colon)), trim(line.view().substr(colon + 1)));
    }
    finish(request);
    auto status = HttpStatus(request.status());
    // From 300 on, the status already tells the failure, so it is reported rather than the error
    // of the transfer.
    bool isWhole = request.error().isEmpty() || request.status() >= 300;  // otherwise the transfer was interrupted
    if (status == HttpStatus::None || !isWhole) throw Error(request.error().str());
    // Other successes count as errors too: a response with 204 leaves "NoContent" in `error`.
    if (status == HttpStatus::OK) {
      result = textOf(request.data());
      report("LoadFromUrlEditor Result status:" + result.str());
    } else {
      error = toText(status);
      report(format("LoadFromUrlEditor Error status:{0}", status));
    }
  } catch (const Error& failure) {
    error = failure.message();
    report("LoadFromUrlEditor Exception : " + error.str());
  }
}

bool LoadFromUrlEditor::CheckEquals(const Text& url, const Text& expected) {
  LoadFromUrlEditor fetched(url, false, empty);
  // A failed download is unequal to any text, even an empty one, because `error` is checked first.
  return fetched.error.isAbsent() && fetched.result.view() == expected.view();
}

// Returns -1 for an error page, whose length isn't that of the file.
static int64_t lengthOf(const Text& url) {
  HttpRequest request(url, "HEAD");
  finish(request);
  // Status 0 means that no response came, which is thrown to distinguish it from a missing file.
  if (request.status() == 0) throw Error(request.error().str());
  // Stays 0 if the server sends no length, and `CheckExists` then returns false.
  int64_t length = 0;
  tryParse(request.header("Content-Length"), length);
  return request.status() == 200 ? length : -1;
}

bool LoadFromUrlEditor::CheckEquals(const Text& url, int64_t expectedLength) { return lengthOf(url) == expectedLength; }
bool LoadFromUrlEditor::CheckExists(const Text& url) { return lengthOf(url) > 0; }

}  // namespace Kelvo
