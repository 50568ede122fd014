/*
 * Loads the screen templates, shows their plain labels with a replaced translateCaption() that
 * records the text, and looks that text up in the string tables. Help buttons are checked for
 * their title and body in the same pass.
 */
#include <algorithm>
#include <set>

#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"

namespace Kelvo {

// A caption without a row in texts.csv would be shown in English in all languages.
TEST_F(PlayTest, AllCaptionsOfPlainTemplatesAreTranslated) {
  enter();
  // Brand names, units, and placeholders that are always replaced before they are shown.
  const std::set<std::string> same = {"1x",      "2x", "Cell",   "E",      "Facebook", "Google",      "LTE",
                                      "Message", "PK", "Stone1", "Stone2", "Tab",      "Test select", "Wi-Fi"};
  // Static, because the lambda has no captures and could not reach a local variable.
  static std::string asked;
  auto before = std::exchange(translateCaption, [](const Text& caption) {
    asked = caption.str();
    return caption;
  });
  int read = 0, helps = 0;
  for (auto& path : screenPaths()) {
    if (path.view().starts_with("misc/")) continue;  // developer tools aren't translated
    bool hasTitle = LocalStringMgr::hasString("windownames", path.view().substr(path.view().rfind('/') + 1));
    for (auto& label : loadTemplate(path.view())->getBelow<PlainLabel>(true)) {
      // A label that asks for no translation must not be judged by the caption of the one before.
      asked = "";
      label->shown();
      // Captions without letters, such as "1/5", need no translation.
      if (std::ranges::none_of(asked, [](char letter) { return std::isalpha(letter); })) continue;
      ++read;
      auto& name = label->node().name;
      EXPECT_TRUE((hasTitle && lower(name) == "title") || same.contains(asked) ||
                  LocalStringMgr::hasString("captions", asked) || LocalStringMgr::hasString("buttontxt", asked))
          << path.view() << ", " << name << ": the captions in texts.csv lack \"" << asked << '"';
    }
    for (auto& help : loadTemplate(path.view())->getBelow<GuideInfoBtn>(true)) {
      ++helps;
      EXPECT_TRUE(LocalStringMgr::hasString(help->titleCat, help->titleKey)) << path.view();
      EXPECT_TRUE(LocalStringMgr::hasString(help->bodyCat, help->bodyKey)) << path.view();
    }
  }
  translateCaption = before;
  // Without these minimums the test would also pass if no templates or labels were found.
  EXPECT_GT(read, 1000);
  EXPECT_GT(helps, 10);
}

}  // namespace Kelvo
