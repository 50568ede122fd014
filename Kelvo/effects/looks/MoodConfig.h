#pragma once
#include "engine/scene/Listed.h"
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Lighting of the models in a field.
class MoodConfig : public Component {
 public:
  static Live<MoodConfig> instance();  // created on first use

  bool applyAmbient = true;
  List<Colour> rimColors = empty;  // by model type; other types use the first colour
  Colour ambientLight;
  FIELDS(applyAmbient, rimColors, ambientLight)
  void apply();
  Colour getRimColor(int type) const;

 private:
  List<Colour> curRimColors_;  // those currently applied to the models
};

// A model with a rim light in the colour of the field.
class RimLightReceiver : public Component, public Listed<RimLightReceiver> {
 public:
  FIELDS(named("type", type_))
  int type() const { return type_; }
  void setType(int type);
  void refresh();
  void setColor(const Colour& color);
  void onEnable() override { refresh(); }

 private:
  int type_ = 0;
};

}  // namespace Kelvo
