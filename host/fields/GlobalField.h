#pragma once
#include "host/fields/DamageBoard.h"

namespace host {

// The course of the field that several game servers share. It has no areas or reward, only a time limit, and a ranking
// of nations by the damage that their players have dealt.
class GlobalField {
 public:
  explicit GlobalField(Field& field) : field_(field), damage_(field) {}
  void onHit(uint64_t teamId, float damage);  // called when a player hits a monster
  void advance();
  void end();  // revives all heroes, and sends the players the result, after which they return to their own fields
  bool isOver() const { return isOver_; }

 private:
  Field& field_;
  DamageBoard damage_;
  bool isOver_ = false;
};

}  // namespace host
