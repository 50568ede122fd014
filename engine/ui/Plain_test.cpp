/*
 * Checks the templates that are made from the fields of component classes when no template is
 * stored for them. A test registers classes under a path with addComponentClasses(), loads that
 * path, copies the result below the canvas and calls frame() so that layouts run before it reads
 * corners or taps. Taps go through real hit testing, so a control that is covered or misplaced
 * makes the tap fail. Windows for a certain screen size are opened through openOn(), whose extra
 * parent node must be destroyed along with the window.
 */
#include "engine/ui/Plain.h"

#include <gtest/gtest-spi.h>
#include "engine/scene/Template.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TestFinger.h"
#include "engine/ui/TextInput.h"
#include "engine/view/Overlap.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {
namespace {

struct Offer : Component {
  Live<PlainLabel> price;
  Live<Button> buy;
  int slot = 0;
  FIELDS(price, buy, slot)
};
// Not a component, so it has no node of its own. In a list it still gets one sample entry, with a
// toggle made for `box` while `key` keeps its initial value.
struct Choice {
  Text key = "k";
  Live<Toggle> box;
  FIELDS(key, box)
};
struct Base : Component {
  Live<Button> close;
  FIELDS(close)
};
struct Shop : Base {
  Live<TextInput> search;
  Live<ScrollView> list;
  Live<Label> title;
  Live<Slider> amount;
  // Including the fields of the base lets `close` be filled like the fields declared here.
  FIELDS(base<Base>(this), search, list, title, amount)

  // Gives the list some content to scroll.
  static void plain(Node& node) {
    // The Shop must already be on the node when this runs, since the result of get() is used
    // unchecked.
    auto& shop = *node.get<Shop>();
    auto& content = addPlainScroll(node, "list");
    content.setSize(Axis::Vertical, 900);
    // The field needs the view that scrolls, which is above the content node that addPlainScroll()
    // returns.
    shop.list = content.node().getAbove<ScrollView>();
  }
};
// Has one field for each case that the creation of controls must tell apart: nodes, components,
// records, plain values, interfaces and a reference to its own class.
struct Large : Component {
  Live<Node> panel;
  Live<Offer> offer;
  List<Live<Offer>> offers = empty;
  List<Choice> choices = empty;
  List<int> numbers = empty;
  // Unlike the lists around it, this one has no initial value, and the test expects it to remain
  // absent instead of becoming empty.
  List<Text> names;
  // Must stay null: a Large inside each Large would nest without end.
  Live<Large> self;
  Live<Camera> camera;
  Live<Dropdown> kind;
  List<Live<Offer>> rows = empty;
  List<Live<LayoutElement>> sizes = empty;
  FIELDS(panel, offer, offers, choices, numbers, names, self, camera, kind, rows, sizes)

