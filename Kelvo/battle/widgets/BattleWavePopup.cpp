/*
 * Builds the popup in code and shows the picture that belongs to a wave. It closes after
 * closeDelay, or as soon as the main window is no longer open.
 */
#include "Kelvo/battle/widgets/BattleWavePopup.h"

#include "engine/assets/Texture.h"
#include "engine/ui/Image.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattleWavePopup)

void BattleWavePopup::plain(Node& node) {
  using namespace PlainParts;
  // The text is 100 wide around -26 and the number 52 wide around 50, so they meet at 24 and
  // together fill the panel's 152.
  constexpr float height = 52, letters = 100;
  coverScreen(node);
  node.add<AvoidOverlap>();
  auto& panel = addPicture(node, "wave", {}, {letters + height, height}, HudLook::glass, look.round);
  pin(panel.node(), {0.5f, 1}, {0, -200});
  auto& text = addText(panel.node(), "text", {-height / 2, 0}, {letters, height}, look.large);
  text.colour = look.title;
  text.side = TextSide::Right;
  localize(text, "dungeonui", "wavebegins");
  shrinkToFit(text);
  auto& picture = addPart(panel.node(), "number", {letters / 2, 0}, Vector2::one * height).add<RawImage>();
  picture.hitTarget = false;
  num = picture;
  numTex = empty;
  // Wave 1 is stored at index 0, which ShowWave() relies on.
  for (int wave = 1; wave <= 5; ++wave) {
    TexturePath path(format("ui/wave/{0}.png", wave));
    numTex.add({ResourceLoadHelper::LoadAsset<Texture>(path), path.path()});
  }
}

void BattleWavePopup::ShowWave(int area, int totalWaveNum) {
  // Waves count from 1. A battle with a single wave shows nothing, nor does a wave without a
  // picture, such as 6 with the five loaded above.
  if (area <= 0 || totalWaveNum <= 1 || area > numTex.size()) return;
  if (num) num->texture = numTex[area - 1];
  DoShow();
  Close(closeDelay);
}

void BattleWavePopup::onFrame() {
  // Returns before the base class gets its frame. Without a MainUI the popup runs on normally.
  if (MainUI::instance && !MainUI::instance->isMainWndOpened()) return Close();
  PopUpBase::onFrame();
}

}  // namespace Kelvo
