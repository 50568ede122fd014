/*
 * Splits a tagged text into pieces, each with the tags open around it, so that it can be cut at
 * any letter. The constructor walks from tag to tag and keeps the list of open ones. build() then
 * wraps each piece in its own tags, which is why a tag that spans several pieces is closed and
 * opened again between them.
 */
#include "Kelvo/ui/text/TextScroller.h"

#include <ranges>

#include "engine/ui/Font.h"

namespace Kelvo {

TextScroller::Tag::Tag(Text opening) : tag(std::move(opening)) {
  // Drops the angle brackets, so the text needs at least two bytes. Without "=" the whole inside
  // is the type.
  auto inside = tag.view().substr(1, tag.byteCount() - 2);
  tagtype = inside.substr(0, inside.find('='));
  endtag = "</" + tagtype.str() + ">";
}

// Returns the first tag, from "<" to ">", or an empty view of the end of the text if there is none.
static std::string_view nextTag(std::string_view text) {
  // Searching backwards from ">" finds the nearest "<", so an earlier lone "<" stays plain text. A
  // ">" without any "<" before it is skipped.
  for (auto end = text.find('>'); end != text.npos; end = text.find('>', end + 1))
    if (auto start = text.rfind('<', end); start != text.npos) return text.substr(start, end + 1 - start);
  // The view must point to the end of the text, because the caller computes the length of the
  // plain text from its address.
  return text.substr(text.size());
}

TextScroller::TextScroller(const Text& text) {
  List<Tag> open = empty;
  auto left = text.view();
  while (!left.empty()) {
    auto found = nextTag(left);
    auto plain = left.substr(0, found.data() - left.data());
    if (!plain.empty()) add(open, plain, lettersOf(plain).size());
    left.remove_prefix(plain.size() + found.size());
    if (found.empty()) return;

    Tag tag(found);
    if (found.starts_with("</")) {
      auto name = found.substr(2, found.size() - 3);
      // Closes the innermost open tag of that name and leaves the others open, even those opened
      // after it. A closing tag without a match is dropped.
      for (int i = open.size(); i-- > 0;) {
        if (!equalsIgnoreCase(open[i].tagtype, name)) continue;
        open.removeAt(i);
        break;
      }
    } else if (equalsIgnoreCase(tag.tagtype, "sprite")) {  // has no closing tag
      add(open, found, 1);
    } else {
      open.add(tag);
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
    // Cuts at the byte where letter `len` starts, so a letter of several bytes stays whole. A
    // length of 0 or less gives an empty piece.
    built += len < part.length ? text.substr(0, lettersOf(text)[std::max(len, 0)].start) : text;
    for (auto& tag : part.tags | std::views::reverse) built += tag.endtag;
    len -= part.length;
    if (len <= 0) break;
  }
  return built;
}

}  // namespace Kelvo
