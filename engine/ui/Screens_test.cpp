/*
 * Runs complete windows built from templates, with a finger pressing their buttons, to check that
 * components, layout, callbacks and memory work together. The fixture registers the component
 * classes, and open() loads a template and puts a copy of it on the canvas. The windows wire up
 * their buttons in onWake() and close by destroying their own node. A shared counter of living
 * windows then shows whether any of them outlived its closing, so a test has to close what it
 * opens.
 */
#include "engine/play/AnimationPlayer.h"
#include "engine/play/Tween.h"
#include "engine/scene/Template.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TestFinger.h"
#include "TovakCoreLib/base/ISynchronizer.h"

// Three typical screens of the game: opened by path, used by touch, and released from memory after they are closed.
namespace engine {
namespace {

int inMemory = 0;
struct Window : Component {
  Window() { ++inMemory; }
  ~Window() override { --inMemory; }
  void close() { destroy(node()); }
};

struct MessageWindow : Window {
  Live<Label> text;
  Live<Button> ok, cancel;
  FIELDS(text, ok, cancel)
  Callback<bool> reply;

  void onWake() override {
    ok->onClick.add(*this, [](MessageWindow& self) { self.answer(true); });
    cancel->onClick.add(*this, [](MessageWindow& self) { self.answer(false); });
  }
  void answer(bool yes) {
    // The answer is given before the window is closed, while the window is still intact. Without a
    // reply callback, the buttons just close it.
    if (reply) reply(yes);
    close();
  }
};

struct MailWindow : Window {
  struct Item : Component {
    Live<Label> title;
    Live<Button> open;
    FIELDS(title, open)
  };
  Live<ScrollView> list;
  Live<Item> item;
  Live<Label> count;
  Live<Button> close;
  FIELDS(list, item, count, close)
  std::vector<bool> read;

  static void plain(Node& node) {
    node.get<MailWindow>()->list = addPlainScroll(node, "list").node().getAbove<ScrollView>();
  }
  // The button named `close` hides the inherited method of that name, so the method has to be
  // named through Window.
  void onWake() override { close->onClick.add(*this, &Window::close); }
  // Makes the content as tall as all mails together and copies the item once per mail. With items
  // 80 high, the third one (i = 2) starts 160 below the upper edge. A second call would add more
  // copies, as nothing is removed here.
  void show(int mails) {
    read.resize(mails);
    auto size = Rect::of(item->node()).size();
    list->content->setSize(Axis::Vertical, size.y * float(mails));
    for (int i = 0; i < mails; ++i) {
      auto mail = copy(item->node(), &list->content->node()).get<Item>();
      Rect::of(mail->node()).put(Axis::Vertical, size.y * float(i), size.y);
      mail->title->setText("Mail " + std::to_string(i));
      mail->open->onClick.add(*this, [i](MailWindow& self) { self.open(i); });
    }
  }
  void open(int mail) {
    read[mail] = true;
    // Counts the marks anew instead of adding one, so opening the same mail twice doesn't raise
    // the number.
    count->setText(std::to_string(std::count(read.begin(), read.end(), true)));
  }
};

struct PetWindow : Window {
  Live<RawImage> picture;
  Live<Button> feed, close;
  FIELDS(picture, feed, close)
  Live<Node> model;
  Tween turning;
  int fed = 0;

  void onWake() override {
    close->onClick.add(*this, &Window::close);
    feed->onClick.add(*this, &PetWindow::onFeed);
    picture->texture = make<Texture>(256, 256);
    model = create("model", &node());
    // The camera is a child of the model, so it turns along with it, and the model is a child of
    // the window, so both go when the window does.
    create("camera", model.get()).add<Camera>().target = picture->texture;
    turn();
  }
  void turn() {  // repeats forever; the tween's callback refers to the window that owns the tween
    // The start angle is read anew for each turn of 90 degrees, so the next turn continues where
    // the last one ended.
    float from = model->rot().eulerAngles().y;
    auto set = [live = model](float angle) { live->setRot(Quaternion::Euler({0, angle, 0})); };
    turning =
        tween([=] { return from; }, set, from + 90, 1).boundTo(*model).onDone(Callback<>(*this, &PetWindow::turn));
  }
  void onFeed() { ++fed; }
};
RECORDS(MessageWindow, MailWindow::Item, MailWindow, PetWindow)

struct ScreensTest : FingerTest {
  ScreensTest() {
    addComponentClasses({{&componentClass<MessageWindow>(), "ui/message.template"},
                         {&componentClass<MailWindow>(), "ui/mail.template"},
                         &componentClass<MailWindow::Item>(),
                         {&componentClass<PetWindow>(), "ui/pet.template"}});
  }
  ~ScreensTest() override {
    // Lets one more frame run, so that a window closed by the test's last tap is gone before the
    // count. What remains must be the windows inside the templates.
    engine.step(fingerFrame);
    EXPECT_EQ(inMemory, templates);
  }
  template <class T>
  T& open(std::string_view path) {
    auto shape = loadTemplate(path);
    // Has to be read after loading and before copying, so that it includes the template's own
    // window but not the new one. Earlier windows must be gone by now, or they would be counted as
    // templates.
    templates = inMemory;  // templates stay in memory
    return *copy(*shape, &canvas.node()).get<T>();
  }
  int templates = 0;
};

TEST_F(ScreensTest, MessageWindowReportsTheAnswer) {
  List<bool> answers = empty;
  for (int i = 0; i < 100; ++i) {
    auto& window = open<MessageWindow>("ui/message");
    window.reply = [&](bool yes) { answers.add(yes); };
    // Odd rounds press ok and even ones cancel, which is why answer 1 is true and answer 2 is
    // false.
    tap((i % 2 ? window.ok : window.cancel)->node());
  }
  EXPECT_EQ(answers.size(), 100);
  EXPECT_TRUE(answers[1] && !answers[2]);
}

TEST_F(ScreensTest, ScrollsAndReadsAThousandMails) {
  auto& window = open<MailWindow>("ui/mail");
  window.show(1000);
  engine.step(fingerFrame);
  // A vertical value of 1 is the upper end of the list, where the second mail can be tapped.
  // Dragging upwards later makes the value smaller.
  window.list->setNormalized({0, 1});
  engine.step(fingerFrame);
  auto items = window.list->content->node().getBelow<MailWindow::Item>(false);
  ASSERT_EQ(items.size(), 1000u);
  tap(items[1]->open->node());
  EXPECT_EQ(window.count->text(), "1");
  EXPECT_TRUE(window.read[1]);
  drag(screenPlace(window.list->node()), screenPlace(window.list->node()) + Vector2(0, 100));
  EXPECT_LT(window.list->normalized().y, 1);
  tap(window.close->node());
}

TEST_F(ScreensTest, PetRotatesAndCanBeFed) {
  for (int i = 0; i < 3; ++i) {
    auto& window = open<PetWindow>("ui/pet");
    tap(window.feed->node());
    EXPECT_EQ(window.fed, 1);
    // These 20 steps last two seconds. A single turn ends at 90 degrees after one second, so a
    // larger angle proves that the callback has started another turn.
    for (int frame = 0; frame < 20; ++frame) engine.step(0.1f);
    EXPECT_GT(window.model->rot().eulerAngles().y, 90);
    tap(window.close->node());
  }
}

}  // namespace
}  // namespace engine
