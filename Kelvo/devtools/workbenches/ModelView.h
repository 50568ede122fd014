#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class CameraClick;
class Character;
class CharacterTester;

// Shows a model and its animations from all sides: ./run --scene ModelView Crusader run
class ModelView : public Component {
 public:
  Live<Label> tmp_animation;
  Live<Button> Btn_Animation, Btn_Play, Btn_Step, Btn_Photo;
  FIELDS(tmp_animation, Btn_Animation, Btn_Play, Btn_Step, Btn_Photo)
  void plain(Node& node);

  const Ref<Character>& model() const { return chr_; }  // null until everything is loaded

  void onWake() override;
  void onBegin() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  Routine open();
  void chooseAnimation();
  void step();

  Live<Node> camera_;
  Ref<Character> chr_;
  Live<CharacterTester> tester_;
};

}  // namespace Kelvo
