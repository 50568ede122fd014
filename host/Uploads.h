#pragma once
#include <string>

namespace host {

class Loop;

// Receives the files that clients upload by HTTP: their own photos, which all clients load from `folder`/photos, and
// reports, which are kept in `folder`/reports. Returns the port; 0 uses any free one.
int acceptUploads(Loop& loop, const std::string& address, int port, const std::string& folder);

}  // namespace host
