#pragma once
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"

namespace engine {

// A text that the player types. Pressing the field begins the edit; a press elsewhere, Enter and the back key end it,
// the last with the text as it was before. A line longer than the label goes past under the caret; a mask cuts it off.
class TextInput : public Control, public DownHandler, public KeyHandler {
 public:
  int limit = 0;             // in UTF-16 units, as the game counts texts; 0 for none
  bool wholeNumber = false;  // takes digits, and a minus in front of them; the first one replaces what stood there
  bool manyLines = false;    // Enter begins a new one
  Live<PlainLabel> label;
  Live<Node> hint;   // seen while the text is empty
  Live<Rect> caret;  // below the label; seen during an edit
  FIELDS(base<Control>(this), limit, wholeNumber, manyLines, label, hint, caret, named("text", text_))

  const Text& text() const { return text_; }
  void setText(Text text);         // cuts it at the limit
  void setTextQuietly(Text text);  // the same without onChanged
  bool isEditing() const { return editing_; }

  Event<Text> onChanged;  // by typing or by code
  Event<Text> onSubmit;   // Enter, before the end of the edit
  Event<Text> onEnd;

  void onWake() override { show(); }
  void onSelected(bool selected) override;
  void onPointerDown(PointerEvent& event) override;
  void onKey(Key key) override;
  void onText(const Text& text) override;

 private:
  bool change(Text text);
  int step(int from, int by) const;  // a letter on, or back
  void replace(int start, int end, std::string_view by);
  void submit();
  void show();

  Text text_ = "", before_;
  int caretAt_ = 0;  // in bytes
  float past_ = 0;   // how far a long line has gone to the left, so that the caret is seen
  bool editing_ = false;
  bool isUntouched_ = false, isOpening_ = false;  // since the edit began; by the press that began it
};

}  // namespace engine
