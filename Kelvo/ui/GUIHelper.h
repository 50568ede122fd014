#pragma once
#include "engine/ui/Control.h"
#include "engine/ui/Rect.h"
#include "engine/view/Colour.h"
#include "Kelvo/ui/ButtonHandler.h"
#include "Kelvo/ui/Toast.h"

namespace engine {
class Image;
class Slider;
class Sprite;
class TextInput;
class Texture;
}  // namespace engine
namespace KelvoBattleLib {
struct TexturePath;
}

// Buttons, pictures and sizes; GUIHelperText.h has the texts and numbers. Where a Live may be none, nothing happens.
namespace Kelvo::GUIHelper {

// The button's handler, made when it is missing, with the sound of a press. None, and a line in the log, without a
// button.
Live<ButtonHandler> handlerOf(Live<Button> button, std::string_view sound);
Live<Button> buttonOf(Node& node);  // made when it is missing

// What a press does. Once, in onWake: each call adds an action and a sound.
//   GUIHelper::AddButtonHandler(Btn_Ok, *this, &MessageWindow::OnOk);
template <class X, class F>
void AddButtonHandler(Live<Button> button, X& owner, F action, std::string_view sound = "btn") {
  if (auto handler = handlerOf(button, sound)) handler->actions.add(owner, action);
}
template <class X, class F>
Live<Button> AddButtonHandler(Live<Node> node, X& owner, F action, std::string_view sound = "btn") {
  if (!node) return nullptr;
  auto button = buttonOf(*node);
  AddButtonHandler(button, owner, action, sound);
  return button;
}
// The action gets the button's node.
template <class X, class F>
void AddButtonHandler2(Live<Button> button, X& owner, F action, std::string_view sound = "btn") {
  if (auto handler = handlerOf(button, sound)) handler->actions2.add(owner, action);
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
void setSize(Rect& rect, const Vector2& size);

}  // namespace Kelvo::GUIHelper
