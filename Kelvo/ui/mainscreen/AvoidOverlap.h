#pragma once
#include <optional>

#include "engine/ResetAtStart.h"
#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Finds a place for a panel that appears over the main screen by itself. The panel stays at the position of its
// template or, if that is occupied, moves to the nearest free place: away from everything that can be read or pressed,
// from the hero, and from panels that appeared earlier. If there is no free place, a single panel may cover the fight.
// While a window, film or conversation covers the screen, or open menus leave no room, the panel is hidden and its time
// is paused. Panels in front of all windows look for a free place there.
//
// Names and buttons over heads can't move. They are hidden where the main screen and its panels cover them, and names
// also where they would overlap.
class AvoidOverlap : public Component {
 public:
  float seconds = 0;    // closes the panel after this time; 0 if other code closes it
  bool waits = true;    // false if the panel must always be visible, and for parts of the main screen
  float growsTo = 0;    // final height of a list that grows upwards; reserves room, so that it needn't move later
  bool inFight = true;  // false hides the panel while the hero has a target
  FIELDS(seconds, waits, growsTo, inFight)

  // The panel may now return to its own position, since it shows something else than before. Otherwise, a panel with
  // buttons stays where it had to move to.
  void mayReturn() {
    appearedAt_ = frameTime.sinceStart;
    placements_ = 0;
  }

  void onEnable() override;
  void onDisable() override;
  void onLateFrame() override;

 private:
  struct Room;
  static void arrange();
  static void measure(Room& room);
  static void keepGainsFree(Room& room);
  static void showSigns(Room& room);
  Box boxAt(const Vector2& offset) const;
  int costAt(const Vector2& offset, Room& room) const;
  bool isTaken(const Vector2& offset) const;
  void place(Room& room);
  bool isAboveWindows() const;
  bool isTouched() const;
  bool isInFight();
  void setOffset(const Vector2& offset);
  void resetPosition();
  void setVisible(bool on);

  std::optional<Vector2> templatePos_;  // position in the template
  Vector2 offset_;                      // offset from templatePos_
  struct {
    Vector2 offset, screen;  // the size of the screen shows whether the device was rotated since
  } lastFree_;
  Box area_;        // visible area of the panel, relative to its pivot
  Box placedArea_;  // area_ when the panel was placed
  int cost_ = 0;    // cost of what the panel covers; see Room
  bool isSeen_ = true, isPressed_ = false;
  float shownFor_ = 0;
  double appearedAt_ = 0;
  int placements_ = 0;  // since appearedAt_
  double calmAt_ = 0;   // time at which the current fight counts as over
  static inline double& nextUpdate_ = resetAtStart(0);
  static inline List<Live<AvoidOverlap>> shown_ = empty;  // oldest first
};

}  // namespace Kelvo
