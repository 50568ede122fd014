#pragma once
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/core/scenes/SceneType.h"

namespace Kelvo {

// Base class for the logic of a scene. It belongs on a node below the UnifiedSceneManager.
class UnifiedSceneBase : public Component {
 public:
  virtual SceneType sceneType() const = 0;
  virtual bool autoTeamSelect() const { return true; }
  // Builds the scene, and calls postloadCallback, if there is one, when the scene is ready for it.
  virtual Routine onPreLoad(Callback<> postloadCallback) = 0;
  virtual void onPostLoad() = 0;  // called when onPreLoad() has finished
  virtual void onLeave(SceneType next);
  virtual void PauseApplication() {}
  virtual void ResumeApplication() {}

  void Load(Callback<> postloadCallback);
  // Closes the loading screen after `timer` seconds, even if onPreLoad() and onPostLoad() haven't finished.
  void setSceneLoaded(float timer = 0);
  bool sceneLoaded() const { return sceneLoaded_; }

 private:
  Routine DoLoad(Callback<> postloadCallback);
  Routine setLoadedLater(float timer);
  bool sceneLoaded_ = false;
};

class UnifiedSceneManager : public Component {
 public:
  Live<UnifiedSceneBase> scene;  // defaults to the first one below this node
  FIELDS(scene)

  static inline Callback<>& postLoadCallback = resetAtStart();  // passed to the next scene only

  static Live<UnifiedSceneManager> instance();  // searches the open scenes; null in the loading scene
  bool loadingCompleted() const { return scene && scene->sceneLoaded(); }
  void MoveTo(SceneType next);
  static void RunGC();
  void PauseApplication();
  void ResumeApplication();

  void onWake() override;
  void onBegin() override;
};

// The ambient light of a scene, and the name of another scene that is shown behind it.
class SceneSettings : public Component {
 public:
  Colour ambientColor;
  Text background = "";
  FIELDS(ambientColor, background)
  void Apply();

  void onWake() override;
  void onBegin() override { Apply(); }
};

class KelvoSystem : public Component {};  // marks the system object of a scene

}  // namespace Kelvo
