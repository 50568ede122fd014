#pragma once
#include "Kelvo/core/ContentsButton.h"
#include "Kelvo/ui/WindowManager.h"

namespace Kelvo {

// The menu of all screens.
class MenuWindow : public WidgetWindow {
 public:
  FIELDS(base<WidgetWindow>(this))

  // Opens a window when its feature is open, else tells why not.
  template <class T>
  static Live<T> open(ContentType content, bool clearWindowStack, std::any param = {}) {
    if (content != ContentType::None && !ContentsButton::Check(content, false, true)) return nullptr;
    return WindowManager::open<T>(clearWindowStack, std::move(param));
  }
  template <class T>
  static Live<T> open(Live<Node> button, bool clearWindowStack, std::any param = {}) {
    return open<T>(contentOf(button), clearWindowStack, std::move(param));
  }
  static ContentType contentOf(Live<Node> button);
};

}  // namespace Kelvo
