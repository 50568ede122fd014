/*
 * Checks that tagged words in a label become links that open guild windows when tapped, and that
 * taps beside the links reach the button around the label. The fixture lays the label over a
 * button that counts its clicks. A recording window appends each call it gets to a shared string,
 * which is compared with the order of the taps.
 */
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"

#include "engine/ui/Label.h"
#include "engine/view/Screen.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {
namespace {

std::string story;

struct GuildWindow : Kelvo::GuildWindow {
  FIELDS()
  static void plain(Node&) {}
  void Show(bool show) override { node().setActive(show); }
  void showGuildByName(const Text& guildName, Callback<>) override { story += "guild " + guildName.str() + " "; }
  void showGuildRaid(uint64_t id) override { story += format("raid {0} ", id); }
  void showGuildCastleBattle(uint64_t id) override { story += format("castle {0} ", id); }
  void showGuildExpDungeon(uint64_t id) override { story += format("dungeon {0} ", id); }
};

RECORDS(GuildWindow)

struct TextLinkHandlerTest : UiTest {
  TextLinkHandlerTest() {
    // The string is global, so text from an earlier test has to be cleared.
    story = "";
    rect.fill();
    label.setSize(40);
    label.side = TextSide::Left;
    rect.node().add<Button>().onClick.add(label, [this](Label&) { ++clicks; });
    Rect::of(label.node()).fill();
    TextLinkHandlerHelper::addTextLinkHandler(label);
  }
  // Searches the text without its tags, since the label counts shown characters only. The word
  // must occur in the text, and its first occurrence counts. The height always comes out as the
  // middle of the screen: for 720 it is 720 - 340 - 20 = 360.
  Vector2 placeOf(const char* word) {
    auto shown = readTags(label.text(), 40, nullptr).text;
    auto box = label.placeOf(int(shown.find(word)));
    return {box.x + 5, screen.size().y - (screen.size().y - 40) / 2 - 20};
  }
  // Must stay before label, whose initializer uses it.
  Rect& rect = create("field", &canvas.node()).add<Graphic>().rect();
  Label& label = create("label", &rect.node()).add<Label>();
  int clicks = 0;
};

TEST_F(TextLinkHandlerTest, FollowsLinksAndPassesOnOtherClicks) {
  label.setText(
      TextLinkHandlerHelper::convertLink("Hello <guild>Owls</guild> <raid>raid</raid> <castle>castle</castle> "
                                         "<guildexpdungeon>dungeon</guildexpdungeon> <item>sword</item>",
                                         ""));
  tap(placeOf("Owls"));  // there is no WindowManager yet
  // A tap on a link doesn't reach the button, even if no window can open.
  EXPECT_EQ(clicks, 0);

  clearComponentClasses();
  addComponentClasses({{&componentClass<GuildWindow>(), "ui/windows/GuildWindow.template"}});
  module<AssetLoader>();
  auto& manager = create("manager").add<WindowManager>();
  manager.root = create("windows", &create("hidden").add<Canvas>().node()).add<WidgetWindow>();
  // "Owls" comes first in the text but is tapped last, so the story proves the order of the taps.
  // The item link adds nothing to it, yet its tap doesn't reach the button either.
  for (auto* word : {"raid", "castle", "dungeon", "sword", "Owls"}) tap(placeOf(word));
  EXPECT_EQ(story, "raid 0 castle 0 dungeon 0 guild Owls ");
  EXPECT_EQ(clicks, 0);

  tap(placeOf("Hello"));
  EXPECT_EQ(clicks, 1);
  drag(placeOf("Owls"), placeOf("Owls") + Vector2(0, 15));  // scrolling isn't a click
  EXPECT_EQ(story, "raid 0 castle 0 dungeon 0 guild Owls ");
}

TEST_F(TextLinkHandlerTest, ConvertsMarkupToLinks) {
  withTexts({{"chat", "joined", "{0} has joined"}, {"chat", "closed", "The gate is closed"}});
  struct Case {
    const char *text, *expected;
  };
  // The second argument fills the {0} of a text. An unknown key or a second @ leaves the input as
  // it is.
  const Case cases[] = {
      {"<guild>Owls</guild>!", "<color=#4479ff><u><link=guild>Owls</link></u></color>!"},
      {"<chr>a</chr><chr>b</chr>",
       "<color=#0099cc><u><link=chr>a</link></u></color><color=#0099cc><u><link=chr>b</link></u></color>"},
      {"chat@joined", "Ann has joined"},
      {"chat@closed", "The gate is closed"},
      {"chat@unknown", "chat@unknown"},
      {"a@b@c", "a@b@c"},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(TextLinkHandlerHelper::convertLink(text, "Ann"), expected);
}

}  // namespace
}  // namespace Kelvo
