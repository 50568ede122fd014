/*
 * Receives HTTP uploads and stores them as files. Each connection has its own Upload, which
 * gathers bytes until the request is complete, splits the body into parts, stores them as the path
 * demands, replies and closes. The uploads of one port share a count of the bytes they hold; it
 * has no lock, so they must all run on the same thread.
 */
#include "host/Uploads.h"

#include <filesystem>
#include <memory>
#include <vector>

#include "engine/platform/Files.h"
#include "host/Loop.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

namespace files = engine::files;

namespace {

// Views into the request of an Upload, valid as long as that text isn't changed.
struct Part {
  std::string_view name, fileName, content;
};

// Returns the text between `before` and the next `after`, or nothing if there is none.
std::string_view between(std::string_view text, std::string_view before, std::string_view after) {
  auto start = text.find(before);
  if (start == text.npos) return {};
  text.remove_prefix(start + before.size());
  // Without `after`, the rest of the text is returned. That matters when a wanted header is the
  // last one, because the head is cut off before its line end.
  return text.substr(0, text.find(after));
}

std::vector<Part> partsOf(std::string_view body, const std::string& boundary) {
  constexpr std::string_view headEnd = "\r\n\r\n";
  std::vector<Part> parts;
  for (auto end = body.find(boundary); end != body.npos; end = body.find(boundary)) {
    auto part = body.substr(0, end);
    body.remove_prefix(end + boundary.size());
    auto start = part.find(headEnd);
    // Skips what precedes the first boundary, which has no head. What follows the last boundary is
    // never looked at.
    if (start == part.npos) continue;
    auto head = part.substr(0, start);
    // The space in " name=" keeps it from matching inside filename=. In "\r\nhead\r\n\r\nabc\r\n",
    // 15 bytes long, the head ends at 6, which leaves 15 - 6 - 4 - 2 = 3 bytes of content.
    parts.push_back({between(head, " name=\"", "\""), between(head, "filename=\"", "\""),
                     part.substr(start + headEnd.size(), part.size() - start - headEnd.size() - 2)});  // without \r\n
  }
  return parts;
}

// Reads one request, stores its files, and closes the connection.
class Upload final : public Peer {
 public:
  Upload(Link& link, std::string folder, const UploadLimits& limits, std::shared_ptr<uint64_t> inMemory)
      : link_(link), folder_(std::move(folder)), limits_(limits), inMemory_(std::move(inMemory)) {}
  // Gives back exactly what onBytes() has counted, since refused bytes are neither counted nor
  // appended.
  ~Upload() override { *inMemory_ -= request_.size(); }

  void onBytes(ByteView& unread) override {
    constexpr size_t maxHead = 8 << 10, maxBody = 16 << 20;
    if (*inMemory_ + unread.size() > limits_.memory) throw Error("too many uploads at once");
    *inMemory_ += unread.size();
    request_.append(unread.begin(), unread.end());
    unread = {};
    auto headEnd = request_.find("\r\n\r\n");
    // Until the blank line has arrived, headEnd is npos and the head is all the text so far, so
    // the limit also stops a head that never ends.
    auto head = std::string_view(request_).substr(0, headEnd);
    if (head.size() > maxHead) throw Error("the head of an upload is too long");
    if (headEnd == request_.npos) return;
    size_t length = 0;
    if (!tryParse(between(lower(head), "content-length: ", "\r\n"), length) || length > maxBody)
      throw Error("an upload has no length or is too large");
    if (request_.size() < headEnd + 4 + length) return;
    // Taken from the head as it was sent, not from the lowered copy, because boundaries are
    // case-sensitive. In the body, two more hyphens precede them.
    auto boundary = "--" + std::string(between(head, "boundary=", "\r\n"));
    bool isStored = store(head, partsOf(std::string_view(request_).substr(headEnd + 4), boundary));
    std::string reply = isStored ? "HTTP/1.1 200 OK\r\nContent-Length: 2\r\nConnection: close\r\n\r\nOK"
                                 : "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
    link_.send({reinterpret_cast<const uint8_t*>(reply.data()), reply.size()});
    link_.close();
  }

 private:
  bool store(std::string_view head, const std::vector<Part>& parts) const {
    std::error_code unknown;
    // If the space can't be determined, `available` is the largest number and the upload goes on.
    if (std::filesystem::space(folder_, unknown).available < limits_.freeDisk) return false;
    if (head.starts_with("POST /api/image ")) return !parts.empty() && storePhoto(parts[0]);
    if (!head.starts_with("POST /errorreport/upload ")) return false;
    // Each report gets a folder of its own, so equal part names in two reports don't collide.
    auto place = format("{0}/reports/{1}", folder_, Uid::genUnique());
    for (auto& part : parts) files::write(files::inside(place, part.name), part.content);
    Logger::log("Stored a report in " + place);
    return true;
  }
  // The file is named after the id that the game server has given to the photo. No photo replaces another one.
  bool storePhoto(const Part& part) const {
    uint64_t id = 0;
    // The path is built from the parsed number, so a name such as ../123 is refused.
    if (!tryParse(part.fileName, id)) return false;
    auto file = format("{0}/photos/{1}", folder_, id);
    if (files::exists(file)) return false;
    files::write(file, part.content);
    return true;
  }

  Link& link_;
  const std::string folder_;
  const UploadLimits limits_;
  const std::shared_ptr<uint64_t> inMemory_;  // bytes of all uploads
  std::string request_;
};

}  // namespace

int acceptUploads(Loop& loop, const std::string& address, int port, const std::string& folder,
                  const UploadLimits& limits) {
  // One count for each call, so two ports don't use up each other's memory limit.
  auto inMemory = std::make_shared<uint64_t>(0);
  return loop.listen(address, port,
                     [=](Link& link) { return std::make_unique<Upload>(link, folder, limits, inMemory); });
}

}  // namespace host
