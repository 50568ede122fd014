#pragma once
#include <map>

#include "engine/assets/Archive.h"
#include "engine/play/Tween.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/presentation/LoginStoryTable.h"

namespace Kelvo {

// Shows the background story page by page while the game is downloaded.
class StoryWindow : public Component {
 public:
  static constexpr auto BundleName = "story";

  Live<Button> Btn_Left, Btn_Right;
  Live<Node> initImg;  // shown before the first page
  Live<Label> text;
  FIELDS(Btn_Left, Btn_Right, initImg, text)

  void Init(List<Ptr<const LoginStoryData>> datas) { datas_ = std::move(datas); }
  void ShowBtns() { showBtns_ = true; }
  void PlayStep(int stepIdx);
  void OnLeft();
  void OnRight();
  void Stop();
  void clearStoryObject();

  void onWake() override;
  void onDestroy() override { clearStoryObject(); }

 private:
  Routine Prepare();
  Routine DoPlayStep(int stepIdx);
  Routine playTextScroll(Ptr<const LoginStoryData> data);
  void show(Live<Node> page);
  void fadeText(float to);

  List<Ptr<const LoginStoryData>> datas_ = empty;
  int stepIdx_ = 0;
  Live<Node> page_;
  std::map<int, Live<Node>> loadedObjs_;  // loaded pages; null for a missing one
  bool preparing_ = false, showBtns_ = false;
  Handle preparation_, waiting_, caption_;
};

}  // namespace Kelvo
