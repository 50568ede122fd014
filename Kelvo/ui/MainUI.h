#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace engine {
class Camera;
class Canvas;
}  // namespace engine
namespace KelvoBattleLib {
struct FieldData;
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class InfoBar;
class MainMenuWindow;
class MainUI;
class Modal;

// Something that waits for its turn to be shown over the game.
struct IPopupQueue : Object {
  virtual bool show(MainUI& ui) = 0;  // false while it can't start
  virtual void hide(MainUI& ui) = 0;
  virtual bool isCompleted(MainUI& ui) = 0;
};

// The frame around every field and dungeon. It outlives them.
class MainUI : public Component, public IReceiveFilter {
 public:
  static inline Live<MainUI> instance;

  Live<Canvas> mainCanvas;
  Live<Camera> uiCamera;
  Live<Node> hudTextRoot;
  Live<InfoBar> infoBar;
  Live<Modal> modal;
  int ChannelNumber = -1;  // of the field
  FIELDS(mainCanvas, uiCamera, hudTextRoot, infoBar, modal)

  // init once, then clear and reset with each stage that ends and begins.
  void init(Ptr<const FieldData> field);
  void clear();
  void reset(Ptr<const FieldData> field);
  Ptr<const FieldData> fieldData() const { return fieldData_; }
  bool clearing() const { return clearing_; }

  Live<MainMenuWindow> mainMenuWindow();  // loaded when it is missing
  Live<Node> dungeonUIPivot();
  // A new one of the class below that pivot.
  template <class T>
  Live<T> createDungeonUI() {
    auto made = createDungeonUI(typeName<T>());
    return made ? made->template get<T>() : nullptr;
  }
  bool isMainWndOpened() const;
  bool isIdle();
  void showUI();
  void hideUI();

  Ref<IPopupQueue> enqueue(Ref<IPopupQueue> entry);
  void clearPopupQueue();

  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  Live<Node> createDungeonUI(std::string_view name);
  Ptr<const FieldData> fieldData_;
  bool clearing_ = false;
};

}  // namespace Kelvo
