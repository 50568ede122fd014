/*
 * Checks, by simulated presses and frames, message windows and the toasts, pop-ups, balloons and
 * text inputs beside them. The message window tests open one through the static functions, press a
 * button and compare the words that the callbacks have added to the fixture's story, which
 * takeStory() reads and empties. Tests that depend on time count frames, ten to a second. Live
 * handles show whether a window is gone, since they test false once it is destroyed.
 */
#include "Kelvo/ui/windows/MessageWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/TestFinger.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/ui/controls/InputBoxWidget.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/MessageBalloon.h"
#include "Kelvo/ui/windows/PopUpBase.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace Kelvo {
namespace {

using Result = MessageWindowResultType;
using Window = MessageWindow;
using Press = Live<Button> Window::*;

struct MessageWindowTest : KelvoTest {
  MessageWindowTest() {
    create("events").add<EventSystem>();
    // Toasts need it, since ToastBase::show() loads a template only if there is an AssetLoader
    // instance.
    module<AssetLoader>();
  }
  // The name tells callbacks apart where a window has two: with "second " the answer Other adds
  // "second Other ".
  MessageWindowCallback answers(std::string name = "") {
    return [this, name](Result result) { story += name + toText(result) + " "; };
  }
  // Cuts the first four characters off the node names, so Btn_Yes gives "Yes ". The order is that
  // of this list, whatever the layout, and Btn_Close is left out. A window must be open.
  static std::string buttons() {
    std::string seen;
    auto window = Window::GetMessageWindow();
    for (auto& button : {window->Btn_Ok, window->Btn_Yes, window->Btn_No, window->Btn_Other, window->Btn_Price})
      if (button->node().active()) seen += button->node().name.substr(4) + " ";
    return seen;
  }
  static Text text() { return Window::GetMessageWindow()->tmp_msg->text(); }
  std::string takeStory() { return std::exchange(story, {}); }
  std::string story;
};

// Each press gets a window of its own, because an answer destroys the window. The close button
// counts as No even in a window that has only Ok. The price button answers Yes, and the type of
// the price decides what is beside it: nothing for PriceInfo, No for StorePriceInfo.
TEST_F(MessageWindowTest, EachKindHasItsButtonsAndReportsTheAnswer) {
  struct Case {
    std::function<Live<Window>()> open;
    const char* buttons;
    // Pointers to members, since the buttons don't exist until open() has run.
    std::vector<std::pair<Press, const char*>> answers;
  };
  const Case cases[] = {
      {[&] { return Window::ShowOk("key", answers()); },
       "Ok ",
       {{&Window::Btn_Ok, "Ok "}, {&Window::Btn_Close, "No "}}},
      {[&] { return Window::ShowOkMsg("{{0}} as it stands", answers()); }, "Ok ", {{&Window::Btn_Ok, "Ok "}}},
      {[&] { return Window::ShowYesNo("key", answers()); },
       "Yes No ",
       {{&Window::Btn_Yes, "Yes "}, {&Window::Btn_No, "No "}, {&Window::Btn_Close, "No "}}},
      {[&] { return Window::ShowYesOtherNo("key", answers(), answers("second "), "Later"); },
       "Yes No Other ",
       {{&Window::Btn_Other, "second Other "}, {&Window::Btn_Yes, "Yes "}}},
      {[&] { return Window::ShowPriceYesNo(PriceInfo(RewardType::Gold, 5), "key", answers()); },
       "Price ",
       {{&Window::Btn_Price, "Yes "}}},
      {[&] { return Window::ShowPriceYesNo(StorePriceInfo(RewardType::Gold, 5), "key", answers()); },
       "No Price ",
       {{&Window::Btn_Price, "Yes "}, {&Window::Btn_No, "No "}}},
  };
  for (auto& [open, buttons, presses] : cases) {
    for (auto& [button, answer] : presses) {
      auto window = open();
      frame();
      // Needs this->, since the loop's binding hides the method of the same name.
      EXPECT_EQ(this->buttons(), buttons);
      EXPECT_TRUE(Window::isMessageWindowActive());
      tap(((*window).*button)->node());
      EXPECT_EQ(takeStory(), answer);
      EXPECT_FALSE(window);
      EXPECT_FALSE(Window::isMessageWindowActive());
    }
  }
}

TEST_F(MessageWindowTest, BackKeyAndCloseButtonsRunTheCallback) {
  Window::ShowOk("key", answers());
  Window::OnBackKey();
  EXPECT_EQ(takeStory(), "Ok ");
  Window::ShowYesNo("key", answers());
  Window::OnBackKey();
  EXPECT_EQ(takeStory(), "No ");
  auto window = Window::ShowYesNo("key", answers());
  // This button gets no reference to the window and is only a child of its node. The press still
  // has to reach OnCloseWindowBtn(), which answers No.
  auto& close = create("close", &window->node());
  close.add<Graphic>().rect().setSize({90, 90});
  close.add<Button>();
  close.add<CloseWindowBtn>();
  frame();
  tap(close);
  EXPECT_EQ(takeStory(), "No ");
  EXPECT_FALSE(Window::isMessageWindowActive());
}

// Being replaced isn't an answer: had it run the first callback, the story below would begin with
// "first ".
TEST_F(MessageWindowTest, NewMessageReplacesTheOldOne) {
  auto first = Window::ShowYesNo("first", answers("first "));
  auto second = Window::ShowYesNo("second", [&](Result) {
    EXPECT_FALSE(Window::GetMessageWindow());
    Window::ShowOkMsg("third", answers("third "));
  });
  EXPECT_FALSE(first);
  frame();
  tap(second->Btn_Yes->node());
  EXPECT_EQ(text(), "third");
  tap(Window::GetMessageWindow()->Btn_Ok->node());
  EXPECT_EQ(takeStory(), "third Ok ");

  Window::ShowOkMsg("fourth", answers());
  Window::CloseWnd();
  EXPECT_FALSE(Window::GetMessageWindow());
  EXPECT_EQ(takeStory(), "");
}

TEST_F(MessageWindowTest, LooksUpAndFormatsTexts) {
  // The expected texts go through the same lookup, so the test holds whatever the table contains
  // for these keys.
  auto look = [](const char* category, const char* key) { return LocalStringMgr::getString(category, key); };
  Window::ShowOk("errormsgs", "nobody knows {0}", {}, {5});
  EXPECT_EQ(text(), look("errormsgs", "UnknownError"));
  // Texts found by key are formatted even without arguments, which turns doubled braces into
  // single ones. ShowOkMsg() below doesn't format, so its braces stay doubled.
  Window::ShowNotice("{{a}}");
  EXPECT_EQ(text(), format(look("messagewindow", "{{a}}")));
  Window::ShowOkMsg("{{a}}");
  EXPECT_EQ(text(), "{{a}}");
  Window::ShowYesNo("buy {0}?", {}, {"sword"});
  EXPECT_EQ(text(), format(look("messagewindow", "buy {0}?"), "sword"));
}

TEST_F(MessageWindowTest, RunsAtOnceIfNoConfirmationIsNeeded) {
  auto act = [&] { story += "done "; };
  Window::ShowConfirmWindowIf(false, "key", act);
  EXPECT_EQ(takeStory(), "done ");
  EXPECT_FALSE(Window::GetMessageWindow());
  // The first pair fixes the type of the list, which lets the second be written in braces.
  for (auto [button, expected] : {std::pair(&Window::Btn_No, ""), {&Window::Btn_Yes, "done "}}) {
    Window::ShowConfirmWindowIf(true, "key", act);
    frame();
    tap(((*Window::GetMessageWindow()).*button)->node());
    EXPECT_EQ(takeStory(), expected);
  }
}

// The template fills a field by the name of a child, here tmp_msg by Words. Of the three buttons
// that ShowYesOtherNo() offers it has only Yes, so the window must open with the other fields
// empty. buttons() can't be used here, since the name Yes has fewer than four characters.
TEST_F(MessageWindowTest, DrawnTemplateNeedsNeitherACanvasNorAllButtons) {
  pack({{"assets/data/ui/MessageWindow.template", R"({
      "components": [{"class": "MessageWindow", "tmp_msg": "Words", "Btn_Yes": "Yes"}],
      "children": [{"name": "Words", "components": [{"class": "Label"}]},
                   {"name": "Yes", "components": [{"class": "Image"}, {"class": "Button"}]}]})"}});
  Window::ShowYesOtherNo("key", answers(), answers(), "Later");
  frame();
  tap(Window::GetMessageWindow()->Btn_Yes->node());
  EXPECT_EQ(takeStory(), "Yes ");
}

// With goes set, the owner is destroyed while the question is open. The window stays and takes the
// press, but the function wrapped by whileAlive() no longer runs, so even Yes adds nothing to the
// story.
TEST_F(MessageWindowTest, AskRunsOnlyOnYesAndWhileTheOwnerExists) {
  auto ask = [&](Press button, bool goes) {
    auto& owner = create("owner").add<Rect>();
    auto window = Window::ask("key", owner, [&](Rect&) { story += "done "; });
    frame();
    if (goes) destroyNow(owner.node());
    tap(((*window).*button)->node());
    return takeStory();
  };
  EXPECT_EQ(ask(&Window::Btn_Yes, false), "done ");
  EXPECT_EQ(ask(&Window::Btn_No, false), "");
  EXPECT_EQ(ask(&Window::Btn_Yes, true), "");
}

TEST_F(MessageWindowTest, NewToastReplacesTheOldOneAndRestartsTheFade) {
  withTexts();
  auto shown = [] {
    auto toast = findNode("Toast");
    return toast && toast->activeInScene() ? toast->get<Toast>()->tmp_msg->text() : Text();
  };
  Toast::ShowMsg(ToastKey());
  // show() returns on an empty text before it loads the template.
  Toast::ShowMsg("");
  EXPECT_EQ(shown(), nullptr);

  Toast::ShowMsg("first");
  // The fade drawn by ToastBase::plain() takes 2.5 seconds. The second text restarts it after 2,
  // so that text is still there 2 seconds later and gone after 3.
  for (int i = 0; i < 20; ++i) frame();
  Toast::ShowMsg("second, which is longer");
  auto toast = findNode("Toast")->get<Toast>();
  // Holds for a text that fits in one line; a longer one wraps and makes the strip narrower than
  // this.
  EXPECT_FLOAT_EQ(toast->root->size().x, toast->tmp_msg->preferredWidth() + 30);
  for (int i = 0; i < 20; ++i) frame();
  EXPECT_EQ(shown(), "second, which is longer");
  for (int i = 0; i < 10; ++i) frame();
  EXPECT_EQ(shown(), nullptr);
  // Its 81 characters of about half an em make 40 em, which take about 5.8 seconds at 7 em a
  // second. begin() adds what exceeds the fade as a pause, so the toast is there after 4 seconds
  // and gone after 7.
  Toast::ShowMsg("This player has sent you a request. Accept it in the chat under People, Requests.");
  for (int i = 0; i < 40; ++i) frame();
  EXPECT_NE(shown(), nullptr) << "a long text takes longer to read";
  for (int i = 0; i < 30; ++i) frame();
  EXPECT_EQ(shown(), nullptr);

  auto look = [](const char* category, const char* key) { return LocalStringMgr::getString(category, key); };
  // Without parameters a toast isn't formatted, so its braces stay doubled, unlike those of
  // ShowNotice().
  Toast::ShowMsg(Toast::KeyWithParam("{{a}}", {}));
  EXPECT_EQ(shown(), look("toasts", "{{a}}"));
  Toast::ShowMsg(Toast::KeyWithParam2("items", "won {0}", {3}));
  EXPECT_EQ(shown(), format(look("items", "won {0}"), 3));
  // SplashMessage has an instance of its own, so it doesn't replace the toast.
  SplashMessage::ShowMsg(Toast::KeyWithParam("won {0}", {3}));
  EXPECT_EQ(findNode("SplashMessage")->get<SplashMessage>()->tmp_msg->text(), format(look("toasts", "won {0}"), 3));
  addScene("next", [] {});
  loadScene("next");
  frame();
  Toast::ShowMsg("in the next scene");
  EXPECT_EQ(shown(), "in the next scene");
}

TEST_F(MessageWindowTest, ShowsRewards) {
  auto window = Window::ShowOkMsg("You won");
  // Setting the rewards again must replace them; adding would give "5 7 5 7 ".
  for (int times = 0; times < 2; ++times)
    window->SetRewards({make<PointElem>(RewardType::Gold, 5), make<PointElem>(RewardType::Topaz, 7)},
                       RewardWidget::RewardPointType::WithBg);
  std::string shown;
  for (auto* child : window->rewardGrid->node().children())
    shown += child->get<RewardWidget_Point>()->tmp_labelAmt->text() + " ";
  EXPECT_EQ(shown, "5 7 ");
}

TEST_F(MessageWindowTest, PopUpClosesNowOrAfterADelay) {
  auto& popUp = create("pop-up").add<PopUpBase>();
  popUp.OnClose.add(popUp, [&](PopUpBase&, PopUpBase&) { story += "closed "; });
  auto wait = [&](float seconds) {
    // Rounded, so that 1.1 seconds give 11 frames despite the inexact float.
    for (int i = 0; i < std::lround(seconds * 10); ++i) frame();
    return takeStory();
  };
  popUp.DoShow();
  // So short a frame shows the start of the tween, which runs from 1.2 to 1 in 0.3 seconds.
  frame(0.001f);
  EXPECT_NEAR(popUp.node().scale().x, 1.2f, 0.01f);
  popUp.Close(2);
  // The later delay replaces the earlier one and -1 changes nothing, so 5 seconds are left. The
  // first wait uses up 4 of them, the paused one none, and the last the remaining second, with one
  // frame to spare for rounding.
  popUp.Close(5);
  popUp.Close(-1);
  EXPECT_EQ(wait(4), "");
  EXPECT_FLOAT_EQ(popUp.node().scale().x, 1);
  popUp.isClosingDelayPlay = false;
  EXPECT_EQ(wait(4), "");
  popUp.isClosingDelayPlay = true;
  EXPECT_EQ(wait(1.1f), "closed ");
  EXPECT_FALSE(popUp.isActive());

  popUp.DoShow();
  popUp.Close(1);
  popUp.Close();
  EXPECT_EQ(takeStory(), "closed ");
  popUp.DoShow();
  EXPECT_EQ(wait(2), "");  // Close() has cancelled the delayed close
}

// The balloon with 0.5 seconds is there after 0.4 and gone after 0.7. A duration of 0 sets no
// limit, but hiding the balloon destroys it.
TEST_F(MessageWindowTest, BalloonClosesAfterItsDurationIfItHasOne) {
  auto balloon = [](float duration) {
    auto& node = create("balloon");
    auto& made = node.add<MessageBalloon>();
    made.tmp_label = create("label", &node).add<Label>();
    made.ShowWindow("hello", duration);
    return Live<MessageBalloon>(made);
  };
  auto shortOne = balloon(0.5f), longOne = balloon(0);
  for (int i = 0; i < 4; ++i) frame();
  EXPECT_TRUE(shortOne);
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_FALSE(shortOne);
  EXPECT_EQ(longOne->tmp_label->text(), "hello");
  longOne->node().setActive(false);
  EXPECT_FALSE(longOne);
}

TEST_F(MessageWindowTest, InputBoxRemovesTagsAndRequiresAName) {
  auto& node = create("box");
  node.setActive(false);
  auto& box = node.add<InputBoxWidget>();
  box.input = create("input", &node).add<TextInput>();
  box.Btn_Confirm = create("confirm", &node);
  box.Btn_Close = create("close", &node);
  box.Show({}, [&](Text name) { story += name.str() + " "; }, [&] { story += "cancelled "; });
  // Raises the event directly, since these nodes were given no size to tap. They were made without
  // a Button, so the box must have added one by now.
  auto press = [](Live<Node> button) { button->get<Button>()->onClick.raise(); };

  press(box.Btn_Confirm);
  EXPECT_TRUE(node.active());  // can't be confirmed without a name
  box.input->setText("<b>Rex</b>");
  press(box.Btn_Confirm);
  EXPECT_EQ(takeStory(), "Rex ");
  EXPECT_FALSE(node.active());
  box.Show({}, {}, [&] { story += "cancelled "; });
  EXPECT_EQ(box.message(), "");
  press(box.Btn_Close);
  EXPECT_EQ(takeStory(), "cancelled ");
}

// Three lines are allowed. One line break too many brings back the previous text, since cutting
// would lose the d. A text with more stays until onEnd, which keeps its first three lines.
TEST_F(MessageWindowTest, LimitsTheLinesOfATextInput) {
  auto& node = create("text");
  auto& input = node.add<TextInput>();
  input.manyLines = true;
  node.add<InputFieldLineControl>();
  input.setText("a\nb\ncd");
  input.setText("a\nb\nc\nd");  // a line break typed in the middle
  EXPECT_EQ(input.text(), "a\nb\ncd");
  input.setText("a\nb\nc\nd\ne");  // pasted text is cut when editing ends
  EXPECT_EQ(input.text(), "a\nb\nc\nd\ne");
  input.onEnd.raise(input.text());
  EXPECT_EQ(input.text(), "a\nb\nc");
}

}  // namespace
}  // namespace Kelvo
