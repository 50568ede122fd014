#pragma once
#include <map>
#include <vector>

#include "engine/Base.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

ENUM(Key, None, Back, Enter, Paste, Backspace, Delete, Tab, Space, Left, Right, Up, Down, Home, End, Shift, Control,
     LeftBracket, RightBracket, BackQuote, KeypadPlus, KeypadMinus, Digit0, Digit1, Digit2, Digit3, Digit4, Digit5,
     Digit6, Digit7, Digit8, Digit9, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z);

// State of a key or a finger in this frame.
struct ButtonState {
  bool held = false, wentDown = false, wentUp = false;
};

// A finger on the screen. The mouse is finger 0 while its button is held.
struct Touch : ButtonState {
  int finger = 0;
  Vector2 pos, moved;      // position, and movement since the last frame, in pixels
  bool cancelled = false;  // released because the application was paused
};

// State of fingers and keys. The window, or a test, reports events, which the next frame processes. A press and a
// release last a whole frame each: further events of the same finger or key wait for the following frame.
class Input {
 public:
  void fingerDown(int finger, const Vector2& pos) { events_.push_back({Event::Down, finger, pos}); }
  void fingerMove(int finger, const Vector2& pos) { events_.push_back({Event::Move, finger, pos}); }
  void fingerUp(int finger, const Vector2& pos) { events_.push_back({Event::Up, finger, pos}); }
  // Called again for each key repeat.
  void keyDown(Key key) { events_.push_back({.kind = Event::KeyDown, .key = key}); }
  void keyUp(Key key) { events_.push_back({.kind = Event::KeyUp, .key = key}); }
  void type(Text text) { events_.push_back({.kind = Event::Typed, .text = std::move(text)}); }
  void releaseAll();  // releases all fingers and keys, and discards events that no frame has processed

  // In the order in which they began. A released touch remains for one more frame.
  const std::vector<Touch>& touches() const { return touches_; }
  // The first finger, or the mouse. It keeps its last position after a release.
  const Touch& pointer() const { return touches_.empty() ? lastPointer_ : touches_.front(); }

  // Excludes keys that are typed into a text field.
  ButtonState key(Key key) const;
  // True if the back key was pressed in this frame. Code that handles the key must reset it.
  bool backPressed = false;

  // Key or typed text of this frame, for the text field that is being edited.
  struct Stroke {
    Key key = Key::None;
    Text text;  // instead of a key
  };
  const std::vector<Stroke>& strokes() const { return strokes_; }

  void nextFrame(bool typing);

 private:
  struct Event {
    enum { Down, Move, Up, KeyDown, KeyUp, Typed } kind;
    int finger = 0;
    Vector2 pos;
    Key key = Key::None;
    Text text;
    bool cancelled = false;
  };
  struct KeyState : ButtonState {
    bool typed = false;
  };
  bool take(const Event& event, bool typing);
  bool takeTouch(const Event& event);

  std::vector<Event> events_;
  std::vector<Touch> touches_;
  Touch lastPointer_;
  std::map<Key, KeyState> keys_;
  std::vector<Stroke> strokes_;
};

Input& input();

}  // namespace engine
