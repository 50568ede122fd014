/*
 * Opens a web page over the game, keeps it in place on the screen, and passes its events to the
 * caller's listener. ShowWeb() ends the previous page and registers handlers on a new one. Errors
 * and the page's own closing reach the listener first, and then lead to Close(). The shared
 * `page_` tells whether a page is shown, and which one.
 */
#include "Kelvo/platform/KelvoWebWindow.h"

#include "engine/platform/Services.h"
#include "engine/ui/Plain.h"
#include "engine/view/Screen.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(KelvoWebWindow)

using SceneHelper::setActive;

// Returns "https://host:80" in lower case, since host names ignore case.
static std::string originOf(std::string_view address) {
  auto scheme = address.find("://");
  return scheme == address.npos ? "" : lower(address.substr(0, address.find_first_of("/?#\\", scheme + 3)));
}

static Text withoutScheme(std::string message) {
  for (size_t at; (at = message.find(WebPage::scheme)) != message.npos;) message.erase(at, WebPage::scheme.size());
  return message;
}

void KelvoWebWindow::onWake() {
  instance = *this;
  Layer::add(node(), *this, [](KelvoWebWindow& self) {
    if (self.withClose && self.withClose->active()) self.Close();
  });
  GUIHelper::AddButtonHandler(btnClose, *this, &KelvoWebWindow::Close);
}

void KelvoWebWindow::ShowWeb(const Text& url, bool closable, Listener listener) {
  // Detaches the previous page first, so that its late events can't reach the new listener.
  Close();
  // Must come before placePage(), which skips an inactive window.
  node().setActive(true);
  setActive(withClose, closable);
  setActive(noClose, !closable);
  listener_ = std::move(listener);
  page_ = services().webPage();
  placePage();
  page_->onError.add(*this,
                     [](KelvoWebWindow& self, int status, Text) { self.closeAfter(self.listener_.onError, status); });
  page_->onClose.add(*this, [](KelvoWebWindow& self) { self.closeAfter(self.listener_.onClose); });
  page_->onFinished.add(*this, [](KelvoWebWindow& self, int status, Text address) {
    if (status != 200) return self.closeAfter(self.listener_.onError, status);
    // Copied, since the callback may call Close() or ShowWeb(), which replace the listener while
    // it runs.
    if (auto callback = self.listener_.onEnd) callback(address);
  });
  page_->onMessage.add(*this, [](KelvoWebWindow& self, Text message, Text from) {
    // An absent origin accepts all messages, but one without "://" yields an empty origin and
    // rejects them all.
    if (auto& allowedOrigin = self.listener_.allowedOrigin; !allowedOrigin.isAbsent())
      if (auto origin = originOf(allowedOrigin); origin.empty() || originOf(from) != origin) return;
    if (auto callback = self.listener_.onMessage) callback(withoutScheme(message.str()));
  });
  page_->open(url);
}

void KelvoWebWindow::onLateFrame() { placePage(); }

// A page without a close button fills the whole screen.
void KelvoWebWindow::placePage() {
  if (!page_ || !page || !page->node().activeInScene()) return;
  auto corners = page->worldCorners();
  // Corners 0 and 2 are opposite. Dividing by the screen size gives fractions: from 0 to 900 on a
  // screen 1000 high is a height of 0.9.
  auto low = Vector2(corners[0].x, corners[0].y) / screen.size();
  auto high = Vector2(corners[2].x, corners[2].y) / screen.size();
  page_->place = {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Closes the window, unless the callback has opened another page.
template <class... A>
void KelvoWebWindow::closeAfter(Callback<A...> callback, A... a) {
  // Remembers the page, since ShowWeb() in the callback replaces `page_`; closing after that would
  // end the new page.
  auto page = page_;
  if (callback) callback(a...);
  if (page_ == page) Close();
}

void KelvoWebWindow::Close() {
  if (auto page = std::exchange(page_, nullptr)) {  // the page may still raise events
    page->onError.clear();
    page->onFinished.clear();
    page->onMessage.clear();
    page->onClose.clear();
  }
  listener_ = {};
  node().setActive(false);
}

// Mostly empty, since the device draws the page over the game.
void KelvoWebWindow::plain(Node& node) {
  PlainParts::addCanvas(node, 970);
  node.add<FitContent>();
  auto& cover = PlainParts::addPlate(node, "withClose", look.dim);
  cover.hitTarget = true;
  withClose = cover.node();
  // Room for the button with a gap on both sides: a line of 40 and gaps of 10 make a bar of 60.
  constexpr float bar = look.line + 2 * look.gap;
  auto& page = PlainParts::addPart(cover.node(), "page", {}, {});
  this->page = PlainParts::stretch(page, {0, 0}, {1, 1}, {}, {0, bar});
  auto& close = PlainParts::addTextButton(cover.node(), "btnClose", {}, {look.line, look.line}, "×");
  PlainParts::pin(close.node(), {1, 1}, {-look.gap, -look.gap});
  btnClose = close;
  noClose = create("noClose", &node);
}

}  // namespace Kelvo
