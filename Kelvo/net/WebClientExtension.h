#pragma once
#include "engine/net/HttpRequest.h"
#include "Kelvo/Base.h"

// Decodes downloaded texts.
namespace Kelvo::WebClientExtension {

Text readText(const HttpRequest& request);        // removes a byte order mark
Text readZippedText(const HttpRequest& request);  // reads the first entry; absent if the data is no ZIP archive

}  // namespace Kelvo::WebClientExtension
