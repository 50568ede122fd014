#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Parts of a map that a trigger may switch.
namespace Kelvo {

struct IFieldTriggerHandler {
  virtual ~IFieldTriggerHandler() = default;
  virtual void onTriggerOn() = 0;
  virtual void onTriggerOff() = 0;
};

class FieldTriggerableObject : public Component, public IFieldTriggerHandler {
 public:
  void onTriggerOn() override {}
  void onTriggerOff() override {}
};

class TriggerableOnOff : public FieldTriggerableObject {
 public:
  void onTriggerOn() override { node().setActive(true); }
  void onTriggerOff() override { node().setActive(false); }
};

// Marks along a way on the ground, which appear one after the other.
class DirectionIndicator : public FieldTriggerableObject {
 public:
  Live<Node> marker;                 // is copied for each place
  float distance = 2;                // between two marks
  List<Vector3> pathPoints = empty;  // seen from here
  FIELDS(named("template", marker), distance, pathPoints)

  void onTriggerOn() override;
  void onTriggerOff() override;
  void drawPaths();
  void buildPath();
  void clearPaths();
  void showParticles(float t);  // as they are after so many seconds

  struct Mark {
    Vector3 pos, lookAt;
  };
  // The first one stands a distance behind the start.
  static List<Mark> marksAlong(const Vector3& start, const List<Vector3>& offsets, float distance);

 private:
  Routine reveal();

  List<Live<Node>> indicators_ = empty;
  Handle drawroutine_;
};

}  // namespace Kelvo
