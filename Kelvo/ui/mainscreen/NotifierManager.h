#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class NotifierWidget;

// Counts the pending notifications of one feature.
struct Notifier : Object {
  virtual int check() = 0;
  static inline uint64_t& teamId = resetAtStart(0);  // id of the signed-in character
};

// Updates the notification badges on buttons.
class NotifierManager {
 public:
  ENUM(NotifyType, EventData, Chat, Whisper, Collection, Craft, Achievement, Mission, Mail, IngamePush, Skill,
       DeprecatedPassiveSkill, Job, Mastery, Pet, Vehicle, Combine, EventAchievement, EventPremiumPass, Warehouse,
       Fieldguide, FamilyChat);

  static void init();
  static void registerNotifier(NotifyType type, Ref<Notifier> notifier);
  static void RegisterWidget(NotifyType type, NotifierWidget& widget);
  static int check(const List<NotifyType>& types);  // the count of the first type that isn't 0
  static void Notify(NotifyType type);              // call it when the state behind this type has changed
  static void Clear();
};

// A notification badge. It is hidden while its count is 0, but still updated.
class NotifierWidget : public Component {
 public:
  Live<Label> tmp_countLabel;
  Live<Node> notifyIcon;  // defaults to its own node
  List<NotifierManager::NotifyType> types = empty;
  FIELDS(tmp_countLabel, notifyIcon, types)
  void plain(Node& node);

  void Register();  // may be called before onBegin()
  virtual int Check();
  virtual void Invalidate();
  virtual void SetOff();
  virtual void DoRegister();

  void onBegin() override { Register(); }

 protected:
  bool registered_ = false;

 private:
  Node& icon() const { return notifyIcon ? *notifyIcon : node(); }
};

// A mark that is shown and hidden by templates.
class NotifyAlertWidget : public WidgetBase {};

// The ids of new things that the character hasn't looked at yet, stored on this device:
//   LocalSavedNotifier::of<ItemSchema>().Read(id);
class LocalSavedNotifier : public Notifier {
 public:
  static constexpr std::string_view idSplitToken = ";";

  template <class T>
  static LocalSavedNotifier& of() {
    return of(typeName<T>());
  }
  static void RemoveSaved(uint64_t teamId, std::string_view type);  // call it when the character is deleted

  int check() override { return GetCount(); }
  int GetCount();
  bool Check(const Text& id);
  bool CheckCategory(const Text& category);  // whether any id begins with `category`
  void AddNew(const Text& id);
  void Read(const Text& id);
  void RegisterWidget(NotifierWidget& widget);
  void InvalidateWidgets();

 private:
  friend class NotifierManager;
  static LocalSavedNotifier& of(std::string_view type);
  static Dict<std::string, Ref<LocalSavedNotifier>>& all();
  static Text BuildKey(uint64_t teamId, std::string_view type);
  Set<Text>& ids();  // ids of the signed-in character
  void Save();

  std::string type_;
  uint64_t loadedTeamId_ = 0;
  Set<Text> cachedSet_;  // absent until it is loaded
  std::vector<Live<NotifierWidget>> widgets_;
};

// Badges for these ids: for all of them, for a category, and for a single one.
template <class T>
class LocalSavedNotifierWidgetBase : public NotifierWidget {
 public:
  void DoRegister() override { LocalSavedNotifier::of<T>().RegisterWidget(*this); }
};
template <class T>
class LocalSavedNotifierRootWidget : public LocalSavedNotifierWidgetBase<T> {
 public:
  int Check() override { return LocalSavedNotifier::of<T>().GetCount(); }
};
template <class T>
class LocalSavedNotifierCategoryWidget : public LocalSavedNotifierWidgetBase<T> {
 public:
  virtual Text category() const = 0;
  int Check() override { return LocalSavedNotifier::of<T>().CheckCategory(category()); }
};
template <class T>
class LocalSavedNotifierWidget : public LocalSavedNotifierWidgetBase<T> {
 public:
  virtual Text id() const = 0;
  int Check() override { return LocalSavedNotifier::of<T>().Check(id()); }
};

}  // namespace Kelvo
