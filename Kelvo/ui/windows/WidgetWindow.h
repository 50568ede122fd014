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

// Type of the parameter with which a window is opened.
template <class T>
using ParamOf = typename detail::ParamOf<T>::Type;

// A window. A class that is opened with something names it, `using Param = uint64_t;`: then whatever converts to it may
// be given, and getParam<Param>() has it. Who opens it by its ComponentClass gives exactly that type.
class WidgetWindow : public WidgetBase {
 public:
  Asset<Sprite> bgSprite;  // fills the screen behind it
  List<Live<ContentsButton>> contentsBtns = empty;
  List<Live<WidgetFadeInEffect>> widgetFadeInEffects = empty;
  bool showCloseBtn = true;
  bool showCloseBtnLine = true;
  FIELDS(bgSprite, contentsBtns, widgetFadeInEffects, showCloseBtn, showCloseBtnLine)

  std::any param;
  Callback<> onClosed;  // when Close hides it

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

  bool isOpened(bool checkOnlyFront) const;  // or also behind another window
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
  List<Live<WidgetWindow>> windows_;  // absent until somebody asks
};

}  // namespace Kelvo
