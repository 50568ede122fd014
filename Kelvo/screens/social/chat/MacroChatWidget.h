#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/screens/social/chat/MacroChatData.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class SmartGrid;

// Edits a macro. However the editor closes, the text is saved, unless the macro was deleted.
class MacroChatEditor : public WidgetBase {
 public:
  Live<TextInput> input;
  Live<Button> Btn_Confirm, Btn_Delete;
  Live<Button> Btn_Say;  // the background; sends the macro as it was before editing
  FIELDS(input, Btn_Confirm, Btn_Delete, Btn_Say)
  void plain(Node& node);

  void Set(const Text& text, Callback<Text> onChange, Callback<> onDelete);
  void onWake() override;
  void onDisable() override;
  void onDestroy() override;

 private:
  bool isClean() const;  // shows a toast if it returns false
  void confirm();
  void endTyping();
  void remove();
  void sendStored();

  Text stored_ = "";
  Callback<Text> onChange_;
  Callback<> onDelete_;
};

// A macro in the list. A press sends it; the last row adds a new one.
class MacroChatItem : public WidgetBase {
 public:
  Live<Node> messagePart;
  Live<Label> message;
  Live<Button> Btn_Edit, Btn_Add;
  FIELDS(messagePart, message, Btn_Edit, Btn_Add)
  void plain(Node& node);

  void Set(int idx, const Text& text, bool isAdd, Callback<int> onEdit, Callback<> onAdd);
  void onWake() override;

 private:
  void send();
  Text text_ = "";
};

// The list of the player's macros. All instances share the same data.
class MacroChatWidget : public WidgetBase {
 public:
  static constexpr int MaxMacroCount = 7;

  Live<SmartGrid> grid;
  Live<Button> Btn_Close;
  Live<MacroChatEditor> editor;
  FIELDS(grid, Btn_Close, editor)
  void plain(Node& node);

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  static void onSendMacro(int index);  // sends to the public channel

 private:
  void add();
  void edit(int index);
  void change(int index, const Text& text);
  void remove(int index);
  void save();

  static inline MacroChatData& data_ = resetAtStart();
};

}  // namespace Kelvo
