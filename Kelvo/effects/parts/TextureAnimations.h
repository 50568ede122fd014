#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Node.h"
#include "engine/view/Box.h"
#include "engine/view/Material.h"
#include "Kelvo/Base.h"

// Animated textures, of renderers and of images in the UI.
namespace Kelvo {

// Returns the area of a sprite in a sheet. Index 0 is at the top left.
Box cellOfSheet(int index, int columns, int rows);
// Shows a part of a texture of the node's material or, if the name is empty, of its RawImage. Returns false if there is
// none.
bool showPart(const Node& node, std::string_view texture, const Box& part);
void setOffset(Material& material, std::string_view texture, const Vector2& offset);  // keeps the scale

// --- sprite sheets

// Plays the sprites of a sheet, with at most one step per frame.
class TileAnimation : public Component {
 public:
  int uvTieX = 1, uvTieY = 1;  // columns and rows
  float duration = 1;          // seconds for all sprites together
  bool loop = true;
  bool customLength = false;   // uses `length` instead of equal durations
  List<float> length = empty;  // seconds for each sprite; missing ones get an equal part of `duration`
  float time = -1;             // seconds until it stops; never if not above 0
  FIELDS(named("_uvTieX", uvTieX), named("_uvTieY", uvTieY), duration, loop, customLength, length, time)

  void Play();
  void Stop() { isPlaying_ = false; }
  void SetIndex(int index);
  void OnActivated() { SetIndex(0); }
  int GetIndexFromTime(float time) const;  // returns the number of sprites if the animation has ended by then
  bool isPlaying() const { return isPlaying_; }
  void onFrame() override;

 protected:
  void setUp();
  virtual std::string_view texture() const = 0;

 private:
  int cells() const;
  float lengthOf(int cell) const;
  int curIndex_ = -1;
  float elapsed_ = 0, totalElapsed_ = 0;
  bool isPlaying_ = true;
};

class UVTileAnimation : public TileAnimation {
 public:
  FIELDS(base<TileAnimation>(this))
  void onBegin() override { setUp(); }
  std::string_view texture() const override { return Material::mainPicture; }
};
class RawImageTileAnimation : public TileAnimation {
 public:
  FIELDS(base<TileAnimation>(this))
  void onEnable() override { setUp(); }
  std::string_view texture() const override { return {}; }
};

// --- scrolling

class ScrollAnimation : public Component {
 public:
  Vector2 size{0.2f, 1};  // visible part, as a ratio of the texture
  Vector2 speed{1, 0};    // per second
  Vector2 offset;
  bool Tail = false;  // keeps the offset constant, even if other components change it
  FIELDS(size, speed, offset, Tail)

  void Play() { isPlaying_ = true; }
  void Stop();
  bool isPlaying() const { return isPlaying_; }
  void onBegin() override { setEnabled(Apply()); }
  void onFrame() override;

 protected:
  virtual std::string_view texture() const = 0;

 private:
  bool Apply() const { return showPart(node(), texture(), {offset.x, offset.y, size.x, size.y}); }
  bool isPlaying_ = true;
};

class UVScrollAnimation : public ScrollAnimation {
 public:
  FIELDS(base<ScrollAnimation>(this))
  std::string_view texture() const override { return Material::mainPicture; }
};
class UVScrollAnimation1 : public ScrollAnimation {
 public:
  FIELDS(base<ScrollAnimation>(this))
  std::string_view texture() const override { return "_DisTexture"; }
};
class UVScrollAnimation2 : public ScrollAnimation {
 public:
  FIELDS(base<ScrollAnimation>(this))
  std::string_view texture() const override { return "_MaskTex"; }
};
class RawImageScrollAnimation : public ScrollAnimation {
 public:
  FIELDS(base<ScrollAnimation>(this))
  std::string_view texture() const override { return {}; }
};

// --- frames of images

// Shows frames one after another, each for the same time.
class FrameAnimation : public Component {
 public:
  bool loop = true, reverse = false;
  float playTime = 1;  // seconds for all frames together
  FIELDS(loop, reverse, playTime)
  virtual void calcFrame(int frame) = 0;  // shows this frame
  void onEnable() override;
  void onFrame() override;

 protected:
  virtual int count() const = 0;

 private:
  bool playNow_ = false;
  float curRemainTime_ = 0;
  int curFrame_ = 0;
};

class UI_ImageTileAnimation : public FrameAnimation {
 public:
  int lineCount = 3, rowCount = 3;  // rows of the sheet, and sprites per row
  int totalCount = 9;
  FIELDS(base<FrameAnimation>(this), lineCount, rowCount, totalCount)
  void calcFrame(int frame) override;
  int count() const override { return totalCount; }
};

class UI_ImageObjectAnimation : public FrameAnimation {
 public:
  List<Live<Node>> apList = empty;
  FIELDS(base<FrameAnimation>(this), apList)
  void calcFrame(int frame) override;
  int count() const override { return apList.size(); }
};

// --- game time

class TextureUVAni : public Component {
 public:
  Asset<Material> mtl;
  Text textureName = "_MainTex";
  float uOffset = 0, vOffset = 0, uSpeed = 0, vSpeed = 0;
  FIELDS(mtl, textureName, uOffset, vOffset, uSpeed, vSpeed)
  void onFrame() override;
};

// Sets the rotation of the texture in the shader.
class Texture_Rotation : public Component {
 public:
  float rotateSpeed = 10;  // degrees per second
  Vector2 pivot{0.5f, 0.5f};
  FIELDS(rotateSpeed, pivot)
  void onFrame() override;
};

}  // namespace Kelvo
