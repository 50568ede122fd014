#pragma once
#include <any>

#include "engine/assets/Asset.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace engine {
class Sprite;
}

namespace Kelvo {

class ContentsButton;
class WidgetFadeInEffect;

// A window. What it is opened with is any value, which getParam<T>() gives back as the same type.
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
  Live<T> openChildWindow(std::any param, bool applyCloseBtn) {
    return static_cast<T*>(openChildWindow(componentClass<T>(), std::move(param), applyCloseBtn).get());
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
