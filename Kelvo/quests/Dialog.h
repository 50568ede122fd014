#pragma once
#include <memory>

#include "Kelvo/ui/text/TextScroller.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/presentation/DialogTable.h"

namespace Kelvo {

// The portrait of a speaker.
class DialogCharacter : public Component {
 public:
  Live<Image> img;
  FIELDS(img)
  void changeImage(const TexturePath& path);  // absent hides the portrait

 private:
  TexturePath shown_;
};

// Shows a conversation step by step: in a box, as a balloon, or as subtitles of a cut-scene. The player taps to
// continue.
class Dialog : public WidgetBase {
 public:
  using Step = DialogData::Step;

  Live<DialogCharacter> talkerL, talkerR;
  Live<Node> highlightTemplate;  // frame around the control that a step points at
  Live<Button> Btn_skip, Btn_skip_balloon;
  Live<Label> tmp_name, tmp_text, tmp_text_extra, tmp_name_balloon, tmp_text_balloon, tmp_name_timeline,
      tmp_text_timeline;
  Live<Node> wnd, wnd_balloon, wnd_timeline, bg, timelineBgTop, timelineBgBottom;
  float dlginterval = 0.05f;  // seconds per letter
  float defaultautoskip = 3;  // seconds until the next step if the player doesn't tap
  FIELDS(talkerL, talkerR, highlightTemplate, Btn_skip, Btn_skip_balloon, tmp_name, tmp_text, tmp_text_extra,
         tmp_name_balloon, tmp_text_balloon, tmp_name_timeline, tmp_text_timeline, wnd, wnd_balloon, wnd_timeline, bg,
         timelineBgTop, timelineBgBottom, dlginterval, defaultautoskip)
  void plain(Node& node);
  static Live<Dialog> ofMainScreen();  // also shows the subtitles of cut-scenes

  bool isPlaying() const { return isPlaying_; }       // a conversation is running whose caller waits for onDlgEnded
  bool isBusy() const { return !steps_.isAbsent(); }  // also true if no caller waits; another Play() is then ignored
  bool followsTimeline() const { return byTimeline_ && isBusy(); }
  // Ignored while another conversation is running. If a name is unknown, calls onDlgEnded at once.
  void Play(const List<Text>& names, Callback<> onDlgEnded, bool enableClick);
  void Stop(bool sendEndEvent, bool closeNow);
  void ClearAndStop();

  // Shows steps by the time of a cut-scene, which calls OnTimelineUpdated() in each frame.
  void PlayByTimeline(const Text& name, bool useTextScroll, bool showBg, Callback<> onDlgEnded);
  bool OnTimelineUpdated(float time);

  void setTextExtra(const Text& text);
  void onDlgClicked();
  void onSkip();         // skips the whole conversation
  void onSkipBalloon();  // skips the current step

  void onWake() override;
  void onEnable() override;
  void onDisable() override;
  void onLateFrame() override { placeHighlight(); }

 private:
  Routine playSteps();
  Routine showText(Ref<const Step> step, bool useTextScroll, float voice);
  void PlayStep(const Ref<const Step>& step, bool useTextScroll);
  void endStep();
  void stopVoice();
  void endVoice();
  void begin(List<Ref<const Step>> steps, Callback<> onDlgEnded);
  void notifyEnded();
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
  List<Ref<const Step>> steps_;  // absent while no conversation is running
  Ref<const Step> playingStep_;
  Callback<> onDlgEnded_;
  std::unique_ptr<TextScroller> scroller_;  // types out the current text letter by letter
  int typed_ = 0;
  Handle sequence_, text_;
  Live<Node> highlight_, framed_;
  Live<Button> waitingBtn_;
  Subscription press_;
  bool isPlaying_ = false, clickable_ = false, useTextScroll_ = false, skip_ = false, skipStep_ = false;
  bool byTimeline_ = false;
  bool hasVoice_ = false;  // the step has a voice, which lowers the volume of other sounds
};

// A small box at the edge of the screen that receives no touches.
class DialogRightTop : public Dialog {
 public:
  FIELDS(base<Dialog>(this))
  void plain(Node& node);
};

}  // namespace Kelvo
