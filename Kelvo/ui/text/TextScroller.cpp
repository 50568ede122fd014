#include "Kelvo/ui/text/TextScroller.h"

#include <ranges>

#include "engine/ui/Font.h"

namespace Kelvo {

TextScroller::Tag::Tag(Text opening) : tag(std::move(opening)) {
  auto inside = tag.view().substr(1, tag.bytes() - 2);
  tagtype = inside.substr(0, inside.find('='));
  endtag = "</" + tagtype.str() + ">";
}

TextScroller::TextScroller(const Text& text) {
  List<Tag> open = empty;
  auto left = text.view();
  while (!left.empty()) {
    auto start = left.find('<'), end = start == left.npos ? left.npos : left.find('>', start);
    auto plain = left.substr(0, end == left.npos ? left.npos : start);  // what nothing closes is no tag
    if (!plain.empty()) add(open, plain, lettersOf(plain).size());
    if (end == left.npos) return;

    auto tag = left.substr(start, end + 1 - start);
    left.remove_prefix(end + 1);
    if (tag.starts_with("</")) {
      auto name = tag.substr(2, tag.size() - 3);
      for (int i = open.size(); i-- > 0;) {
        if (open[i].tagtype != name) continue;
        open.removeAt(i);
        break;
      }
    } else if (tag.starts_with("<sprite=")) {  // nothing closes it
      add(open, tag, 1);
    } else {
      open.add(Tag(tag));
    }
  }
}

void TextScroller::add(const List<Tag>& tags, std::string_view text, int length) {
  parts_.add({tags, text, length});
  totalLength_ += length;
}

Text TextScroller::build(int len) const {
  std::string built;
  for (auto& part : parts_) {
    for (auto& tag : part.tags) built += tag.tag;
    auto text = part.parttext.view();
    built += len < part.length ? text.substr(0, lettersOf(text)[std::max(len, 0)].start) : text;
    for (auto& tag : part.tags | std::views::reverse) built += tag.endtag;
    len -= part.length;
    if (len <= 0) break;
  }
  return built;
}

}  // namespace Kelvo
