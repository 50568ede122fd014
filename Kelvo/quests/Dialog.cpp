/*
 * Builds the dialog nodes in code and runs conversations from DialogTable in them. Play() gathers
 * the steps and starts the routine playSteps(), which hands each step to PlayStep() and waits
 * until playingStep_ becomes null through a tap, a timeout or the highlighted button. Cut-scenes
 * use no such routine: PlayByTimeline() stores the steps and OnTimelineUpdated() picks one by
 * time. Both share steps_, whose absence means that nothing runs and the node may be hidden. Both
 * end in Stop(), which clears steps_ before it hides the windows and notifies the caller.
 */
#include "Kelvo/quests/Dialog.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/motion/AlphaTween.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/TextScroller.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(DialogCharacter, Dialog, DialogRightTop)

using SceneHelper::setActive;

// --- plain template

namespace {

struct Box {
  Node& panel;
  Label &name, &text;
};

// The name line and the text fill the box except for half a margin at the top and bottom: a height
// of 168 is 9 + 30 + 120 + 9. Kind lets the subtitles use ShadedLabel.
template <class Kind = Label>
Box addBox(Node& parent, const char* name, const Vector2& share, const Vector2& pos, const Vector2& size) {
  using namespace PlainParts;
  auto& panel = addPicture(parent, name, {}, size, look.panel, look.round);
  pin(panel.node(), share, pos);
  constexpr float margin = 18, nameHeight = 30;
  auto& speaker = addText<Kind>(panel.node(), "name", {}, {size.x - 2 * margin, nameHeight}, look.normal);
  speaker.side = TextSide::Left;
  speaker.colour = look.title;
  pin(speaker.node(), {0.5f, 1}, {0, -margin / 2});
  auto& text =
      addText<Kind>(panel.node(), "text", {}, {size.x - 2 * margin, size.y - nameHeight - margin}, look.normal);
  text.side = TextSide::Left;
  text.setWraps(true);
  pin(text.node(), {0.5f, 0}, {0, margin / 2});
  return {panel.node(), speaker, text};
}

// A share below 0.5 shifts the portrait 20 to the right and any other share 20 to the left, so
// both move inwards from their edge.
DialogCharacter& addFace(Node& parent, const char* name, float share) {
  using namespace PlainParts;
  auto& picture = addPicture(parent, name, {}, {150, 150}, {0, 0, 0, 0});
  pin(picture.node(), {share, 1}, {share < 0.5f ? 20.f : -20.f, 140});
  auto& face = picture.node().add<DialogCharacter>();
  face.img = picture;
  return face;
}

}  // namespace

void Dialog::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  auto& cover = addPicture(node, "bg", {}, {}, {0, 0, 0, 0.3f});
  cover.rect().fill();
  // The cover has to receive touches, since a tap anywhere on it continues the conversation
  // through the handler added in onWake().
  cover.hitTarget = true;
  cover.node().add<Button>();
  bg = cover.node();

  // High enough to cover the button that stops the quest.
  auto box = addBox(node, "wnd", {0.5f, 0}, {0, 24}, {640, 168});
  wnd = box.panel;
  tmp_name = box.name;
  tmp_text = box.text;
  talkerL = addFace(box.panel, "talkerL", 0);
  talkerR = addFace(box.panel, "talkerR", 1);
  auto balloon = addBox(node, "wnd_balloon", {0.5f, 0.8f}, {}, {460, 110});
  wnd_balloon = balloon.panel;
  tmp_name_balloon = balloon.name;
  tmp_text_balloon = balloon.text;
  Btn_skip_balloon = addTextButton(balloon.panel, "Btn_skip_balloon", {200, 34}, {44, 36}, "»");

  auto bar = [&](const char* name, float share) -> Node& {
    return pin(addPicture(node, name, {}, {4000, 104}, {0, 0, 0, 1}), {0.5f, share}, {}).node();
  };
  timelineBgTop = bar("timelineBgTop", 1);
  timelineBgBottom = bar("timelineBgBottom", 0);
  // The shade keeps subtitles readable in cut-scenes without bars.
  auto& shade = addPicture(node, "wnd_timeline", {}, {4000, 104}, {0, 0, 0, 0.45f});
  wnd_timeline = pin(shade, {0.5f, 0}, {}).node();
  auto subtitle = addBox<ShadedLabel>(shade.node(), "lines", {0.5f, 0}, {0, 4}, {700, 96});
  subtitle.panel.get<Image>()->bare = {0, 0, 0, 0};
  tmp_name_timeline = subtitle.name;
  tmp_text_timeline = subtitle.text;

  auto& skip = addTextButton(node, "Btn_skip", {}, {110, 44}, "Skip");
  pin(skip.node(), {1, 1}, {-16, -16});
  Btn_skip = skip;
  auto& frame = addPicture(node, "highlight", {}, {60, 60}, {1, 0.85f, 0.3f, 0.75f}, look.round);
  // The template stays inactive; createHighlight() copies it and activates only the copy.
  frame.node().setActive(false);
  highlightTemplate = frame.node();
  skipPlainFields(node, {"tmp_text_extra"});
}

