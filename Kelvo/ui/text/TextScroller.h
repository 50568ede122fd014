#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// A text with tags that can be cut after any letter and keeps valid tags. A sprite counts as one letter.
class TextScroller {
 public:
  struct Tag {
    explicit Tag(Text opening);  // "<color=red>"
    Text tag, endtag;
    Text tagtype;  // "color"
  };
  // A piece of text between two tags.
  struct Part {
    List<Tag> tags = empty;  // the tags that are open here, outermost first
    Text parttext;
    int length = 0;  // number of letters
  };

  explicit TextScroller(const Text& text);
  Text build(int len) const;                        // returns the first `len` letters with all tags closed
  int totalLength() const { return totalLength_; }  // number of letters plus 1
  const List<Part>& parts() const { return parts_; }

 private:
  void add(const List<Tag>& tags, std::string_view text, int length);
  List<Part> parts_ = empty;
  int totalLength_ = 1;
};

}  // namespace Kelvo
