#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Node.h"
#include "engine/view/Box.h"
#include "engine/view/Material.h"
#include "Kelvo/Base.h"

// Pictures that move on their surface: on a renderer, or on an image of a screen.
namespace Kelvo {

// Where a picture lies in a sheet. The first one stands at the top left.
Box cellOfSheet(int index, int columns, int rows);
// Shows that part of a texture of its material, or without a name of the node's raw image. False when there is none.
bool showPart(const Node& node, std::string_view texture, const Box& part);
void setOffset(Material& material, std::string_view texture, const Vector2& offset);  // its size stays

// --- sheets

// Goes through the pictures of a sheet, one in a frame at most.
class TileAnimation : public Component {
 public:
  int uvTieX = 1, uvTieY = 1;  // columns and rows
  float duration = 1;          // seconds of all pictures together
  bool loop = true;
  bool customLength = false;   // each picture has seconds of its own
  List<float> length = empty;  // where they are missing, they are as long as without
  float time = -1;             // seconds until it stands still; not above 0: never
  FIELDS(named("_uvTieX", uvTieX), named("_uvTieY", uvTieY), duration, loop, customLength, length, time)

  void Play();
  void Stop() { isPlaying_ = false; }
  void SetIndex(int index);
  void OnActivated() { SetIndex(0); }
  int GetIndexFromTime(float time) const;  // the number of pictures when it is over by then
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

// --- pictures that run

class ScrollAnimation : public Component {
 public:
  Vector2 size{0.2f, 1};  // of what is seen, in widths and heights of the texture
  Vector2 speed{1, 0};    // in a second
  Vector2 offset;
  bool Tail = false;  // stands, whatever else moves the texture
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

// --- frames of a screen

// Shows one after the other, each equally long.
class FrameAnimation : public Component {
 public:
  bool loop = true, reverse = false;
  float playTime = 1;  // seconds of all together
  FIELDS(loop, reverse, playTime)
  virtual void calcFrame(int frame) = 0;  // shows that one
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
  int lineCount = 3, rowCount = 3;  // lines of the sheet, and pictures in each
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

// --- by the clock of the game

class TextureUVAni : public Component {
 public:
  Asset<Material> mtl;
  Text textureName = "_MainTex";
  float uOffset = 0, vOffset = 0, uSpeed = 0, vSpeed = 0;
  FIELDS(mtl, textureName, uOffset, vOffset, uSpeed, vSpeed)
  void onFrame() override;
};

// Tells the shader how far to turn the picture.
class Texture_Rotation : public Component {
 public:
  float rotateSpeed = 10;  // degrees in a second
  Vector2 pivot{0.5f, 0.5f};
  FIELDS(rotateSpeed, pivot)
  void onFrame() override;
};

}  // namespace Kelvo
