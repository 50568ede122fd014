/*
 * Runs HTTP and file requests with libcurl on one network thread that all requests share. start()
 * copies the settings of a request into a Transfer and queues it; the thread then drives it, and
 * the library's callbacks store headers and content in it under its lock. finish() or abort() sets
 * `done`, whichever comes first, and the getters give out results only after that. The Transfer is
 * reference counted, so it can outlive its request until the thread has let go of the handle.
 */
#include "engine/net/HttpRequest.h"

#include <curl/curl.h>
#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <cstring>
#include <filesystem>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/platform/Files.h"
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/util/Cipher.h"
#include "TovakCoreLib/util/Hash.h"

namespace engine {
namespace {

std::string escape(std::string_view text, bool (*stays)(char)) {
  std::string escaped;
  for (char c : text) {
    if (stays(c))
      escaped += c;
    else
      escaped += format("%{0:X2}", uint8_t(c));
  }
  return escaped;
}

// Escapes spaces and letters of other languages, which may occur in the addresses of files and settings.
std::string cleanAddress(std::string_view url) {
  // A percent sign stays, so parts that are already escaped aren't escaped twice. The bytes of "ü"
  // become %C3%BC, whether char is signed or not.
  return escape(url, [](char c) { return c > ' ' && c < 127; });
}

// A line break within a header would start another header, so addHeader() rejects it.
bool isLine(std::string_view text) { return text.find_first_of("\r\n") == text.npos; }

constexpr int64_t maxInMemory = 512 << 20;

}  // namespace

std::string urlEscape(std::string_view text) {
  return escape(text, [](char c) {
    // strchr also finds the terminating zero, so a zero character has to be excluded first.
    return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c && strchr("-._~*()", c));
  });
}

HttpBody HttpBody::form(const List<Field>& fields) {
  std::string text;
  for (auto& [name, value] : fields) {
    if (!text.empty()) text += '&';
    // The field "a b" with the value "c&d" becomes a%20b=c%26d, so the separators stay
    // unambiguous.
    text += urlEscape(name) + '=' + urlEscape(value);
  }
  return {Bytes(text.begin(), text.end()), "application/x-www-form-urlencoded"};
}

HttpBody HttpBody::multipart(const List<Part>& parts) {
  auto quoted = [](std::string_view text) {
    // Only characters that would end the quoted text or the line are escaped: a"b becomes a%22b.
    return '"' + escape(text, [](char c) { return c != '"' && c != '\r' && c != '\n'; }) + '"';
  };
  // The boundary must not occur in any part. With 128 random bits that needs no search through the
  // content.
  std::string boundary = toText(Hash128{secureRandom<16>()});

  Bytes content = empty;
  auto add = [&](std::string_view text) { content.addAll(bytesOf(text)); };
  for (auto& part : parts) {
    add("--" + boundary + "\r\nContent-Disposition: form-data; name=" + quoted(part.name));
    if (!part.fileName.isAbsent()) add("; filename=" + quoted(part.fileName));
    add("\r\nContent-Type: " + part.type.str() + "\r\n\r\n");
    content.addAll(part.content);
    add("\r\n");
  }
  add("--" + boundary + "--\r\n");
  return {content, "multipart/form-data; boundary=" + boundary};
}

