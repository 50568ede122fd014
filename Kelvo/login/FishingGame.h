#pragma once
#include "engine/assets/Asset.h"
#include "engine/assets/Sprite.h"
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class SoundClip;
class SoundSource;
}  // namespace engine

namespace Kelvo {

class PatchWindow;
class PositionAnimation;

// A mini-game for the time while the patch is downloaded. A cursor moves along a gauge, and the position where it is
// stopped decides the catch. The next character that enters the game receives the gold.
class FishingGame : public Component {
 public:
  ENUM(Score, Miss, Good, Perfect);
  struct FishData {
    int score = 0;  // a value of Score
    int gold = 0;
    Asset<Sprite> icon;
    FIELDS(score, gold, icon)
  };
  static constexpr int maxGold = 5000;
  static inline int& accumgold = resetAtStart(0);

  List<Asset<SoundClip>> audioClips = empty;  // sounds of the bite, the fight and the catch
  Live<SoundSource> audioSource_bgm, audioSource_effect;
  Live<AnimationPlayer> animNPC;
  Live<Label> tmp_gold, tmp_fullPopupGold, tmp_rewardGold;
  Live<Node> objJudgmentPos, objGameActionTrigger, objRewardItem, objCool, objFail, objBalloonText, objDownloadComplete,
      gaugeBar;
  List<Live<Node>> objJudgments = empty;  // four marks on the gauge, from left to right
  Live<Button> btnDownloadComplete, btnExit, btnMoviePlay, btnFullPopup;
  List<FishData> fishDatas = empty;
  Live<Image> imgItem, bg;
  Live<PatchWindow> patchWindow;
  FIELDS(audioClips, audioSource_bgm, audioSource_effect, animNPC, tmp_gold, tmp_fullPopupGold, tmp_rewardGold,
         objJudgmentPos, objGameActionTrigger, objRewardItem, objCool, objFail, objBalloonText, objDownloadComplete,
         gaugeBar, objJudgments, btnDownloadComplete, btnExit, btnMoviePlay, btnFullPopup, fishDatas, imgItem, bg,
         patchWindow)

  void Show(bool active);
  void DownloadComplete();
  void OnClickGameAction();
  void onBegin() override { BgSetting(); }
  Score JudgmentScore() const;

 private:
  void Init();
  void ResetGame();
  Routine CoStartGame(float starttime);
  Routine CoEndWait();
  void OpenResult(Score score);
  void showGold();
  void BgSetting();
  void animate(const char* state, int sound, bool loop);
  void leave(bool toStory);

  bool isInit_ = false, isDownloadComplete_ = false;
  Handle turn_;
};

}  // namespace Kelvo
