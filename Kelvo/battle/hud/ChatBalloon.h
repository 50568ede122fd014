#pragma once
#include "Kelvo/battle/hud/UIFollowTarget.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// Speech balloon or emoticon above a unit.
class ChatBalloon : public UIFollowTargetHandlerBase, public LocalStringMgr::IInvalidate {
 public:
  Live<Label> tmp_text;
  Live<Image> bg, img;
  float showTime = 10;       // seconds
  Vector2 span{40, 15};      // margin around the text
  int preferredHeight = 63;  // height of a line of text
  int maxWidth = 200;
  FIELDS(tmp_text, bg, img, showTime, span, preferredHeight, maxWidth)
  void plain(Node& node);

  void init();
  void destroy();
  void Show(const Text& msg);
  void showEmoticon(List<TexturePath> frames, float timePerFrame, int w, int h);
  Vector2 sizeFor(float textWidth) const;  // size of the background for a text of this width

  void onFrame() override;
  bool update(BattleCamera& gameCamera, const Camera* uiCamera) override;
  bool isActive() const override { return isAlive() && node().active(); }
  void Invalidate() override { setShouldShow(false); }  // hides the text, which is in the old language

 private:
  void appear();
  void setImg(int frame);

  double visibleStartTime = 0;
  float remainTime = 0;
  List<TexturePath> list = empty;  // frames of an emoticon
  float timePerFrame_ = 0, frameElapsed = 0;
  int curFrame = 0;
  Vector2 imgSize_;
};

}  // namespace Kelvo