// State shared by a request and the network thread. Only that thread uses the library's handle.
class HttpRequest::Transfer : public Object {
 public:
  // Runs on the thread that starts the request, before the network thread knows the handle. The
  // library copies most texts but not the header list, the body or the error buffer, so these are
  // members that live as long as the transfer.
  explicit Transfer(const HttpRequest& request)
      : url_(cleanAddress(request.url_)), body_(request.body), saveTo_(request.saveTo), range_(request.range) {
    for (auto [name, value] : request.headers) addHeader(name, value);
    if (!body_.type.isEmpty() && !request.headers.has("Content-Type")) addHeader("Content-Type", body_.type);
    // Without this, the library waits up to a second for the server's consent before it sends a large body.
    addHeader("Expect", "");

    set(CURLOPT_URL, url_.c_str());
    set(CURLOPT_HTTPHEADER, lines_.get());
    set(CURLOPT_PROTOCOLS_STR, "http,https,file");
    set(CURLOPT_REDIR_PROTOCOLS_STR, url_.starts_with("https:") ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 20L);
    set(CURLOPT_SSL_VERIFYPEER, 1L);
    set(CURLOPT_SSL_VERIFYHOST, 2L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_ERRORBUFFER, why_);
    set(CURLOPT_PRIVATE, this);
    // The text must not be null even without content, or the library would ask a read callback for
    // the body. Setting it also selects POST, so a GET that has a body is sent as a POST.
    if (!body_.content.isAbsent() || request.method_ == "POST") {
      set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body_.content.size()));
      set(CURLOPT_POSTFIELDS, body_.content.isEmpty() ? "" : static_cast<const void*>(body_.content.data()));
    }
    // For other methods, such as PUT, this just replaces the word in the request; a body is still
    // sent as set above.
    if (request.method_ == "HEAD")
      set(CURLOPT_NOBODY, 1L);
    else if (request.method_ != "GET" && request.method_ != "POST")
      set(CURLOPT_CUSTOMREQUEST, request.method_.c_str());
    // Both ends are inclusive: 0-99 asks for 100 bytes.
    if (range_) set(CURLOPT_RANGE, format("{0}-{1}", range_->first, range_->last).c_str());

    if (auto& signature = request.signature) {
      set(CURLOPT_AWS_SIGV4, format("aws:amz:{0}:s3", signature->region).c_str());
      set(CURLOPT_USERNAME, signature->accessKey.reveal().c_str());
      set(CURLOPT_PASSWORD, signature->secretKey.reveal().c_str());
    }

    set(CURLOPT_HEADERDATA, this);
    set(
        CURLOPT_HEADERFUNCTION, +[](char* line, size_t, size_t size, Transfer* self) {
          self->readHeader({line, size});
          return size;
        });
    set(CURLOPT_WRITEDATA, this);
    set(
        CURLOPT_WRITEFUNCTION,
        +[](char* data, size_t, size_t size, Transfer* self) { return self->take(bytesOf({data, size})) ? size : 0; });
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFODATA, this);
    set(
        CURLOPT_XFERINFOFUNCTION, +[](Transfer* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t sent) {
          self->sent = sent;
          return 0;
        });
  }

  void finish(CURLcode result) {
    std::lock_guard guard(lock);
    // If abort() came first, its error stands and the file is already closed.
    if (done) return;
    long code = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &code);
    bool isFile = url_.starts_with("file:");
    // File addresses have no response code, so success is reported as 200 to look the same as over
    // HTTP.
    status = isFile && result == CURLE_OK ? 200 : int(code);
    // An error that take() has set is more precise than the library's, which merely says that
    // writing failed. The error buffer can be empty, hence the general text as the last choice.
    if (error.isEmpty() && result != CURLE_OK) error = *why_ ? why_ : curl_easy_strerror(result);
    if (error.isEmpty() && status >= 300) error = statusLine_;
    try {
      if (savesToFile() && error.isEmpty()) {
        open();  // creates the file even if the response is empty
        if (end_ && place_ != end_) throw Error("The server sent less data than announced");
      }
    } catch (const Error& failure) {
      error = failure.message();
    }
    // Renames or removes the file while the lock is held, so whoever sees `done` finds the file in
    // its final state and any error from renaming.
    close();
    done = true;
  }

  void abort() {
    std::lock_guard guard(lock);
    if (!done) {
      // Set before close(), which deletes the unfinished side file because of it.
      error = "The request was aborted";
      close();
    }
    done = aborted = true;
    data = empty;
  }

  std::atomic<int64_t> sent = 0;  // atomic, since it is updated while the lock may be held
  std::mutex lock;
  bool done = false, aborted = false;
  int64_t received = 0;
  // The library gives -1 if the server didn't announce a length; progress() then stays at 0 until
  // the end.
  curl_off_t expected = 0;
  int status = 0;
  Text error = empty;
  Bytes data = empty;
  Dict<Text, Text> headers = empty;
  const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle{curl_easy_init(), curl_easy_cleanup};

 private:
  template <class T>
  void set(CURLoption option, T value) {
    if (auto result = curl_easy_setopt(handle.get(), option, value)) throw Error(curl_easy_strerror(result));
  }

  void addHeader(std::string_view name, std::string_view value) {
    if (!isLine(name) || !isLine(value)) throw Error(format("The header {0} has more than one line", name));
    // The list is released first because appending returns its head, which then is owned again. A
    // header with an empty value makes the library leave out its own header of that name.
    lines_.reset(curl_slist_append(lines_.release(), format("{0}: {1}", name, value).c_str()));
  }

  void readHeader(std::string_view line) {
    std::lock_guard guard(lock);
    if (aborted) return;
    line = trim(line);
    if (line.starts_with("HTTP/")) {  // a redirection is followed by a new response
      headers.clear();
      statusLine_ = line;
      return;
    }
    auto colon = line.find(':');
    if (colon == line.npos) return;
    // Names are stored in lower case, as header() looks them up. Repeated headers are joined: "a"
    // and "b" give "a, b".
    Text& value = headers.getOrAdd(lower(line.substr(0, colon)));
    if (!value.isEmpty()) value += ", ";
    value += trim(line.substr(colon + 1));
  }

  bool savesToFile() const {
    long code = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &code);
    // The body of an error response goes to `data` instead, so it neither replaces the file nor
    // gets lost.
    return !saveTo_.isEmpty() && code < 300;
  }

  // Returns false to cancel the transfer.
  bool take(ByteView bytes) try {
    std::lock_guard guard(lock);
    if (aborted) return false;
    curl_easy_getinfo(handle.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
    if (savesToFile()) {
      open();
      // For the range 0-99, 60 bytes are accepted, but 41 more would end at 101, beyond 100. The
      // check comes before writing, since the next bytes may belong to another request.
      if (range_ && place_ + int64_t(bytes.size()) > range_->last + 1)
        throw Error("The server sent more data than requested");
      for (size_t written = 0; written < bytes.size();) {
        // May write less than requested, so the loop continues at the new place.
        auto count = pwrite(file_, bytes.data() + written, bytes.size() - written, place_);
        if (count < 0) throw Error(format("Can't write {0}: {1}", saveTo_, strerror(errno)));
        written += count;
        place_ += count;
      }
    } else {
      if (received + int64_t(bytes.size()) > maxInMemory)
        throw Error("The response is too large to keep in memory; use saveTo");
      data.addAll(bytes);
    }
    received += int64_t(bytes.size());
    return true;
  } catch (const Error& failure) {
    // The lock of the function body has been released by the time this handler runs, so locking
    // again can't deadlock.
    std::lock_guard guard(lock);
    if (!aborted) error = failure.message();
    return false;
  }

  std::string sideName() const { return saveTo_.str() + ".part"; }

  // Called for every piece of content and once more by finish(), but acts only the first time. A
  // range is written directly into the target, which must already exist. A whole file goes to a
  // side file first, so the target is replaced only by complete content.
  void open() {
    if (file_ >= 0) return;
    if (range_)
      checkRange();
    else
      files::makeFolder(std::filesystem::path(saveTo_.str()).parent_path().native());
    place_ = range_ ? range_->first : 0;
    file_ = range_ ? ::open(saveTo_.c_str(), O_WRONLY | O_CLOEXEC)
                   : ::open(sideName().c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file_ < 0) throw Error(format("Can't write {0}: {1}", saveTo_, strerror(errno)));
  }

  // Throws if the server sent another range, which would overwrite the parts written by other requests.
  void checkRange() {
    if (url_.starts_with("file:")) return;
    const Text* answer = headers.find("content-range");
    // end_ stays 0 here, so finish() doesn't compare the length, while take() still refuses data
    // beyond the range.
    if (!answer && range_->first == 0) return;  // the whole file, which must end within the range
    long long first = -1, last = -1, total = -1;
    if (answer) sscanf(answer->c_str(), "bytes %lld-%lld/%lld", &first, &last, &total);
    // A range may be cut short by the end of the file. If 100-199 is requested from 150 bytes,
    // "bytes 100-149/150" is accepted, since 149 + 1 is the total, and end_ becomes 150.
    if (first != range_->first || (last != range_->last && last + 1 != total))
      throw Error(format("The server sent the range \"{0}\" instead of {1}-{2}", answer ? *answer : Text("all"),
                         range_->first, range_->last));
    end_ = last + 1;
  }

  void close() {
    if (file_ < 0) return;
    ::close(file_);
    // Makes a second close() do nothing and marks the file as closed for open().
    file_ = -1;
    // A range leaves what it has written in place, even after an error, since the file also holds
    // other parts.
    if (range_) return;
    if (error.isEmpty() && rename(sideName().c_str(), saveTo_.c_str()))
      error = format("Can't write {0}: {1}", saveTo_, strerror(errno));
    if (!error.isEmpty()) unlink(sideName().c_str());
  }

  std::string url_;
  HttpBody body_;
  Text saveTo_;
  std::optional<Range> range_;
  std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> lines_{nullptr, curl_slist_free_all};
  Text statusLine_ = empty;
  char why_[CURL_ERROR_SIZE] = "";
  int file_ = -1;
  int64_t place_ = 0;
  int64_t end_ = 0;  // end of the range that the server announced
};

