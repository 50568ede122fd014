#pragma once
#include "Kelvo/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace Kelvo {

// A report of an error, or of a player.
struct ReportDocument {
  Text stage, version;  // of this program
  Text reporterName, subject, desc;
  Bytes screenShot;  // JPEG, or none
  Dict<Text, Text> attachments;

  // The text files as archives of one entry each, which takes its time. They are called "log.zip" for "log.txt".
  struct File {
    Text name;
    Bytes content;
  };
  List<File> zipped() const;
};

// An archive with that one entry; none after a failure, which is logged.
Bytes ZipBuffer(ByteView input, const Text& name, const Text& password = {});

}  // namespace Kelvo
