#pragma once
#include <optional>

#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// For whatever comes over the main screen uncalled. It stands where its template has it or, when something is there, in
// the nearest free place: beside all that can be read and pressed, beside the hero, and beside others that came before
// it. Where there is none, one may cover the fight. While a window, a film or a conversation has the screen, or what is
// open there leaves no place, it waits unseen, and its time stands still. What lies over windows looks for a place
// there.
class StandAside : public Component {
 public:
  float seconds = 0;    // after which it closes; 0 for what has its own end
  bool waits = true;    // false for what has to be seen, and for parts of the main screen
  float growsTo = 0;    // the height of a list that grows upwards: it gets room for all of it, and needn't move later
  bool inFight = true;  // false for what has time until the hero has no target
  FIELDS(seconds, waits, growsTo, inFight)

  void onEnable() override;
  void onDisable() override;
  void onLateFrame() override;

 private:
  struct Room;
  static void arrange();
  static void measure(Room& room);
  Box boxAt(const Vector2& aside) const;
  int lossAt(const Vector2& aside, Room& room) const;
  void place(Room& room);
  bool isOverAll() const;
  bool isTouched() const;
  bool isInFight();
  void moveAside(const Vector2& way);
  void goHome();
  void setSeen(bool on);

  std::optional<Vector2> home_;  // where its template has it
  Vector2 aside_;                // how far it stands from there
  Box own_;                      // what is seen of it, from its own pivot
  Box placed_;                   // the same when it got its place
  int loss_ = 0;                 // what it covers there
  bool isSeen_ = true, isPressed_ = false;
  float shownFor_ = 0;
  double cameAt_ = 0, foughtAt_ = -1000;
  static inline double nextLook_ = 0;
  static inline List<Live<StandAside>> shown_ = empty;  // the oldest first
};

}  // namespace Kelvo