// Thread that processes all requests.
class HttpRequest::Thread {
 public:
  static Thread& get() {
    static Thread& thread = *new Thread;  // never destroyed, since requests may outlive static objects
    return thread;
  }
  void add(Ref<Transfer> transfer) {
    {
      std::lock_guard guard(lock_);
      started_.push_back(std::move(transfer));
    }
    wake();
  }
  // May be called from other threads, unlike the rest of the library's functions for this handle.
  // If the thread isn't waiting yet, its next wait returns at once.
  void wake() { curl_multi_wakeup(multi_); }

 private:
  void run() {
    while (true) {
      // New transfers are added before finished ones are removed, so one that was aborted while
      // queued is taken out again before it does any work.
      addStarted();
      std::erase_if(running_, [&](auto& transfer) {
        std::lock_guard guard(transfer->lock);
        if (transfer->done) curl_multi_remove_handle(multi_, transfer->handle.get());
        return transfer->done;
      });
      int busy = 0, left = 0;
      curl_multi_perform(multi_, &busy);
      bool ended = false;
      while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        Transfer* transfer = nullptr;
        // The plain pointer is valid because running_ holds a reference until the transfer is done
        // and its handle removed.
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfer->finish(message->data.result);
        ended = true;
      }
      // After a transfer has ended, the loop starts over without waiting, so that its handle and
      // reference are released right away.
      if (!ended) curl_multi_poll(multi_, nullptr, 0, 60'000, nullptr);
    }
  }

