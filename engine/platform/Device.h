#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

// Name, version and frame rate of the program, set at its start. `quitting` ends the main loop.
struct Application {
  Text id = "game";
  Text version = "0";
  int frameRate = 60;
  bool keepScreenOn = false;
  bool quitting = false;
};
Application& application();

ENUM(NetworkKind, None, Mobile, Local);  // how the internet is reached
ENUM(Charge, Unknown, Charging, Discharging, Full);

// Known once something draws.
struct GraphicsCard {
  Text api = "None";
  Text name = "None";
  Text vendor = "None";
  int memoryMb = 0;
  int shaderLevel = 0;  // 35 for shader model 3.5
};

// The pixels along each edge of the screen that a notch or a round corner hides.
struct ScreenInsets {
  float left = 0, bottom = 0, right = 0, top = 0;
};

// The device at hand; this class is the plain desktop form.
class Device : public Object {
 public:
  GraphicsCard graphics;

  virtual Text model() const;
  virtual Text system() const;
  virtual int androidSdkLevel() const { return 0; }  // 0 for other systems
  virtual Text processor() const;
  virtual int memoryMb() const;
  virtual Secret<Text> id() const;  // the same in every run
  virtual Text locale() const;      // "en-US"
  virtual Text timeZone() const;    // "Europe/Berlin"

  virtual float battery() const;  // 0 to 1; 1 without a battery
  virtual Charge charge() const;
  virtual NetworkKind network() const;
  virtual ScreenInsets insets() const { return {}; }
  virtual void hideNavigationBar() {}  // of a phone, which comes back by itself

  virtual Text clipboard() const;
  virtual void setClipboard(const Text& text);
  virtual void openAddress(const Text& address);
  virtual bool canVibrate() const { return false; }
  virtual void vibrate(int64_t /*milliseconds*/) {}
  // Milliseconds of rest and of vibration by turns, again from the place `repeat` on; -1 for once.
  virtual void vibrate(const List<int64_t>& /*pattern*/, int /*repeat*/) {}
  virtual void stopVibration() {}
  // An empty text when the device has none, or its owner refuses.
  virtual void askAdvertisingId(Callback<Text> reply);

 private:
  Text copied_ = empty;  // while no window is open
};

Device& device();
void setDevice(Ref<Device> device);

}  // namespace engine
