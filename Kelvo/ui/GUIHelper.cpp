#include "Kelvo/ui/GUIHelper.h"

#include "engine/assets/Sprite.h"
#include "engine/assets/Texture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo::GUIHelper {

Live<ButtonHandler> handlerOf(Live<Button>, std::string_view) { return {}; }
Live<Button> buttonOf(Node&) { return {}; }
void SetInteractable(Live<Node>, bool, const ToastKey&) {}
void SetInteractable(Live<Button>, bool, const ToastKey&) {}
void SetInteractable(Live<Node>, List<Ref<ButtonHandler::IChecker>>) {}
void SetInteractable(Live<Button>, List<Ref<ButtonHandler::IChecker>>) {}
void SetInteractable(Live<Slider>, bool) {}
void SetInteractable(Live<TextInput>, bool) {}
void SetActiveAndInteractable(Live<Button>, bool, List<Ref<ButtonHandler::IChecker>>) {}
bool setSprite(Live<Image>, const TexturePath&, bool) { return {}; }
bool setSpriteWithVarient(Live<Image>, const TexturePath&, const Text&, bool) { return {}; }
bool setTexture(Live<Image>, Ref<Texture>) { return {}; }
void setNativeSizeWithScale(Live<Image>, bool, Live<Rect>) {}
void setGrayScale(Live<Image>, bool) {}
void setAlpha(Live<Graphic>, float) {}
void setAlphaRecursive(Live<Node>, float) {}
void setFadeOut(Component&, float, Callback<>) {}
void setValue(Live<Slider>, float) {}
void setSize(Rect&, const Vector2&) {}

}  // namespace Kelvo::GUIHelper
