#pragma once
#include "engine/ui/Control.h"
#include "engine/ui/Rect.h"
#include "engine/view/Colour.h"
#include "Kelvo/ui/controls/LongPressButton.h"
#include "Kelvo/ui/windows/Toast.h"

namespace KelvoBattleLib {
struct TexturePath;
}

// Buttons, pictures and sizes; GUIHelperText.h has the texts and numbers. Where a Live may be none, nothing happens.
namespace Kelvo::GUIHelper {

Live<ButtonHandler> handlerOf(Live<Button> button, const Component& owner);  // made when it is missing
Live<Button> buttonOf(Node& node);                                           // the same
LongPressButton& longButtonOf(Node& node);                                   // the same; it tells presses itself
void addClickSound(ButtonHandler& handler, std::string_view sound);
void clearActions(Live<Button> button);
void clearActions(Live<Node> node);

// Callback of a button, and its sound. Once, in onWake: each call adds both.
//   GUIHelper::AddButtonHandler(Btn_Ok, *this, &MessageWindow::OnOk);
template <class X, class F>
void AddButtonHandler(Live<Button> button, X& owner, F action, std::string_view sound = "btn") {
  auto handler = handlerOf(button, owner);
  if (!handler) return;
  handler->actions.add(owner, action);
  addClickSound(*handler, sound);
}
template <class X, class F>
Live<Button> AddButtonHandler(Live<Node> node, X& owner, F action, std::string_view sound = "btn") {
  if (!node) return nullptr;
  auto button = buttonOf(*node);
  AddButtonHandler(button, owner, action, sound);
  return button;
}
// In place of whatever a press did before. For cells of lists, which are filled again and again:
//   GUIHelper::SetButtonHandler(cell.Btn_Buy, *this, [id](ShopWindow& self) { self.buy(id); });
template <class Target, class X, class F>
void SetButtonHandler(Target&& target, X& owner, F action, std::string_view sound = "btn") {
  clearActions(target);
  AddButtonHandler(target, owner, action, sound);
}
// The action gets the button's node.
template <class X, class F>
void AddButtonHandler2(Live<Button> button, X& owner, F action, std::string_view sound = "btn") {
  auto handler = handlerOf(button, owner);
  if (!handler) return;
  handler->actions2.add(owner, action);
  addClickSound(*handler, sound);
}
// Another pair for holding takes the place of the last one.
template <class X, class Tap, class Hold, class Release>
void AddLongButtonHandler(Node& node, X& owner, Tap tap, Hold hold, Release release, std::string_view sound = "btn") {
  auto& handler = longButtonOf(node);
  handler.actions.add(owner, tap);
  addClickSound(handler, sound);
  handler.onHold.clear();
  handler.onHold.add(owner, hold);
  handler.onRelease.clear();
  handler.onRelease.add(owner, release);
}

// A button that refuses presses still takes them, and may say why.
void SetInteractable(Live<Node> button, bool val, const ToastKey& disableToast = {});
void SetInteractable(Live<Button> button, bool val, const ToastKey& disableToast = {});
void SetInteractable(Live<Node> button, List<Ref<ButtonHandler::IChecker>> checkers);
void SetInteractable(Live<Button> button, List<Ref<ButtonHandler::IChecker>> checkers);
void SetInteractable(Live<Slider> slider, bool val);
void SetInteractable(Live<TextInput> input, bool val);
void SetActiveAndInteractable(Live<Button> button, bool active, List<Ref<ButtonHandler::IChecker>> checkers);

// True when the image shows the picture now.
bool setSprite(Live<Image> image, const TexturePath& path, bool addToCache = true);
// The second path is that of a picture over the first.
bool setSprite(Live<Image> image, const std::pair<TexturePath, TexturePath>& paths, bool addToCache = true);
bool setSpriteWithVarient(Live<Image> image, const TexturePath& path, const Text& varient, bool addToCache = true);
bool setTexture(Live<Image> image, Ref<Texture> texture);
// As large as its sprite, then scaled to fit into the holder (inscribed) or to cover it; the parent holds it unless
// another rectangle is named.
void setNativeSizeWithScale(Live<Image> image, bool inscribed, Live<Rect> holder = nullptr);
void setGrayScale(Live<Image> image, bool val);

void setAlpha(Live<Graphic> graphic, float alpha);
void setAlphaRecursive(Live<Node> node, float alpha);
void setFadeOut(Component& component, float duration, Callback<> callback);
void setValue(Live<Slider> slider, float value);
void setColorWithoutAlpha(Live<Graphic> graphic, const Colour& colour);

inline void setSize(Rect& rect, const Vector2& size) { rect.setSize(size); }
struct ColRow {
  int col = 0, row = 0;
};
ColRow calcColRow(const GridLayout& grid, int childnum);  // one row more than needed when the last one is full
void spanSize(GridLayout& grid, int col, int row);        // makes it as large as so many cells
void setTextStretchableParent(Label& label, const Text& txt, Axis axis);  // with a margin for the text

}  // namespace Kelvo::GUIHelper
