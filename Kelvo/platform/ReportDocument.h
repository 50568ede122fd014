#pragma once
#include "Kelvo/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace Kelvo {

// A report about an error or a player.
struct ReportDocument {
  Text stage, version;  // of this program
  Text reporterName, subject, desc;
  Bytes screenShot;  // JPEG, or empty
  Dict<Text, Text> attachments;

  // The attachments as ZIP archives, such as "log.zip" for "log.txt". Creating them is slow.
  struct File {
    Text name;
    Bytes content;
  };
  List<File> zipped() const;
};

// Returns a ZIP archive with one entry. Logs an error and returns no data on failure.
Bytes ZipBuffer(ByteView input, const Text& name, const Text& password = {});

}  // namespace Kelvo