void DialogRightTop::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  node.add<AvoidOverlap>().waits = false;
  auto box = addBox(node, "wnd", {1, 0.72f}, {-12, 0}, {300, 110});
  // Must come after addBox(), because only graphics that already exist are changed. Touches then
  // reach the controls behind the box.
  for (auto& part : node.getBelow<Graphic>(true)) part->hitTarget = false;
  wnd = box.panel;
  tmp_name = box.name;
  tmp_text = box.text;
  // These fields stay empty in the small box, so code in Dialog that uses them must cope with
  // null, as onWake() does for bg and PlayStep() for talkerL.
  skipPlainFields(node, {"talkerL", "talkerR", "highlightTemplate", "Btn_skip", "Btn_skip_balloon", "tmp_text_extra",
                         "tmp_name_balloon", "tmp_text_balloon", "tmp_name_timeline", "tmp_text_timeline",
                         "wnd_balloon", "wnd_timeline", "bg", "timelineBgTop", "timelineBgBottom"});
}

void DialogCharacter::changeImage(const TexturePath& path) {
  if (path.isAbsent()) return setActive(node(), false);
  // A speaker who goes on talking over several steps keeps the same path, and returning here keeps
  // the fade from starting again each time.
  if (path == shown_) return;
  shown_ = path;
  if (auto fade = node().get<AlphaTween>()) fade->Play();
  node().setActive(GUIHelper::setSprite(img, path));
}

// Shows or hides a part at once, without its fade.
static void show(const Live<Node>& part, bool shown) {
  if (!part) return;
  part->setActive(shown);
  if (auto fade = part->get<AlphaTween>()) fade->setPauseAt(0);
}

// --- conversation

Live<Dialog> Dialog::ofMainScreen() { return MainUI::instance ? MainUI::instance->dialog : nullptr; }

void Dialog::onWake() {
  if (bg)
    if (auto button = bg->get<Button>()) GUIHelper::AddButtonHandler(*button, *this, &Dialog::onDlgClicked);
  if (Btn_skip) GUIHelper::AddButtonHandler(Btn_skip, *this, &Dialog::onSkip);
  if (Btn_skip_balloon) GUIHelper::AddButtonHandler(Btn_skip_balloon, *this, &Dialog::onSkipBalloon);
  LocalData::onNationChanged.add(*this, [](Dialog& self, LanguageType) { self.repeatInNewLanguage(); });
}

// A node that is activated without a conversation hides itself again. begin() therefore has to
// store the steps before it activates the node.
void Dialog::onEnable() {
  if (steps_.isAbsent()) Stop(true, false);
}

