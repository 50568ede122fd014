/*
 * Polls a request once per frame until it ends or stalls, and turns received bytes, plain or
 * zipped, into text.
 */
#include "Kelvo/net/WebClientExtension.h"

#include "engine/assets/Zip.h"
#include "Kelvo/assets/StallWatch.h"

namespace Kelvo::WebClientExtension {

Routine fetch(Ref<HttpRequest> request) {
  StallWatch stall(30);
  request->start();
  // Progress counts the bytes of both directions, so a long upload isn't taken for a stall.
  do co_await nextFrame();
  while (!request->done() && !stall.checkDelay(request->received() + request->sent()));
  if (!request->done()) request->dispose();
}

static Text textOf(const Bytes& bytes) {
  std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  if (text.starts_with("\xef\xbb\xbf")) text.remove_prefix(3);
  return text;
}

Text readText(const HttpRequest& request) { return textOf(request.data()); }

Text readZippedText(const HttpRequest& request) try {
  ZipReader zip(request.data());
  // An archive without entries gives an absent text, too.
  return zip.entries().isEmpty() ? nullptr : textOf(zip.read(0));
} catch (const std::exception&) {
  return nullptr;
}

}  // namespace Kelvo::WebClientExtension
