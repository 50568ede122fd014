#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class WebPage;
}

namespace Kelvo {

// A web page over the game. It stands hidden from the first screen on, for who has a page to show.
class KelvoWebWindow : public Component {
 public:
  Live<Node> withClose, noClose;  // one of them is there while a page is
  Live<Rect> page;                // what the page leaves free of the first is for the button
  Live<Button> btnClose;
  FIELDS(withClose, noClose, page, btnClose)
  static void plain(Node& node);

  // Callbacks of a web page, until it closes.
  struct Listener {
    Callback<Text> onEnd;      // the address that is shown now
    Callback<Text> onMessage;  // without the scheme
    Callback<int> onError;     // a status; then the window closes
    Callback<> onClose;        // by the back key
    // The address of who may send messages, none for all. A page may lead anywhere, so this belongs to whatever is more
    // than a wish to be closed.
    Text speaker;
  };
  static inline Live<KelvoWebWindow> instance;
  void ShowWeb(const Text& url, bool withClose, Listener listener = {});
  void Close();

  void onWake() override;
  void onLateFrame() override;  // the device may have been turned

 private:
  void placePage();
  template <class... A>
  void closeAfter(Callback<A...> callback, A... a);
  Ref<WebPage> page_;
  Listener listener_;
};

}  // namespace Kelvo
