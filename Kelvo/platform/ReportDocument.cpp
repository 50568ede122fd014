/*
 * Packs each text attachment into a ZIP archive of its own; one that fails is left out, so the
 * others still get through.
 */
#include "Kelvo/platform/ReportDocument.h"

#include "engine/assets/Zip.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Bytes ZipBuffer(ByteView input, const Text& name, const Text& password) {
  try {
    ZipWriter zip(9, password);
    zip.add(name, input);
    return zip.finish();
  } catch (...) {
    Logger::error("[DONTSEND]" + messageOf(std::current_exception()));
    return {};
  }
}

List<ReportDocument::File> ReportDocument::zipped() const {
  List<File> files = empty;
  for (auto [name, text] : attachments) {
    // Only the last extension is replaced: "a.b.txt" becomes "a.b.zip", and "log" becomes
    // "log.zip".
    auto archive = name.str().substr(0, name.view().rfind('.')) + ".zip";
    if (auto content = ZipBuffer(bytesOf(text), name); !content.isEmpty()) files.add({archive, content});
  }
  return files;
}

}  // namespace Kelvo
