#pragma once
#include <memory>

#include "Kelvo/ui/text/TextScroller.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/presentation/DialogTable.h"

namespace Kelvo {

// The face of who speaks.
class DialogCharacter : public Component {
 public:
  Live<Image> img;
  FIELDS(img)
  void changeImage(const TexturePath& path);  // none hides it

 private:
  TexturePath shown_;
};

// Shows a conversation step by step: in a box, as a balloon, or below a cut-scene. The player taps it through.
class Dialog : public WidgetBase {
 public:
  using Step = DialogData::Step;

  Live<DialogCharacter> talkerL, talkerR;
  Live<Node> highlightTemplate;  // lies over what a step points at
  Live<Button> Btn_skip, Btn_skip_balloon;
  Live<Label> tmp_name, tmp_text, tmp_text_extra, tmp_name_balloon, tmp_text_balloon, tmp_name_timeline,
      tmp_text_timeline;
  Live<Node> wnd, wnd_balloon, wnd_timeline, bg, timelineBgTop, timelineBgBottom;
  float dlginterval = 0.05f;  // seconds between two letters
  float defaultautoskip = 3;  // seconds that a step stays when nobody taps
  FIELDS(talkerL, talkerR, highlightTemplate, Btn_skip, Btn_skip_balloon, tmp_name, tmp_text, tmp_text_extra,
         tmp_name_balloon, tmp_text_balloon, tmp_name_timeline, tmp_text_timeline, wnd, wnd_balloon, wnd_timeline, bg,
         timelineBgTop, timelineBgBottom, dlginterval, defaultautoskip)
  static void plain(Node& node);
  static Live<Dialog> ofMainScreen();  // also has the subtitles of cut-scenes

  bool isPlaying() const { return isPlaying_; }     // and whoever asked for it waits
  bool isBusy() const { return !steps_.isNone(); }  // also while nobody waits; it takes no other conversation
  bool followsTimeline() const { return byTimeline_ && isBusy(); }
  // Ignored while another one runs. When a name is unknown, it has ended at once.
  void Play(const List<Text>& names, Callback<> onDlgEnded, bool enableClick);
  void Stop(bool sendEndEvent, bool closeNow);
  void ClearAndStop();

  // By the clock of a cut-scene, which tells its time in each frame.
  void PlayByTimeline(const Text& name, bool useTextScroll, bool showBg, Callback<> onDlgEnded);
  bool OnTimelineUpdated(float time);

  void setTextExtra(const Text& text);
  void onDlgClicked();
  void onSkip();         // all of it
  void onSkipBalloon();  // this step

  void onWake() override;
  void onEnable() override;
  void onDisable() override;
  void onLateFrame() override { placeHighlight(); }

 private:
  Routine playSteps();
  Routine showText(Ref<const Step> step, bool useTextScroll, float voice);
  void PlayStep(const Ref<const Step>& step, bool useTextScroll);
  void endStep();
  void silence();
  void endVoice();
  void begin(List<Ref<const Step>> steps, Callback<> onDlgEnded);
  void tellEnd();
  void hideWindows(bool atOnce);
  void onFaded();
  void setName(const Text& text);
  void setText(const Text& text);
  void setIndicate(const Text& path, bool reverse);
  void setWaitingClick(const Text& path, bool reverse);
  void createHighlight(Node& target, bool reverse);
  void clearPointers();
  void placeHighlight();
  void onBtnClicked();
  Ref<const Step> findStepByTime(float time) const;
  Text lineOf(const Step& step) const;
  void repeatInNewLanguage();

  List<Text> names_ = empty;
  List<Ref<const Step>> steps_;  // absent while nothing plays
  Ref<const Step> playingStep_;
  Callback<> onDlgEnded_;
  std::unique_ptr<TextScroller> scroller_;  // of the text that is being typed
  int typed_ = 0;
  Handle sequence_, text_;
  Live<Node> highlight_, framed_;
  Live<Button> waitingBtn_;
  Subscription press_;
  bool isPlaying_ = false, clickable_ = false, useTextScroll_ = false, skip_ = false, skipStep_ = false;
  bool byTimeline_ = false;
  bool speaks_ = false;  // the step has a voice, for which everything else is quieter
};

// The small one at the edge. It takes no finger.
class DialogRightTop : public Dialog {
 public:
  FIELDS(base<Dialog>(this))
  static void plain(Node& node);
};

}  // namespace Kelvo
