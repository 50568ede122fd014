#pragma once
#include <any>
#include <optional>

#include "engine/assets/Asset.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace Kelvo {

class ContentsButton;
class WidgetFadeInEffect;

namespace detail {
template <class T>
struct ParamOf {
  using Type = std::any;
  static std::any any(Type param) { return param; }
};
template <class T>
  requires requires { typename T::Param; }
struct ParamOf<T> {
  using Type = std::optional<typename T::Param>;
  static std::any any(Type param) { return param ? std::any(std::move(*param)) : std::any(); }
};
}  // namespace detail

// The type of the parameter that a window is opened with.
template <class T>
using ParamOf = typename detail::ParamOf<T>::Type;

// Base class of windows. A window that takes a parameter declares its type, `using Param = uint64_t;`, and reads it
// with getParam<Param>(). Callers may pass any convertible value, but must pass exactly this type if they open the
// window by its ComponentClass.
class WidgetWindow : public WidgetBase {
 public:
  Asset<Sprite> bgSprite;  // full-screen background of the window
  List<Live<ContentsButton>> contentsBtns = empty;
  List<Live<WidgetFadeInEffect>> widgetFadeInEffects = empty;
  bool showCloseBtn = true;
  bool showCloseBtnLine = true;
  FIELDS(bgSprite, contentsBtns, widgetFadeInEffects, showCloseBtn, showCloseBtnLine)

  std::any param;
  Callback<> onClosed;  // called when Close() hides the window

  virtual bool shouldBeOnCloseBtnList() const { return false; }
  virtual bool closeOthers() const { return true; }
  virtual bool shouldBeClosedByOthers() const { return true; }
  virtual Text GetTitle() const;

  void Invalidate() override;
  void Show(bool show) override;
  bool Close() override;

  void clearParam() { param.reset(); }
  template <class T>
  T getParam() const {
    return param.has_value() ? std::any_cast<T>(param) : T();
  }

  bool isOpened(bool checkOnlyFront) const;  // also true behind another window, unless checkOnlyFront is set
  void InvalidateImmediate();
  void Destroy();

  // Child windows are looked up by their exact class.
  const List<Live<WidgetWindow>>& windows();
  void addChildWindow(WidgetWindow& window);
  void SetActiveChild(WidgetBase& child, bool show);
  void openChildWindow(Live<WidgetWindow> window, std::any param, bool applyCloseBtn);
  Live<WidgetWindow> openChildWindow(const ComponentClass& type, std::any param, bool applyCloseBtn);
  Live<WidgetWindow> getWindow(const ComponentClass& type, const Text& name = {});
  Live<WidgetWindow> getOpened(Live<WidgetWindow> except);
  void closeChildAll();

  template <class T>
  Live<T> openChildWindow(ParamOf<T> param, bool applyCloseBtn) {
    auto any = detail::ParamOf<T>::any(std::move(param));
    return static_cast<T*>(openChildWindow(componentClass<T>(), std::move(any), applyCloseBtn).get());
  }
  template <class T>
  Live<T> getWindow(const Text& name = {}) {
    return static_cast<T*>(getWindow(componentClass<T>(), name).get());
  }

 private:
  using Which = FunctionRef<bool(WidgetWindow&)>;
  void open(WidgetWindow& window, std::any param, bool applyCloseBtn, Which hides);
  void hideChildren(Which which);
  List<Live<WidgetWindow>> windows_;  // absent until windows() is first called
};

}  // namespace Kelvo