  static void plain(Node& node) {
    auto& content = addPlainScroll(node, "rows").node();
    content.add<LineLayout>();
    for (auto* name : {"first", "second"}) node.get<Large>()->rows.add(addPlain<Offer>(content, name));
  }
};
RECORDS(Offer, Choice, Base, Shop, Large)

struct PlainTest : FingerTest {
  PlainTest() {
    // Buttons with these names get the look of a main button, which the test of the window frame
    // relies on for `start`.
    mainActions = {"buy", "start"};
    // Offer comes without a path, as the tests reach it only as a part of Large.
    addComponentClasses({{&componentClass<Shop>(), "Ui/Shop.template"},
                         {&componentClass<Large>(), "Ui/Large.template"},
                         &componentClass<Offer>()});
  }
  // Describes everything that is drawn: type, position, colour and text.
  std::string look() const {
    // The lines follow the drawing order, so two equal results also mean that the graphics are
    // drawn in the same order.
    std::string look;
    for (auto* graphic : canvas.graphics()) {
      auto corners = graphic->rect().worldCorners();
      auto* label = dynamic_cast<PlainLabel*>(graphic);
      look += std::string(graphic->type().name) + " " + toText(corners[0]) + toText(corners[2]) + " " +
              std::to_string(graphic->colour.b) + " " + (label ? label->text().str() : "") + "\n";
    }
    return look;
  }
  // Operates a shop by touch alone, so it works for any arrangement of the controls. The click
  // handler refers to the local `closed`, so the button must not be tapped after this returns; the
  // callers destroy the window right away.
  void use(Shop& shop) {
    int closed = 0;
    shop.close->onClick.add(shop, [&](Shop&) { ++closed; });
    tap(shop.close->node());
    EXPECT_EQ(closed, 1);
    tap(shop.search->node());
    type("sword");
    EXPECT_EQ(shop.search->text(), "sword");
    // Starts at the end from which an upward drag can scroll. In shopByHand, 900 units of content
    // in a view of 216 leave 684 to scroll, so at one pixel per unit a drag of 60 changes the
    // value by up to 0.09, well past the 0.01 checked below.
    shop.list->setNormalized({0, 1});
    auto centre = screenPlace(shop.list->node());
    drag(centre, centre + Vector2(0, 60));
    EXPECT_LT(shop.list->normalized().y, 0.99f);
    // The tap lands in the middle of the slider, hence a value of about one half.
    tap(shop.amount->node());
    EXPECT_NEAR(shop.amount->value(), 0.5f, 0.01f);
  }
  // Opens the window below a node of the given size, which takes the place of the screen. The path
  // must be registered before, since the loaded template is used unchecked. Callers remove
  // everything by destroying the parent of the window.
  template <class Window>
  Window& openOn(const Vector2& size, const char* path) {
    auto& screen = create("screen", &canvas.node());
    Rect::of(screen).setSize(size);
    return *copy(*loadTemplate(path), &screen).template get<Window>();
  }
};

// A differently arranged shop with the controls that use() needs. Measured from the centre, the
// list covers -20 to 196, the button -64 to -24, the search field -108 to -68 and the slider -196
// to -156, so nothing overlaps within the height of 396. The close button is nested to check a
// reference with a path of two names.
constexpr auto shopByHand = R"({
  "rect": {"size": {"x": 320, "y": 396}},
  "components": [{"class": "Shop", "list": "List", "close": "Buttons/Close", "search": "Search", "amount": "Amount"}],
  "children": [
    {"name": "List", "rect": {"pos": {"x": 0, "y": 88}, "size": {"x": 316, "y": 216}},
     "components": [{"class": "Image"}, {"class": "Mask"}, {"class": "ScrollView", "content": "Rows"}],
     "children": [{"name": "Rows", "rect": {"size": {"x": 316, "y": 900}}}]},
    {"name": "Buttons", "rect": {"pos": {"x": 0, "y": -44}}, "children": [
      {"name": "Close", "rect": {"size": {"x": 316, "y": 40}}, "components": [{"class": "Image"}, {"class": "Button"}]}]},
    {"name": "Search", "rect": {"pos": {"x": 0, "y": -88}, "size": {"x": 316, "y": 40}},
     "components": [{"class": "Image"}, {"class": "TextInput", "label": "Text"}],
     "children": [{"name": "Text", "rect": {"size": {"x": 304, "y": 40}}, "components": [{"class": "PlainLabel"}]}]},
    {"name": "Amount", "rect": {"pos": {"x": 0, "y": -176}, "size": {"x": 316, "y": 40}},
     "components": [{"class": "Image"}, {"class": "Slider"}]}
  ]
})";

TEST_F(PlainTest, ScreenWorksWithoutATemplateAndLooksTheSameWithOne) {
  auto plain = loadTemplate("ui/shop");
  ASSERT_TRUE(plain);
  // Case and extension don't matter, and loading again returns the same object.
  EXPECT_EQ(loadTemplate("Ui/SHOP.template"), plain);
  auto& first = copy(*plain, &canvas.node());
  frame();
  std::string before = look();
  // Makes sure that the description has content, since two empty ones would also be equal below.
  EXPECT_NE(before.find("Search"), before.npos);
  use(*first.get<Shop>());
  // look() covers the whole canvas, so the first copy must be gone before another is described.
  destroyNow(first);

  // The first text is the plain template written out, which must look identical when read back.
  // The second has its own arrangement and only has to work the same way.
  for (auto& text : {writeTemplate(*plain), std::string(shopByHand)}) {
    auto archive = pack({{"assets/data/ui/shop.template", text}});
    auto drawn = loadTemplate("ui/shop");
    // Proves that the stored template took precedence; otherwise the rest of the round would test
    // the plain one again.
    ASSERT_NE(drawn, plain);
    auto& second = copy(*drawn, &canvas.node());
    frame();
    if (text != shopByHand) EXPECT_EQ(look(), before);
    use(*second.get<Shop>());
    destroyNow(second);
    archive->unload();
  }
}

