#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/core/scenes/SceneType.h"

namespace Kelvo {

// Base of what happens in a scene; it stands below the node of a UnifiedSceneManager.
class UnifiedSceneBase : public Component {
 public:
  virtual SceneType sceneType() const = 0;
  virtual bool autoTeamSelect() const { return true; }
  // Builds the scene, and decides when to run the callback that was left for it, if there is one.
  virtual Routine onPreLoad(Callback<> postloadCallback) = 0;
  virtual void onPostLoad() = 0;  // once that is done
  virtual void onLeave(SceneType next);
  virtual void PauseApplication() {}
  virtual void ResumeApplication() {}

  void Load(Callback<> postloadCallback);
  // The loading picture goes when the scene says so, whether or not the two steps above are over.
  void setSceneLoaded(float timer = 0);
  bool sceneLoaded() const { return sceneLoaded_; }

 private:
  Routine DoLoad(Callback<> postloadCallback);
  Routine setLoadedLater(float timer);
  bool sceneLoaded_ = false;
};

class UnifiedSceneManager : public Component {
 public:
  Live<UnifiedSceneBase> scene;  // the first one below when the scene names none
  FIELDS(scene)

  static inline Callback<> postLoadCallback;  // for the next scene alone

  static Live<UnifiedSceneManager> instance();  // of the open scenes; the loading scene has none
  bool loadingCompleted() const { return scene && scene->sceneLoaded(); }
  void MoveTo(SceneType next);
  static void RunGC();
  void PauseApplication();
  void ResumeApplication();

  void onWake() override;
  void onBegin() override;
};

// The light that a scene has everywhere.
class SceneSettings : public Component {
 public:
  Colour ambientColor;
  FIELDS(ambientColor)
  void Apply();

  void onWake() override;
  void onBegin() override { Apply(); }
};

class KelvoSystem : public Component {};  // marks a scene's system object

}  // namespace Kelvo
