#pragma once
#include "engine/net/HttpRequest.h"
#include "Kelvo/Base.h"

// Texts that were downloaded.
namespace Kelvo::WebClientExtension {

Text readText(const HttpRequest& request);        // without a byte-order mark
Text readZippedText(const HttpRequest& request);  // of the first entry; none for what is no zip archive

}  // namespace Kelvo::WebClientExtension