TEST_F(PlainTest, CreatesControlsForAllKindsOfFields) {
  auto node = loadTemplate("ui/large");
  auto& large = *node->get<Large>();
  ASSERT_TRUE(large.panel && large.offer && large.offer->buy && large.offer->price && large.kind);
  EXPECT_EQ(large.offer->price->text(), "") << "a label must be empty until code sets its text";
  // A list of components gets a single sample entry.
  ASSERT_EQ(large.offers.size(), 1);
  EXPECT_TRUE(large.offers[0]->buy);
  ASSERT_EQ(large.choices.size(), 1);
  EXPECT_TRUE(large.choices[0].box);
  EXPECT_EQ(large.choices[0].key, "k");
  EXPECT_TRUE(large.numbers.isEmpty() && large.names.isAbsent());
  EXPECT_FALSE(large.self || large.camera);
  ASSERT_EQ(large.rows.size(), 2) << "the entries created by plain() must remain";
  EXPECT_TRUE(large.rows[1]->buy);
  EXPECT_TRUE(large.sizes.isEmpty()) << "lists of interfaces must stay empty";
  EXPECT_FALSE(loadTemplate("ui/nobody"));

  // No control covers another, and all of them are on the screen.
  auto& window = copy(*node, &canvas.node());
  frame();
  std::vector<Box> boxes;
  for (auto* control : window.children()) {
    if (!control->get<Graphic>()) continue;
    auto corners = control->rect()->worldCorners();
    // Corners 0 and 2 are opposite, the lower left and the upper right, so their difference is the
    // size.
    Box box{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
    EXPECT_TRUE(box.x >= 0 && box.y >= 0 && box.max().x <= 1280 && box.max().y <= 720) << control->name;
    EXPECT_GT(box.height, 30) << control->name;
    for (auto& other : boxes) EXPECT_FALSE(overlap(box, other)) << control->name;
    boxes.push_back(box);
  }
  // Guards the loop above, which skips children without a graphic and would pass if it found none.
  EXPECT_EQ(boxes.size(), 5u);
  window.get<Large>()->kind->setOptions({"a", "b"});
  tap(window.get<Large>()->kind->node());
  EXPECT_TRUE(window.get<Large>()->kind->isOpen());
}

struct Goods : Component {
  Live<ScrollView> list;
  Live<Button> sort;
  FIELDS(list, sort)
};
struct DealWindow : Component {
  Live<PlainLabel> price, timeLeft;
  Live<Goods> mine, yours;
  Live<Button> give, take, askAgain, leave;
  FIELDS(price, timeLeft, mine, yours, give, take, askAgain, leave)
};
RECORDS(Goods, DealWindow)

TEST_F(PlainTest, ListsFillTheRemainingSpaceAndButtonsShareALine) {
  addComponentClasses({{&componentClass<DealWindow>(), "ui/deal"}});
  // Landscape and portrait, because the lists change from side by side to stacked.
  for (auto size : {Vector2(1280, 720), Vector2(720, 1280)}) {
    auto& deal = openOn<DealWindow>(size, "ui/deal");
    deal.price->setText("1,000,000,000");
    deal.timeLeft->setText("21 h 39 min left");
    frame();
    auto boxOf = [](const Component& part) {
      auto corners = Rect::of(part.node()).worldCorners();
      return Box{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
    };
    auto mine = boxOf(*deal.mine->list), yours = boxOf(*deal.yours->list);
    bool isLying = size.x > size.y;
    EXPECT_EQ(mine.y == yours.y, isLying) << "the lists must be side by side only in landscape";
    EXPECT_NEAR(mine.height, yours.height, 1);
    // Stacked lists share the height, so both count in portrait: together more than 512 of 1280.
    // In landscape each one alone must exceed 288 of 720.
    EXPECT_GT(mine.height + (isLying ? 0 : yours.height), 0.4f * size.y);
    for (auto& button : {deal.take, deal.askAgain, deal.leave}) EXPECT_EQ(boxOf(*button).y, boxOf(*deal.give).y);
    // With a height that differs from its neighbours, the button may no longer share their lower
    // edge, so the check below compares horizontal positions instead.
    deal.take->node().add<LayoutSize>().setPreferred({-1, 60});
    frame();
    EXPECT_GT(boxOf(*deal.take).x, boxOf(*deal.give).x + boxOf(*deal.give).width)
        << "a higher button must stay on the same line";
    // The caption is a child of the value's label and shares its rectangle, so both texts must fit
    // into that width together without touching.
    for (auto& value : {deal.price, deal.timeLeft}) {
      auto name = value->node().findBelow("Caption")->get<PlainLabel>();
      EXPECT_LT(name->preferredWidth() + value->preferredWidth(), value->rect().size().x) << value->node().name;
    }
    destroyNow(*deal.node().parent());
  }
}

TEST_F(PlainTest, ListsShrinkBeforeTheWindowScrolls) {
  addComponentClasses({{&componentClass<DealWindow>(), "ui/deal"}});
  // A size at which the lists have to give up height, but the window can still do without
  // scrolling.
  auto& deal = openOn<DealWindow>({500, 740}, "ui/deal");
  frame();
  EXPECT_FALSE(deal.mine->node().getAbove<ScrollView>());
  EXPECT_GE(Rect::of(deal.yours->list->node()).size().y, 100) << "the list must have room for a row of entries";
}

struct HuntWindow : Component {
  Live<ScrollView> prey;
  Live<Button> start, back, close;
  FIELDS(prey, start, back, close)
};
// The counterpart of HuntWindow with far more content: tabs and twenty sliders instead of one
// list. Both have `start` and `close`, whose places are compared.
struct FeastWindow : Component {
  Live<Button> tabFood, tabGuests, shop, start, close;
  Live<Slider> a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, r, s, t;
  FIELDS(tabFood, tabGuests, shop, start, close, a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, r, s, t)
};
// Has nothing but buttons, so it counts as a question and is shown as a card.
struct AskWindow : Component {
  Live<Button> ok, cancel;
  FIELDS(ok, cancel)
};
RECORDS(HuntWindow, FeastWindow, AskWindow)

TEST_F(PlainTest, WindowFrameDoesNotDependOnTheContent) {
  addComponentClasses({{&componentClass<HuntWindow>(), "ui/hunt"},
                       {&componentClass<FeastWindow>(), "ui/feast"},
                       {&componentClass<AskWindow>(), "ui/ask"}});
  for (auto size : {Vector2(1280, 720), Vector2(720, 1280)}) {
    // Returns the corners of the panel, title, close button and start button as one text, so that
    // a single comparison covers them all. It runs a frame first, as a new window has not been
    // arranged yet.
    auto frameOf = [&](Component& window, const Button& start) {
      frame();
      auto& panel = *window.node().findBelow("Panel");
      std::string places;
      for (auto* part : {&panel, panel.findBelow("Title").get(), panel.findBelow("close").get(), &start.node()})
        for (auto& corner : part->rect()->worldCorners()) places += toText(corner) + " ";
      return places;
    };
    auto& hunt = openOn<HuntWindow>(size, "ui/hunt");
    auto few = frameOf(hunt, *hunt.start);
    EXPECT_EQ(hunt.start->node().get<Image>()->bare, engine::look.mainButton);
    EXPECT_EQ(hunt.back->node().get<Image>()->bare, engine::look.otherButton);
    destroyNow(*hunt.node().parent());
    auto& feast = openOn<FeastWindow>(size, "ui/feast");
    EXPECT_EQ(frameOf(feast, *feast.start), few);
    destroyNow(*feast.node().parent());
    auto& ask = openOn<AskWindow>(size, "ui/ask");
    frame();
    EXPECT_LT(Rect::of(*ask.node().findBelow("Panel")).size().y, 300) << "a question must be a small card";
    destroyNow(*ask.node().parent());
  }
}

struct RulesWindow : Component {
  Live<Slider> a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, r, s, t;
  Live<Button> agree, close;
  FIELDS(a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, r, s, t, agree, close)
};
RECORDS(RulesWindow)

TEST_F(PlainTest, ContentThatIsTooLongScrollsWithoutShrinking) {
  addComponentClasses({{&componentClass<RulesWindow>(), "ui/rules"}});
  auto& rules = openOn<RulesWindow>({400, 400}, "ui/rules");
  frame();
  auto scroll = rules.a->node().getAbove<ScrollView>();
  // The first and the last slider must be in the same view, which shows that the content moved as
  // a whole.
  ASSERT_TRUE(scroll && scroll == rules.t->node().getAbove<ScrollView>());
  EXPECT_FALSE(rules.agree->node().getAbove<ScrollView>()) << "the button must not scroll with the content";
  EXPECT_FLOAT_EQ(rules.a->node().parent()->worldScale().x, 1) << "scrolling content must not be enlarged";
  // Scrolls to the far end, where the last slider is. The frame after it updates the positions
  // before the tap.
  scroll->setNormalized({});
  frame();
  tap(rules.t->node());
  EXPECT_NEAR(rules.t->value(), 0.5f, 0.01f);
  // Needs no further check, because tap() itself reports a failure if the touch hits something
  // else.
  tap(rules.agree->node());
}

TEST_F(PlainTest, ButtonTextsAreNotBrokenInsideWords) {
  auto& button = addPlain<Button>(canvas.node(), "Btn_Ok").node();
  Rect::of(button).setSize({96, 44});
  auto& words = *button.findBelow("Text")->get<PlainLabel>();
  // `isSmaller` tells whether the text size must drop below 20 to fit the button of 96 by 44.
  struct Case {
    const char* text;
    size_t lines;
    bool isSmaller;
  };
  // Only the first entry names its type; the braces of the others are converted to the type
  // deduced from it. The second text is a single word that may not be broken, so it has to shrink.
  // The third can wrap at a space, but its two lines then share a height of 44, which leaves 22
  // for each.
  for (auto& [text, lines, isSmaller] :
       {Case{"Gestos", 1, false}, {"Colecciones", 1, true}, {"Dar de comer", 2, true}}) {
    words.setText(text);
    frame();
    EXPECT_EQ(words.lines().size(), lines) << text;
    EXPECT_EQ(words.size() < 20, isSmaller) << text;
    EXPECT_LE(words.preferredHeight(), 44) << text;
  }
  words.setWraps(false);
  words.setText("Colecciones de equipo");  // too long even for the smallest letters
  frame();
  EXPECT_LE(words.lines().front().width, words.rect().size().x);
}

struct Fourth : Component {};
struct Third : Component {
  Live<Button> use;
  Live<Fourth> a, b;
  FIELDS(use, a, b)
};
struct Second : Component {
  Live<Third> a, b;
  FIELDS(a, b)
};
// Start of a chain in which each class holds two of the next: First, Second, Third, Fourth. Parts
// are created down to Third, and its own parts of type Fourth stay null.
struct First : Component {
  Live<Second> a, b;
  FIELDS(a, b)
};
RECORDS(First, Second, Third)

TEST_F(PlainTest, NestsThreeLevelsDeep) {
  addComponentClasses({{&componentClass<First>(), "ui/deep"}});
  auto shape = loadTemplate("ui/deep");
  auto third = shape->get<First>()->a->b;
  EXPECT_TRUE(third->use);
  EXPECT_FALSE(third->a);

  // The space between its parts also receives touches.
  auto& window = copy(*shape, &canvas.node());
  tap(window);
  // Leaves nothing inside this part that can be hit, neither its background nor its two children.
  // The tap then reaches the window behind it, and the failure that tap() reports for this is the
  // expected result.
  window.get<First>()->a->node().get<Image>()->hitTarget = false;
  window.get<First>()->a->a->node().setActive(false);
  window.get<First>()->a->b->node().setActive(false);
  EXPECT_NONFATAL_FAILURE(tap(window.get<First>()->a->node()), "hits First");
}

}  // namespace
}  // namespace engine
