#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Implemented by parts of a map that a trigger can turn on and off.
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

// Marks along a path on the ground that appear one after another.
class DirectionIndicator : public FieldTriggerableObject {
 public:
  Live<Node> marker;                 // template for all marks
  float distance = 2;                // between two marks
  List<Vector3> pathPoints = empty;  // relative to this node
  FIELDS(named("template", marker), distance, pathPoints)

  void onTriggerOn() override;
  void onTriggerOff() override;
  void drawPaths();
  void buildPath();
  void clearPaths();
  void showParticles(float t);  // shows the particles as they are after `t` seconds

  struct Mark {
    Vector3 pos, lookAt;
  };
  // The first mark is one distance after the start.
  static List<Mark> marksAlong(const Vector3& start, const List<Vector3>& offsets, float distance);

 private:
  Routine reveal();

  List<Live<Node>> indicators_ = empty;
  Handle drawroutine_;
};

}  // namespace Kelvo