// Routines end when the node becomes inactive, so the caller must be notified here.
void Dialog::onDisable() {
  clearPointers();
  if (!steps_.isAbsent()) Stop(true, true);
}

// Restarts the conversation from its first step. The callback is taken out before Stop(), which
// would otherwise drop it, and goes to the new run, so the caller is notified only once.
// Cut-scenes leave names_ empty and aren't restarted.
void Dialog::repeatInNewLanguage() {
  if (!isPlaying_ || names_.isEmpty()) return;
  auto names = names_;
  auto ended = std::exchange(onDlgEnded_, {});
  bool click = clickable_;
  Stop(false, true);
  Play(names, std::move(ended), click);
}

// Collects the steps of all names before changing any state, so an unknown name shows nothing at
// all, even if the names before it exist. Two names with 2 and 3 steps make one conversation of 5
// steps with a single onDlgEnded.
void Dialog::Play(const List<Text>& names, Callback<> onDlgEnded, bool enableClick) {
  if (!steps_.isAbsent()) return;
  List<Ref<const Step>> steps = empty;
  auto table = LocalData::GetTable<DialogTable>();
  for (auto& name : names) {
    auto row = table ? table->Get(trim(name.view())) : nullptr;
    if (!row) {
      if (onDlgEnded) onDlgEnded();
      return;
    }
    for (auto& step : row->steps) steps.add(step);
  }
  if (steps.isEmpty()) {
    if (onDlgEnded) onDlgEnded();
    return;
  }
  names_ = names;
  clickable_ = enableClick;
  byTimeline_ = false;
  hideWindows(true);
  show(bg, true);
  setActive(Btn_skip, enableClick);
  begin(std::move(steps), std::move(onDlgEnded));
  sequence_ = start(playSteps());
  if (!sequence_) Stop(true, true);  // routines can't start below an inactive parent
}

void Dialog::begin(List<Ref<const Step>> steps, Callback<> onDlgEnded) {
  steps_ = std::move(steps);
  onDlgEnded_ = std::move(onDlgEnded);
  isPlaying_ = true;
  node().setActive(true);
}

Routine Dialog::playSteps() {
  skip_ = false;
  // The loop needs its own list, because Stop() clears steps_.
  auto steps = steps_;
  for (auto& step : steps) {
    if (skip_) break;
    skipStep_ = false;
    if (step->dialogType == DialogType::RightTop) {  // notifies the caller before showing the remaining steps
      isPlaying_ = false;
      notifyEnded();
      // The callback may have called Stop(), in which case nothing is left to show.
      if (steps_.isAbsent()) co_return;
    }
    while (!step->waitfor.isEmpty() && !findNode(step->waitfor.view()) && !skip_ && !skipStep_) co_await nextFrame();
    PlayStep(step, true);
    while (playingStep_ && !skip_ && !skipStep_) co_await nextFrame();
    endStep();
    // The next step may wait many frames for its waitfor node, and the old line must not stay on
    // the screen meanwhile.
    setName("");
    setText("");
  }
  if (auto sounds = SoundPlayer::Instance) sounds->EndQuestStep();
  Stop(true, false);
}

void Dialog::endStep() {
  playingStep_ = nullptr;
  if (text_) stop(text_);
  text_ = nullptr;
  scroller_ = nullptr;
  endVoice();
  clearPointers();
}

void Dialog::endVoice() {
  if (std::exchange(hasVoice_, false) && SoundPlayer::Instance) SoundPlayer::Instance->EndQuestStep();
}

// Picks the line for the current language and fills in the team name. The search resumes behind
// each replacement, so a team name that itself contains $name can't cause an endless loop. In "Hi
// $name!" the match is at 3; a three-letter team name gives 15 + 3 + 8 = 26 characters, and the
// search continues at 29.
Text Dialog::lineOf(const Step& step) const {
  auto line = step.msg.GetMsg(supportedLanguage(LocalData::CurNation())).str();
  auto replace = [&](std::string_view from, const std::string& to) {
    for (size_t at = 0; (at = line.find(from, at)) != line.npos; at += to.size()) line.replace(at, from.size(), to);
  };
  auto name = Session::teamName();
  replace("$name", "<color=#77aaee>" + name.str() + "</color>");
  replace("\\n", "\n");
  return line;
}

