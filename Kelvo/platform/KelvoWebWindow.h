#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class WebPage;
}

namespace Kelvo {

// Shows a web page in front of the game. It is created with the first screen, and hidden without a page.
class KelvoWebWindow : public Component {
 public:
  Live<Node> withClose, noClose;  // one of them is active while a page is shown
  Live<Rect> page;                // area of the page in `withClose`; the rest is for the button
  Live<Button> btnClose;
  FIELDS(withClose, noClose, page, btnClose)
  void plain(Node& node);

  // Callbacks of a web page, until it closes.
  struct Listener {
    Callback<Text> onEnd;      // receives the URL of the loaded page
    Callback<Text> onMessage;  // receives a message without its scheme
    Callback<int> onError;     // receives a status code, before the window closes
    Callback<> onClose;        // closed by the back key
    // URL whose origin may send messages; absent for all. A page may link anywhere, so set this if a message does more
    // than close the window.
    Text allowedOrigin;
  };
  static inline Live<KelvoWebWindow> instance;
  void ShowWeb(const Text& url, bool withClose, Listener listener = {});
  void Close();

  void onWake() override;
  void onLateFrame() override;  // the device may have been rotated

 private:
  void placePage();
  template <class... A>
  void closeAfter(Callback<A...> callback, A... a);
  Ref<WebPage> page_;
  Listener listener_;
};

}  // namespace Kelvo