  void addStarted() {
    std::lock_guard guard(lock_);
    for (auto& transfer : started_) {
      curl_multi_add_handle(multi_, transfer->handle.get());
      running_.push_back(std::move(transfer));
    }
    started_.clear();
  }

  CURLM* multi_ = curl_multi_init();
  std::mutex lock_;
  std::vector<Ref<Transfer>> started_;
  std::vector<Ref<Transfer>> running_;
  // Must be the last member: the thread starts during construction and uses all the others.
  std::thread thread_{[this] { run(); }};
};

HttpRequest::HttpRequest(Text url, Text method) : url_(std::move(url)), method_(std::move(method)) {}
HttpRequest::~HttpRequest() { dispose(); }

void HttpRequest::start() {
  // Throws for an option that the library rejects or a header with several lines, before anything
  // is queued.
  transfer_ = make<Transfer>(*this);
  Thread::get().add(transfer_);
}

void HttpRequest::dispose() {
  if (!transfer_) return;
  // Once this returns, the file is closed and callbacks store nothing more. Waking the thread
  // makes it drop the handle now, not after up to a minute. Repeated calls are harmless.
  transfer_->abort();
  Thread::get().wake();
}

bool HttpRequest::done() const {
  if (!transfer_) return false;
  std::lock_guard guard(transfer_->lock);
  return transfer_->done;
}

float HttpRequest::progress() const {
  if (!transfer_) return 0;
  std::lock_guard guard(transfer_->lock);
  if (transfer_->done && transfer_->error.isEmpty()) return 1;
  // 50 of 200 bytes give 0.25. A failed request keeps the share that it reached.
  return transfer_->expected > 0 ? float(double(transfer_->received) / double(transfer_->expected)) : 0.f;
}

int64_t HttpRequest::received() const {
  if (!transfer_) return 0;
  std::lock_guard guard(transfer_->lock);
  return transfer_->received;
}

int64_t HttpRequest::sent() const { return transfer_ ? transfer_->sent.load() : 0; }

int HttpRequest::status() const { return done() ? transfer_->status : 0; }

const Text& HttpRequest::error() const {
  static const Text none = empty;
  // The reference can be used without the lock because the network thread doesn't change the
  // results once `done` is set.
  return done() ? transfer_->error : none;
}

const Bytes& HttpRequest::data() const {
  static const Bytes none = empty;
  // dispose() empties the data, so the content has to be used or copied before that.
  return done() ? transfer_->data : none;
}

Text HttpRequest::header(std::string_view name) const { return done() ? transfer_->headers.get(lower(name)) : Text(); }

}  // namespace engine