// Starts a step but doesn't wait for it. Without a texture for one side, the portrait there stays
// as it was.
void Dialog::PlayStep(const Ref<const Step>& step, bool useTextScroll) {
  playingStep_ = step;
  using enum DialogType;
  auto type = step->dialogType;
  if (talkerL && !step->talkerL.isAbsent()) talkerL->changeImage(step->talkerL);
  if (talkerR && !step->talkerR.isAbsent()) talkerR->changeImage(step->talkerR);
  setName(step->talkerName.isEmpty() ? Text("") : MonsterDescTool::BuildName(step->talkerName));
  show(wnd, type == Left || type == RightTop || type == RightTop_);
  show(wnd_balloon, type == Balloon);
  show(wnd_timeline, type == Timeline);
  float voice = SoundPlayer::Instance ? SoundPlayer::Instance->PlayQuestVoice(step->voicefiles, type) : 0;
  endVoice();  // ends the previous voice now that the new one has lowered the other sounds
  hasVoice_ = voice > 0;
  // In a cut-scene the next step can begin while the previous line is still being typed, and two
  // routines would write to the same labels.
  if (text_) stop(text_);
  text_ = start(showText(step, useTextScroll, voice));
  if (!step->indicate.isEmpty()) setIndicate(step->indicate, step->reversehighlight);
}

Routine Dialog::showText(Ref<const Step> step, bool useTextScroll, float voice) {
  bool atEdge = step->dialogType == DialogType::RightTop || step->dialogType == DialogType::RightTop_;
  // Zero means that the step waits for the player to press a button. Steps at the edge end by
  // themselves even if they name one.
  float stays = !step->btn.isEmpty() && !atEdge ? 0 : defaultautoskip;
  auto line = lineOf(*step);
  double begun = frameTime.game;
  typed_ = 0;
  scroller_ = nullptr;
  if (!atEdge && useTextScroll) {
    scroller_ = std::make_unique<TextScroller>(line);
    while (typed_ < scroller_->totalLength()) {
      setText(scroller_->build(typed_));
      double since = frameTime.game;
      co_await seconds(dlginterval);
      // At low frame rates, several letters appear at once.
      typed_ += dlginterval > 0 ? std::max(toInt((frameTime.game - since) / dlginterval), 1) : 1;
    }
    setText(scroller_->build(scroller_->totalLength()));
    if (stays <= 0) co_return;  // waits for a tap
  } else {
    setText(line);
  }
  if (byTimeline_) co_return;  // waits for the next step of the timeline
  co_await seconds(stays);
  // The step lasts at least as long as its voice: if typing took 2 s and the pause 3 s, a voice of
  // 8 s adds another 3 s.
  if (float left = voice - float(frameTime.game - begun); left > 0) co_await seconds(left);
  if (!atEdge && useTextScroll)  // without clicks the text stays, such as a merchant's greeting
    onDlgClicked();
  else
    playingStep_ = nullptr;
}

// The first tap completes a line that is still being typed. The next one ends the step or, if the
// step names a button, highlights it; from then on only that button continues. showText() also
// calls this when its time is up.
void Dialog::onDlgClicked() {
  if (!clickable_ || !playingStep_) return;
  if (scroller_ && typed_ < scroller_->totalLength()) {
    typed_ = scroller_->totalLength();
    setText(scroller_->build(typed_));
    return;
  }
  if (!playingStep_->btn.isEmpty() && !waitingBtn_) {
    setWaitingClick(playingStep_->btn, playingStep_->reversehighlight);
    if (waitingBtn_) return;  // if the button doesn't exist, the tap ends the step
  }
  if (waitingBtn_) return;
  // Must run before playingStep_ is cleared, since stopVoice() reads the dialog type from it and
  // would otherwise stop all voices.
  stopVoice();
  playingStep_ = nullptr;
  if (text_) stop(text_);
}

