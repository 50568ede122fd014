#pragma once
#include <cstdint>
#include <string>

namespace host {

class Loop;

// Uploads beyond these limits are refused, since clients needn't sign in for them.
struct UploadLimits {
  uint64_t freeDisk = 1 << 30;  // bytes that remain for the accounts; if they can't be saved, nobody can play
  uint64_t memory = 128 << 20;  // bytes of all uploads that haven't arrived completely
};

// Receives the files that clients upload by HTTP: their own photos, which all clients load from `folder`/photos, and
// reports, which are kept in `folder`/reports. Returns the port; 0 uses any free one.
int acceptUploads(Loop& loop, const std::string& address, int port, const std::string& folder,
                  const UploadLimits& limits = {});

}  // namespace host
