#pragma once
#include <optional>

#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// For anything that appears over the main screen by itself. It stays at the position of its template or, if something
// is there, moves to the nearest free place: away from anything that can be read or pressed, from the hero, and from
// others that appeared earlier. If there is no free place, one of them may cover the fight. While a window, film or
// conversation covers the screen, or open menus leave no room, it is hidden and its time is paused. Those in front of
// all windows look for a free place there.
class StandAside : public Component {
 public:
  float seconds = 0;    // closes it after this time; 0 if something else closes it
  bool waits = true;    // false if it must always be visible, and for parts of the main screen
  float growsTo = 0;    // final height of a list that grows upwards; reserves room, so that it needn't move later
  bool inFight = true;  // false hides it while the hero has a target
  FIELDS(seconds, waits, growsTo, inFight)

  void onEnable() override;
  void onDisable() override;
  void onLateFrame() override;

 private:
  struct Room;
  static void arrange();
  static void measure(Room& room);
  void place(Room& room);
  bool isOverAll() const;
  bool isTouched() const;
  bool isInFight();
  void moveAside(const Vector2& way);
  void goHome();
  void setSeen(bool on);

  std::optional<Vector2> home_;  // position in the template
  Vector2 aside_;                // offset from home_
  Box own_;                      // visible area, relative to its own pivot
  Box placed_;                   // own_ at the time when it was placed
  int loss_ = 0;                 // cost of what it covers; see Room
  bool isSeen_ = true, isPressed_ = false;
  float shownFor_ = 0;
  double cameAt_ = 0, foughtAt_ = -1000;
  static inline double nextLook_ = 0;
  static inline List<Live<StandAside>> shown_ = empty;  // oldest first
};

}  // namespace Kelvo