void Dialog::stopVoice() {
  hasVoice_ = false;
  auto sounds = SoundPlayer::Instance;
  if (!sounds) return;
  if (playingStep_)
    sounds->StopCurVoice(playingStep_->dialogType);
  else
    sounds->StopVoiceAll();
}

// Only sets a flag, which playSteps() checks in its waiting loops and before each step. The
// conversation then ends through Stop(), so the caller is still notified.
void Dialog::onSkip() {
  stopVoice();
  skip_ = true;
}
void Dialog::onSkipBalloon() {
  stopVoice();
  skipStep_ = true;
}

// The callback is removed before it is called, so it runs at most once and may store a new one by
// calling Play().
void Dialog::notifyEnded() {
  if (auto ended = std::exchange(onDlgEnded_, {})) ended();
}

// steps_ is cleared first: endStep() would otherwise show bg again, and hideWindows() would leave
// the node active. The caller is notified last, when Play() is accepted again.
void Dialog::Stop(bool sendEndEvent, bool closeNow) {
  steps_ = nullptr;
  isPlaying_ = false;
  if (sequence_) stop(std::exchange(sequence_, nullptr));
  endStep();
  hideWindows(closeNow);
  if (sendEndEvent)
    notifyEnded();
  else
    onDlgEnded_ = {};
}

void Dialog::ClearAndStop() {
  if (auto sounds = SoundPlayer::Instance) sounds->StopVoiceAll();
  Stop(true, false);
  stopAll();
  setName("");
  setText("");
  node().setActive(false);
}

// Parts with an AlphaTween fade out, unless atOnce is set.
void Dialog::hideWindows(bool atOnce) {
  bool fades = false;
  for (auto& part : {wnd, wnd_balloon, wnd_timeline, bg}) {
    auto fade = part && part->active() && !atOnce ? part->get<AlphaTween>() : nullptr;
    if (fade)
      fade->Play({*this, &Dialog::onFaded});
    else
      show(part, false);
    fades = fades || fade;
  }
  setActive(timelineBgTop, false);
  setActive(timelineBgBottom, false);
  setActive(Btn_skip, false);
  // If a part is fading, onFaded() deactivates the node later. With atOnce the node stays active,
  // which Play() relies on when it clears the windows before a new conversation.
  if (!atOnce && !fades && node().active() && steps_.isAbsent()) node().setActive(false);
}

void Dialog::onFaded() {
  // A new conversation may have begun during the fade, and its node must stay active.
  if (!isDestroyed() && steps_.isAbsent()) node().setActive(false);
}

// Writes to the labels of all three windows, so it doesn't matter which of them the step shows.
void Dialog::setName(const Text& text) {
  for (auto& label : {tmp_name, tmp_name_balloon, tmp_name_timeline})
    if (label) label->setText(text);
}
void Dialog::setText(const Text& text) {
  for (auto& label : {tmp_text, tmp_text_balloon, tmp_text_timeline})
    if (label) label->setText(text);
}
void Dialog::setTextExtra(const Text& text) {
  if (tmp_text_extra) tmp_text_extra->setText(text);
}

// --- highlighting a control

void Dialog::createHighlight(Node& target, bool reverse) {
  if (highlight_) destroy(*highlight_);
  if (!highlightTemplate || !target.parent() || !target.get<Rect>()) return;
  auto& made = copy(*highlightTemplate, target.parent().get());
  setLayer(made, target.layer);
  if (reverse) made.setRot(Quaternion::Euler(0, 0, 180));
  made.setActive(true);
  highlight_ = made;
  framed_ = target;
  placeHighlight();
}

