#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/core/scenes/SceneType.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"

namespace KelvoBattleLib {
struct SceneTransitionData;
}

namespace Kelvo {

struct ReqError;

// The loading picture, and the load behind it. It covers the screen until the new scene calls itself loaded.
class LoadingUI : public Component {
 public:
  Live<Node> canvasRoot;
  Live<Node> defaultView, additionalView;  // one of them is seen
  Live<Node> labelObject;                  // holds the tip
  Live<Image> sprite;                      // the picture of the default view
  Live<Slider> gauge;
  List<Text> imgs = empty;  // its pictures before a battle
  Live<Label> label_front;
  bool destroySmooth = true;
  FIELDS(canvasRoot, defaultView, additionalView, labelObject, sprite, gauge, imgs, label_front, destroySmooth)

  static void StaticInit();
  // Where the next loading scene leads.
  static void setLoadingLevel(SceneType sceneType, const Text& level, Ptr<const FieldData> fieldData,
                              const Text& globalServerAddr);
  // Failure of what was to be loaded: the player is told, and the first screen comes.
  static void Fail(const Text& what);
  static inline bool TestLoadingPause = false;  // stays until somebody presses the back key

  void setProgress(float r);
  bool setTransition();  // whether it shows a picture of its own

  void onBegin() override;

 private:
  Routine open();
  Routine ConnectToGlobalServer(Text globalServerAddr);
  Routine loadInternal();
  Routine loadBuiltIn();
  Routine loadFromArchives();
  Routine finish();
  void giveUp();
  void showTip(const SceneTransitionData& transition, bool common);
  bool showPicture(const Text& path);

  void onAccepted(AuthToGlobalServer::Result&) { authGlobalServer_ = Answer::Accepted; }
  void onRefused(const ReqError& error);

  enum class Answer { None, Accepted, Refused };
  Answer authGlobalServer_ = Answer::None;
  bool loaded_ = false;
};

// A text of "loadingdescs".
class LoadingUIDesc : public Component {
 public:
  Live<Label> label;
  FIELDS(label)
  void Set(const Text& id);
};

}  // namespace Kelvo
