/*
 * Turns a text with tags into plain letters, runs of one style each and a list of links, in a
 * single pass. read() adds the letters before each bracket in the current style and hands the tag
 * to tag() or close(), which push and pop stacks of sizes, colours and links and count the
 * underlines. What they refuse goes into the text as it was written.
 */
#include "engine/ui/StyledText.h"

#include "engine/assets/Sprite.h"
#include "TovakCoreLib/base/Number.h"

namespace engine {

namespace {

constexpr std::string_view spriteLetter = "\xEF\xBF\xBC";  // U+FFFC, the placeholder for a sprite

template <class T>
std::optional<T> number(std::string_view text) {
  T value{};
  return tryParse(text, value) ? std::optional(value) : std::nullopt;
}

class TagReader {
 public:
  TagReader(float size, const SpriteAtlas* sprites) : sizes_{size}, sprites_(sprites) {}

  StyledText read(std::string_view text) {
    while (!text.empty()) {
      auto open = text.find('<'), close = text.find('>', std::min(open, text.size()));
      add(text.substr(0, open));
      if (open == text.npos) break;
      if (close != text.npos && tag(text.substr(open + 1, close - open - 1))) {
        text.remove_prefix(close + 1);
      } else {
        // Only the bracket becomes a letter, and reading goes on right behind it, so a lone "less
        // than" sign doesn't swallow a real tag further on.
        add("<");
        text.remove_prefix(open + 1);
      }
    }
    return std::move(result_);
  }

 private:
  void add(std::string_view text, int sprite = -1) {
    if (text.empty()) return;
    result_.text += text;
    result_.runs.push_back(
        {int(result_.text.size()), {sizes_.back(), colours_.back(), underlines_ > 0, links_.back(), sprite}});
    if (links_.back() >= 0 && sprite < 0) result_.links[links_.back()].text += text;
  }

  bool tag(std::string_view tag) {
    if (tag.starts_with('/')) return close(tag.substr(1));
    auto equals = tag.find('=');
    auto name = tag.substr(0, equals);
    auto value = equals == tag.npos ? "" : trim(tag.substr(equals + 1));
    if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);

    if (equalsIgnoreCase(name, "u") && value.empty()) return ++underlines_;
    if (equalsIgnoreCase(name, "color")) return push(colours_, parseColour(value));
    if (equalsIgnoreCase(name, "size")) return push(sizes_, sizeOf(value));
    if (equalsIgnoreCase(name, "sprite")) return addSprite(value);
    if (!equalsIgnoreCase(name, "link") || equals == tag.npos) return false;
    links_.push_back(int(result_.links.size()));
    result_.links.push_back({value, ""});
    return true;
  }

  bool close(std::string_view name) {
    auto pop = [](auto& stack) {
      // The first entry holds the style outside all tags and stays, so back() is valid even after
      // closing tags that nothing opened.
      if (stack.size() > 1) stack.pop_back();
      return true;
    };
    if (equalsIgnoreCase(name, "color")) return pop(colours_);
    if (equalsIgnoreCase(name, "size")) return pop(sizes_);
    if (equalsIgnoreCase(name, "link")) return pop(links_);
    if (!equalsIgnoreCase(name, "u")) return false;
    underlines_ = std::max(underlines_ - 1, 0);
    return true;
  }

  template <class T, class V>
  static bool push(std::vector<T>& stack, const V& value) {
    // A value that couldn't be read leaves the stack alone and returns false, which makes the tag
    // appear as text.
    if (value) stack.push_back(*value);
    return value.has_value();
  }

  std::optional<float> sizeOf(std::string_view text) const {
    constexpr float largest = 1000;  // limits texts written by other players
    bool percent = text.ends_with('%');
    auto size = number<float>(text.substr(0, text.size() - percent));
    // A share of the size given to readTags(), not of the enclosing tag: with 20, a size of 50% is
    // 10 even inside a size of 40.
    if (size && percent) *size *= sizes_.front() / 100;
    // NaN fails both comparisons, so it is refused as well.
    return size && *size >= 0 && *size <= largest ? size : std::nullopt;
  }

  bool addSprite(std::string_view value) {
    auto index = number<int>(value);
    // The value is tried as an index first; only if that fails is it looked up as a name, which
    // gives -1 without a sheet.
    if (!index) index = sprites_ ? sprites_->sprites.indexIf([&](auto& s) { return s.name == value; }) : -1;
    if (*index < 0) return !value.empty();  // a sprite that the sheet lacks takes up no space
    add(spriteLetter, *index);
    return true;
  }

  StyledText result_;
  std::vector<float> sizes_;
  std::vector<std::optional<Colour>> colours_{std::nullopt};
  std::vector<int> links_{-1};
  int underlines_ = 0;
  const SpriteAtlas* sprites_;
};

}  // namespace

StyledText readTags(std::string_view text, float size, const SpriteAtlas* sprites) {
  return TagReader(size, sprites).read(text);
}

}  // namespace engine
