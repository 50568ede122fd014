#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// A text with tags that can be cut after any letter and stays whole. A picture within it counts as a letter.
class TextScroller {
 public:
  struct Tag {
    explicit Tag(Text opening);  // "<color=red>"
    Text tag, endtag;
    Text tagtype;  // "color"
  };
  // Letters between two tags.
  struct Part {
    List<Tag> tags = empty;  // that are open there, from the outermost inwards
    Text parttext;
    int length = 0;  // in letters
  };

  explicit TextScroller(const Text& text);
  Text build(int len) const;                        // the first letters, with all their tags closed
  int totalLength() const { return totalLength_; }  // one more than it has letters
  const List<Part>& parts() const { return parts_; }

 private:
  void add(const List<Tag>& tags, std::string_view text, int length);
  List<Part> parts_ = empty;
  int totalLength_ = 1;
};

}  // namespace Kelvo
