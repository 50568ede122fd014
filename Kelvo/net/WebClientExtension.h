#pragma once
#include "engine/net/HttpRequest.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/tasks/Routine.h"

// Waits for the replies of web servers, and decodes downloaded texts.
namespace Kelvo::WebClientExtension {

// Starts the request and waits for its end, but aborts it when nothing was transferred for 30 seconds. Waits at least
// one frame, so that no callback runs before the caller's function returns.
Routine fetch(Ref<HttpRequest> request);

Text readText(const HttpRequest& request);        // removes a byte order mark
Text readZippedText(const HttpRequest& request);  // reads the first entry; absent if the data is no ZIP archive

}  // namespace Kelvo::WebClientExtension
