/*
 * Finds the content type of a button; a null button, or one without a ContentsButton, gives None,
 * for which open() skips its check.
 */
#include "Kelvo/ui/MenuWindow.h"

#include "Kelvo/ui/WidgetWindow.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MenuWindow)

ContentType MenuWindow::contentOf(Live<Node> button) {
  auto content = button ? button->get<ContentsButton>() : nullptr;
  return content ? content->contentType : ContentType::None;
}

}  // namespace Kelvo
