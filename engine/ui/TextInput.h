#pragma once
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"

namespace engine {

// Text field. Pressing it begins an edit; a press elsewhere, Enter or the back key ends it, and the back key restores
// the previous text. A text that is too long for the label scrolls with the caret, and needs a Mask to be clipped.
class TextInput : public Control, public DownHandler, public KeyHandler {
 public:
  int limit = 0;             // maximum length in UTF-16 units, as the game counts texts; 0 for no limit
  bool wholeNumber = false;  // accepts only digits and a leading minus; the first digit replaces the old number
  bool manyLines = false;    // Enter begins a new line
  Live<PlainLabel> label;
  Live<Node> hint;   // shown while the text is empty
  Live<Rect> caret;  // child of the label; shown during an edit
  FIELDS(base<Control>(this), limit, wholeNumber, manyLines, label, hint, caret, named("text", text_))

  const Text& text() const { return text_; }
  void setText(Text text);         // truncates the text at the limit
  void setTextQuietly(Text text);  // same, without raising onChanged
  bool isEditing() const { return editing_; }

  Event<Text> onChanged;  // raised for changes by typing and by code
  Event<Text> onSubmit;   // raised by Enter, before onEnd
  Event<Text> onEnd;

  void onWake() override { show(); }
  void onSelected(bool selected) override;
  void onPointerDown(PointerEvent& event) override;
  void onKey(Key key) override;
  void onText(const Text& text) override;

 private:
  bool change(Text text);
  int step(int from, int by) const;  // offset of the next letter, or of the previous one if `by` is -1
  void replace(int start, int end, std::string_view by);
  void submit();
  void show();

  Text text_ = "", before_;
  int caretAt_ = 0;  // byte offset
  Vector2 past_;     // how far a long text is scrolled to show the caret
  bool editing_ = false;
  // isUntouched_: no other input since the edit began. isOpening_: the press that began it is still to be handled.
  bool isUntouched_ = false, isOpening_ = false;
};

}  // namespace engine
