/*
 * Shows the store's review prompt from a coroutine, guarded by a saved flag.
 */
#include "Kelvo/platform/AppReviewMgr.h"

#include "engine/platform/Services.h"
#include "engine/Settings.h"

namespace Kelvo {

void AppReviewMgr::callAppReview() {
  static constexpr std::string_view asked = "alreadyappreview";
  if (settings().get(asked, 0) != 0) return;
  // Saved before the prompt is prepared, so a failed preparation uses up the only attempt too.
  settings().set(asked, 1);
  settings().flush();
  start(ask());
}

Routine AppReviewMgr::ask() {
  auto review = services().review;
  auto preparing = review->prepare();
  co_await preparing;
  if (preparing->succeeded()) co_await review->show();
}

}  // namespace Kelvo
