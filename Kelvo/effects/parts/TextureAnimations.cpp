/*
 * Animates textures by choosing which part of them is visible. Sprite sheets and scrollers work
 * out a rectangle and hand it to showPart, which writes it to a RawImage or to the renderer's own
 * material; they disable themselves if there is neither at the start. FrameAnimation only counts
 * frames and leaves the display to calcFrame of its subclasses. The last two components derive
 * everything from the game time, so they keep no progress of their own.
 */
#include "Kelvo/effects/parts/TextureAnimations.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/view/Renderer.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(TileAnimation, UVTileAnimation, RawImageTileAnimation, ScrollAnimation, UVScrollAnimation, UVScrollAnimation1,
        UVScrollAnimation2, RawImageScrollAnimation, FrameAnimation, UI_ImageTileAnimation, UI_ImageObjectAnimation,
        TextureUVAni, Texture_Rotation)

Box cellOfSheet(int index, int columns, int rows) {
  columns = std::max(columns, 1);
  float width = 1 / float(columns), height = 1 / float(std::max(rows, 1));
  // Rows are counted downwards from the upper edge, where y is 1. In a sheet of 4 columns and 2
  // rows, index 5 is the second sprite of the lower row: x = 0.25, y = 1 - 0.5 - 0.5 = 0.
  return {width * float(index % columns), 1 - height - height * float(index / columns), width, height};
}

bool showPart(const Node& node, std::string_view texture, const Box& part) {
  if (texture.empty()) {
    auto image = node.get<RawImage>();
    if (image) image->part = part;
    return bool(image);
  }
  auto renderer = node.get<Renderer>();
  auto material = renderer ? renderer->ownMaterial() : nullptr;
  if (!material) return false;
  // A Picture holds the texture together with its offset and scale, so the current texture is read
  // first and written back unchanged.
  material->set(texture, Material::Picture{material->get<Material::Picture>(texture).texture, part.min(), part.size()});
  return true;
}

void setOffset(Material& material, std::string_view texture, const Vector2& offset) {
  auto picture = material.get<Material::Picture>(texture);
  picture.offset = offset;
  material.set(texture, picture);
}

// --- sprite sheets

int TileAnimation::cells() const { return std::max(uvTieX, 1) * std::max(uvTieY, 1); }

float TileAnimation::lengthOf(int cell) const {
  float even = duration / float(cells());
  return customLength ? length.get(cell, even) : even;
}

void TileAnimation::setUp() {
  elapsed_ = totalElapsed_ = 0;
  bool isThere = showPart(node(), texture(), cellOfSheet(0, uvTieX, uvTieY));
  if (isThere)
    SetIndex(0);
  else
    setEnabled(false);
}

void TileAnimation::Play() {
  SetIndex(0);
  isPlaying_ = true;
  elapsed_ = 0;
}

void TileAnimation::SetIndex(int index) {
  // Without a loop, the index isn't changed here, so the last sprite stays visible.
  if (index >= cells() && !loop) return Stop();
  curIndex_ = index % cells();
  showPart(node(), texture(), cellOfSheet(curIndex_, uvTieX, uvTieY));
}

int TileAnimation::GetIndexFromTime(float time) const {
  int cell = 0;
  // Subtracts the length of each sprite that has passed. With 4 sprites in 2 seconds, a time of
  // 1.2 passes two of 0.5 and leaves 0.2, so the result is 2.
  for (; cell < cells() && lengthOf(cell) <= time; ++cell) time -= lengthOf(cell);
  return cell;
}

void TileAnimation::onFrame() {
  if (!isPlaying_) return;
  elapsed_ += frameTime.delta;
  totalElapsed_ += frameTime.delta;
  if (float now = lengthOf(curIndex_); elapsed_ >= now) {
    // The excess is carried over to the next sprite, so that small delays don't add up.
    elapsed_ -= now;
    SetIndex(curIndex_ + 1);
  }
  if (time > 0 && totalElapsed_ >= time) Stop();
}

// --- scrolling

void ScrollAnimation::Stop() {
  isPlaying_ = false;
  offset = {};
  Apply();
}

void ScrollAnimation::onFrame() {
  if (!Tail && !isPlaying_) return;
  // With Tail, the offset isn't advanced but still written each frame, even after Stop().
  if (!Tail) offset += speed * frameTime.delta;
  Apply();
}

// --- frames of images

void FrameAnimation::onEnable() {
  curFrame_ = 0;
  playNow_ = count() > 0;
  if (!playNow_) return;
  curRemainTime_ = playTime / float(count());
  calcFrame(0);
}

void FrameAnimation::onFrame() {
  if (!playNow_ || (curRemainTime_ -= frameTime.delta) >= 0) return;
  curRemainTime_ += playTime / float(count());
  int next = curFrame_ + (reverse ? -1 : 1);
  if (next < 0 || next >= count()) {
    if (!loop) {
      playNow_ = false;
      return;
    }
    next = reverse ? count() - 1 : 0;
  }
  calcFrame(curFrame_ = next);
}

void UI_ImageTileAnimation::calcFrame(int frame) {
  if (frame <= totalCount) showPart(node(), {}, cellOfSheet(frame, rowCount, lineCount));
}

void UI_ImageObjectAnimation::calcFrame(int frame) {
  // A null entry still takes its share of the time, during which no object is shown.
  for (int i = 0; i < apList.size(); ++i)
    if (apList[i]) apList[i]->setActive(i == frame);
}

// --- game time

void TextureUVAni::onFrame() {
  if (mtl)
    setOffset(*mtl, textureName, {float(uOffset + frameTime.game * uSpeed), float(vOffset + frameTime.game * vSpeed)});
}

void Texture_Rotation::onFrame() {
  auto renderer = node().get<Renderer>();
  auto material = renderer ? renderer->ownMaterial() : nullptr;
  if (!material) return;
  float angle = float(frameTime.game * rotateSpeed) * MathHelper::Deg2Rad;
  float c = MathHelper::Cos(angle), s = MathHelper::Sin(angle);
  auto [x, y] = pivot;
  // The last column is the pivot minus the rotated pivot, which keeps the pivot in place. At 90
  // degrees with a pivot of (0.5, 0.5) it is (1, 0), so the pivot maps to (-0.5 + 1, 0.5 + 0),
  // which is itself.
  material->set("_Rotation", Material::Matrix{c, -s, 0, x - c * x + s * y,  //
                                              s, c, 0, y - s * x - c * y,   //
                                              0, 0, 1, 0,                   //
                                              0, 0, 0, 1});
}

}  // namespace Kelvo
