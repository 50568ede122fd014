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

ENUM(NetworkKind, None, Mobile, Local);  // type of the internet connection
ENUM(Charge, Unknown, Charging, Discharging, Full);

// Set when a window opens.
struct GraphicsCard {
  Text api = "None";
  Text name = "None";
  Text vendor = "None";
  int memoryMb = 0;
  int shaderLevel = 0;  // 35 for shader model 3.5
};

// Pixels along each edge of the screen that a notch or a rounded corner hides.
struct ScreenInsets {
  float left = 0, bottom = 0, right = 0, top = 0;
};

// The current device. This class is the desktop implementation.
class Device : public Object {
 public:
  GraphicsCard graphics;

  virtual Text model() const;
  virtual Text system() const;
  virtual int androidSdkLevel() const { return 0; }  // 0 for other systems
  virtual Text processor() const;
  virtual int memoryMb() const;
  virtual float freeMemory() const;  // fraction of the memory that programs can still use
  virtual Secret<Text> id() const;   // the same in every run
  virtual Text locale() const;       // "en-US"
  virtual Text timeZone() const;     // "Europe/Berlin"

  virtual float battery() const;  // 0 to 1; 1 without a battery
  virtual Charge charge() const;
  virtual NetworkKind network() const;
  virtual ScreenInsets insets() const { return {}; }
  virtual void hideNavigationBar() {}  // on a phone, where the bar reappears by itself

  virtual Text clipboard() const;
  virtual void setClipboard(const Text& text);
  virtual void openAddress(const Text& address);
  virtual bool canVibrate() const { return false; }
  virtual void vibrate(int64_t /*milliseconds*/) {}
  // `pattern` alternates between pauses and vibrations in milliseconds. It repeats from the index `repeat`, or plays
  // once if that is -1.
  virtual void vibrate(const List<int64_t>& /*pattern*/, int /*repeat*/) {}
  virtual void stopVibration() {}
  // The reply is empty if the device has no advertising id, or its owner refuses to share it.
  virtual void requestAdvertisingId(Callback<Text> reply);

 private:
  Text copied_ = empty;  // clipboard while no window is open
};

Device& device();
void setDevice(Ref<Device> device);

}  // namespace engine