// Called in each frame, since the screen may be rotated.
void Dialog::placeHighlight() {
  // Does nothing once the framed control has been destroyed with its window.
  if (!highlight_ || !framed_) return;
  auto& target = Rect::of(*framed_);
  Rect::of(*highlight_).setSize(target.size());
  highlight_->setWorldPos(framed_->toWorld(target.box().centre()));
}

// Only points at a control. Unlike setWaitingClick(), it doesn't make the step wait for a press.
void Dialog::setIndicate(const Text& path, bool reverse) {
  if (auto target = findNode(path.view())) return createHighlight(*target, reverse);
  Logger::error("setIndicate no object: " + path.str());
}

void Dialog::setWaitingClick(const Text& path, bool reverse) {
  auto target = findNode(path.view());
  auto button = target ? target->get<Button>() : nullptr;
  if (!button)
    return Logger::error((target ? "setWaitingClick not button: " : "setWaitingClick no object: ") + path.str());
  // Set only when the button was found; onDlgClicked() uses this to tell whether to wait or to end
  // the step.
  waitingBtn_ = button;
  press_ = button->onClick.listen([self = Live<Dialog>(*this)] {
    if (self) self->onBtnClicked();
  });
  setActive(bg, false);  // the background would block the button
  createHighlight(*target, reverse);
}

// Also gives the taps back to bg, which setWaitingClick() had hidden, but only while a
// conversation runs that isn't a cut-scene.
void Dialog::clearPointers() {
  press_ = {};
  waitingBtn_ = nullptr;  // may have been destroyed with its window
  if (isBusy() && !byTimeline_) setActive(bg, true);
  if (highlight_) destroy(*highlight_);
  highlight_ = nullptr;
}

// playSteps() notices the null step in the next frame and moves on; endStep() then removes the
// highlight and the listener.
void Dialog::onBtnClicked() { playingStep_ = nullptr; }

// --- subtitles of a cut-scene

void Dialog::PlayByTimeline(const Text& name, bool useTextScroll, bool showBg, Callback<> onDlgEnded) {
  if (!steps_.isAbsent()) return;
  auto table = LocalData::GetTable<DialogTable>();
  auto row = table ? table->Get(name) : nullptr;
  if (!row) {
    if (onDlgEnded) onDlgEnded();
    return;
  }
  clickable_ = false;
  byTimeline_ = true;
  useTextScroll_ = useTextScroll;
  names_ = empty;
  List<Ref<const Step>> steps = empty;
  for (auto& step : row->steps) {
    // Changes a copy, because the steps in the table are shared with Play(), which needs their own
    // dialog type.
    auto own = make<Step>(*step);
    own->dialogType = DialogType::Timeline;
    steps.add(own);
  }
  hideWindows(true);
  setActive(timelineBgTop, showBg);
  setActive(timelineBgBottom, showBg);
  begin(std::move(steps), std::move(onDlgEnded));
  setName("");
  setText("");
  // Shows a step that begins at time 0 without waiting for the first update.
  OnTimelineUpdated(0);
}

// Returns the last step in the list that has already begun, or null before the first. With steps
// at 1, 2.5 and 6, time 4 gives the one at 2.5 and time 0.5 gives null. The steps are expected in
// order of time.
Ref<const Dialog::Step> Dialog::findStepByTime(float time) const {
  if (steps_.isEmpty() || time < steps_[0]->time) return nullptr;
  Ref<const Step> found;
  for (auto& step : steps_)
    if (step->time <= time) found = step;
  return found;
}

bool Dialog::OnTimelineUpdated(float time) {
  auto step = followsTimeline() ? findStepByTime(time) : nullptr;
  // Called in each frame, so the comparison keeps a running step from starting over. In a gap
  // before the first step nothing changes.
  if (step && step != playingStep_) PlayStep(step, useTextScroll_);
  return true;
}

}  // namespace Kelvo
