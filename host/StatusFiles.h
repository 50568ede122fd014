#pragma once
#include "host/Base.h"

namespace host {

// Writes what a client asks before it signs in: whether its build may start, where the servers are, and which archives
// there are. It finds the files by the address of the folder.
struct StatusFiles {
  std::string folder;    // of these files
  std::string archives;  // the folder whose files are the archives
  Text loginAddress;
  int buildCode = 0;
  Text crashReportUrl, errorReportUrl;  // without the first the client keeps no log; both may be none

  void write() const;
};

}  // namespace host
