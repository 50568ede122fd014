#pragma once
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/core/scenes/SceneType.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"

namespace KelvoBattleLib {
struct SceneTransitionData;
}

namespace Kelvo {

struct ReqError;

// The loading screen, which also loads the next scene. It covers everything until the new scene reports that it is
// loaded.
class LoadingUI : public Component {
 public:
  Live<Node> canvasRoot;
  Live<Node> defaultView, additionalView;  // only one of them is visible
  Live<Node> labelObject;                  // parent of the tip
  Live<Image> sprite;                      // image of the default view
  Live<Slider> gauge;
  List<Text> imgs = empty;  // for the default view before a battle; one is chosen at random
  Live<Label> label_front;
  bool destroySmooth = true;
  FIELDS(canvasRoot, defaultView, additionalView, labelObject, sprite, gauge, imgs, label_front, destroySmooth)

  // Sets the destination of the next loading scene.
  static void setLoadingLevel(SceneType sceneType, const Text& level, Ptr<const FieldData> fieldData,
                              const Text& globalServerAddr);
  // Called when something can't be loaded. Shows an error and returns to the login scene.
  static void Fail(const Text& what);
  static bool hidesGame();  // whether a loading screen covers everything; false once it fades out
  static inline bool& TestLoadingPause = resetAtStart(false);  // keeps the loading screen until the back key is pressed

  void setProgress(float r);
  bool setTransition();  // returns whether the table has a picture for the destination

  void onBegin() override;

 private:
  Routine open();
  Routine ConnectToGlobalServer(Text globalServerAddr);
  Routine loadInternal();
  Routine loadBuiltIn();
  Routine loadFromArchives();
  Routine finish();
  void moveBehindMessages();
  void showTip(const SceneTransitionData& transition, bool common);
  bool showPicture(const Text& path);

  void onAccepted(AuthToGlobalServer::Result&) { authGlobalServer_ = Answer::Accepted; }
  void onRefused(const ReqError& error);

  enum class Answer { None, Accepted, Refused };
  Answer authGlobalServer_ = Answer::None;
  bool loaded_ = false, fades_ = false;
};

// Shows a text of the category "loadingdescs".
class LoadingUIDesc : public Component {
 public:
  Live<Label> label;
  FIELDS(label)
  void Set(const Text& id);
};

}  // namespace Kelvo
