#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class NotifierWidget;

// Counts what waits for the player in one feature.
struct Notifier : Object {
  virtual int check() = 0;
  static inline uint64_t teamId = 0;  // of the signed-in character
};

// The badges on buttons, and what they count.
class NotifierManager {
 public:
  ENUM(NotifyType, EventData, Chat, Whisper, Collection, Craft, Achievement, Mission, Mail, IngamePush, Skill,
       DeprecatedPassiveSkill, Job, Mastery, Pet, Vehicle, Combine, EventAchievement, EventPremiumPass, Warehouse,
       Fieldguide, FamilyChat);

  static void StaticInit();
  static void init();
  static void registerNotifier(NotifyType type, Ref<Notifier> notifier);
  static void RegisterWidget(NotifyType type, NotifierWidget& widget);
  static int check(const List<NotifyType>& types);  // of the first type that has anything
  static void Notify(NotifyType type);              // the state behind it has changed
  static void Clear();
};

// A badge. It hides itself while there is nothing to tell, and still hears of changes.
class NotifierWidget : public Component {
 public:
  Live<Label> tmp_countLabel;
  Live<Node> notifyIcon;  // its own node when there is none
  List<NotifierManager::NotifyType> types = empty;
  FIELDS(tmp_countLabel, notifyIcon, types)
  static void plain(Node& node);

  void Register();  // also before it starts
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

// A mark that templates switch.
class NotifyAlertWidget : public WidgetBase {};

// The ids of one kind that the character on this device has got and not looked at yet:
//   LocalSavedNotifier::of<ItemSchema>().Read(id);
class LocalSavedNotifier : public Notifier {
 public:
  static constexpr char idSplitToken = ';';

  template <class T>
  static LocalSavedNotifier& of() {
    return of(typeName<T>());
  }
  static void RemoveSaved(uint64_t teamId, std::string_view type);  // with the character

  int check() override { return GetCount(); }
  int GetCount();
  bool Check(const Text& id);
  bool CheckCategory(const Text& category);  // whether any id begins with it
  void AddNew(const Text& id);
  void Read(const Text& id);
  void RegisterWidget(NotifierWidget& widget);
  void InvalidateWidgets();

 private:
  friend class NotifierManager;
  static LocalSavedNotifier& of(std::string_view type);
  static Dict<std::string, Ref<LocalSavedNotifier>>& all();
  static Text BuildKey(uint64_t teamId, std::string_view type);
  Set<Text>& ids();  // of the character that is signed in now
  void Save();

  std::string type_;
  uint64_t loadedTeamId_ = 0;
  Set<Text> cachedSet_;  // absent until it is loaded
  std::vector<Live<NotifierWidget>> widgets_;
};

// Badges over these ids: of all, of those that begin alike, and of a single one.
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
