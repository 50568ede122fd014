#pragma once
#include "host/Base.h"

namespace host {

// Writes the files that a client requests before it signs in: whether its build may start, where the servers are, and
// which archives exist. The client finds them by the URL of the folder.
struct StatusFiles {
  std::string folder;    // where the files are written
  std::string archives;  // folder that contains the archives
  Text loginAddress;
  int buildCode = 0;
  Text crashReportUrl, errorReportUrl;  // may be absent; without crashReportUrl the client keeps no log

  void write() const;
};

}  // namespace host
