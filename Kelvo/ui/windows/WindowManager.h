#pragma once
#include <functional>

#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class BGLayer;

// Opens, finds and closes windows by their exact class. A missing window is loaded. If a check refuses a window, open()
// returns it closed. Without a manager in the scene, all functions return null.
class WindowManager : public Component {
 public:
  Live<WidgetWindow> root, overlayRoot;
  Live<BGLayer> bg;
  Live<Camera> uiCameraBg;
  Live<Button> Btn_ReportBug;
  FIELDS(root, overlayRoot, bg, uiCameraBg, Btn_ReportBug)

  static Live<WindowManager> instance();
  void setBg(const Ref<Sprite>& bgSprite);  // null shows the world again
  static void close();                      // closes all windows and overlays
  static void Invalidate();
  static void InvalidateImmediate();
  static void InvalidateAt(uint32_t seconds);
  static void InvalidateAtTick(int64_t tick);

  template <class T>
  static Live<T> get(bool loadIfNotExists, const Text& windowName = {}) {
    return as<T>(get(componentClass<T>(), loadIfNotExists, windowName));
  }
  template <class T>
  static Live<T> getOverlay(bool loadIfNotExists) {
    return as<T>(getOverlay(componentClass<T>(), loadIfNotExists));
  }
  template <class T>
  static Live<T> open(bool clearWindowStack = false, ParamOf<T> param = {}, const Text& windowName = {}) {
    return as<T>(open(componentClass<T>(), clearWindowStack, anyOf<T>(std::move(param)), windowName));
  }
  template <class T>
  static Live<T> openSimple() {
    return as<T>(openSimple(componentClass<T>()));
  }
  template <class T>
  static bool isOpened(bool checkOnlyFront) {
    auto window = get<T>(false);
    return window && window->isOpened(checkOnlyFront);
  }
  template <class T>
  static void toggle(bool clearWindowStack = false, ParamOf<T> param = {}) {
    toggle(componentClass<T>(), clearWindowStack, anyOf<T>(std::move(param)));
  }
  template <class T>
  static void delayedOpen(float delay, bool clearWindowStack = false, ParamOf<T> param = {}, Callback<T&> callback = {},
                          std::function<bool()> waitUntil = {}) {
    auto opened = [callback](WidgetWindow& window) {
      if (callback) callback(static_cast<T&>(window));
    };
    delayedOpen(componentClass<T>(), delay, clearWindowStack, anyOf<T>(std::move(param)), opened, std::move(waitUntil));
  }

  // Registers a check that is called before a window opens, and refuses it by returning false. The check is removed
  // when the returned Subscription is destroyed.
  using CheckWindowAvailable = std::function<bool(const ComponentClass& window)>;
  [[nodiscard]] static Subscription RegisterWindowCheck(CheckWindowAvailable checker);
  static inline Event<> onWindowOpened;  // raised after a window has opened

  // The same, for classes that are only known at runtime. open() also takes the name of a class, and throws if it is
  // unknown.
  static Live<WidgetWindow> open(std::string_view className, bool clearWindowStack = false, std::any param = {});
  static Live<WidgetWindow> get(const ComponentClass& type, bool loadIfNotExists, const Text& windowName);
  static Live<WidgetWindow> getOverlay(const ComponentClass& type, bool loadIfNotExists);
  static Live<WidgetWindow> open(const ComponentClass& type, bool clearWindowStack, std::any param,
                                 const Text& windowName);
  static Live<WidgetWindow> openSimple(const ComponentClass& type);
  static void toggle(const ComponentClass& type, bool clearWindowStack, std::any param);
  static void delayedOpen(const ComponentClass& type, float delay, bool clearWindowStack, std::any param,
                          Callback<WidgetWindow&> callback, std::function<bool()> waitUntil);

  void onWake() override;

 private:
  static bool isAllowed(const ComponentClass& window);
  static inline Live<WindowManager> instance_;
  static inline Event<const ComponentClass&, bool&> checks_;

  template <class T>
  static std::any anyOf(ParamOf<T> param) {
    return detail::ParamOf<T>::any(std::move(param));
  }
  template <class T>
  static Live<T> as(Live<WidgetWindow> window) {
    return static_cast<T*>(window.get());
  }
};

}  // namespace Kelvo
