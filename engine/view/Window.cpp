#include "engine/view/Window.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Mouse.h"
#include "engine/play/Speaker.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/StrayTap.h"
#include "engine/ui/TextInput.h"
#include "engine/view/Camera.h"
#include "engine/view/gl/Gl.h"
#include "engine/view/gl/Painter.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"

namespace engine {

namespace {

Painter* shown = nullptr;

// Returns the game's key for an SDL key code, or Key::None.
Key keyOf(SDL_Keycode code) {
  if (code >= SDLK_a && code <= SDLK_z) return Key(int(Key::A) + code - SDLK_a);
  if (code >= SDLK_0 && code <= SDLK_9) return Key(int(Key::Digit0) + code - SDLK_0);
  constexpr std::pair<SDL_Keycode, Key> keys[] = {
      {SDLK_ESCAPE, Key::Back},
      {SDLK_AC_BACK, Key::Back},
      {SDLK_RETURN, Key::Enter},
      {SDLK_KP_ENTER, Key::Enter},
      {SDLK_BACKSPACE, Key::Backspace},
      {SDLK_DELETE, Key::Delete},
      {SDLK_TAB, Key::Tab},
      {SDLK_SPACE, Key::Space},
      {SDLK_LEFT, Key::Left},
      {SDLK_RIGHT, Key::Right},
      {SDLK_UP, Key::Up},
      {SDLK_DOWN, Key::Down},
      {SDLK_HOME, Key::Home},
      {SDLK_END, Key::End},
      {SDLK_LSHIFT, Key::Shift},
      {SDLK_RSHIFT, Key::Shift},
      {SDLK_LCTRL, Key::Control},
      {SDLK_RCTRL, Key::Control},
      {SDLK_LEFTBRACKET, Key::LeftBracket},
      {SDLK_RIGHTBRACKET, Key::RightBracket},
      {SDLK_BACKQUOTE, Key::BackQuote},
      {SDLK_KP_PLUS, Key::KeypadPlus},
      {SDLK_KP_MINUS, Key::KeypadMinus},
  };
  for (auto& [from, to] : keys)
    if (from == code) return to;
  return Key::None;
}

// Shows the phone's keyboard while a text field is being edited, without covering the field.
void followTyping(SDL_Window* window) {
  auto fingers = EventSystem::current();
  auto control = fingers ? fingers->selected() : nullptr;
  auto field = control ? control->get<TextInput>() : nullptr;
  bool typing = field && field->isEditing();
  if (typing) {
    auto corners = field->node().rect()->worldCorners();  // clockwise from the lower left corner
    auto canvas = field->node().getAbove<Canvas>();
    auto camera = canvas ? canvas->viewCamera() : nullptr;
    auto seen = [&](const Vector3& corner) { return Vector2(camera ? camera->worldToScreen(corner) : corner); };
    auto low = seen(corners[0]), high = seen(corners[2]);
    int width, height;
    SDL_GetWindowSize(window, &width, &height);
    auto scale = Vector2(float(width), float(height)) / screen.size();  // window units may be several pixels
    SDL_Rect place{int(low.x * scale.x), int(float(height) - high.y * scale.y), int((high.x - low.x) * scale.x),
                   int((high.y - low.y) * scale.y)};
    SDL_SetTextInputRect(&place);
  }
  if (typing == (SDL_IsTextInputActive() == SDL_TRUE)) return;
  typing ? SDL_StartTextInput() : SDL_StopTextInput();
}

// Keeps the frame rate, and spreads the frames evenly over the refreshes of the display.
class FrameClock {
 public:
  explicit FrameClock(SDL_Window* window) : window_(window) {}

  void waitForNext() {
    int rate = std::max(1, application().frameRate);
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window_), &mode);
    int refreshes = std::max(1, (mode.refresh_rate + 1) / rate);  // per frame
    if (std::exchange(refreshes_, refreshes) != refreshes && SDL_GL_GetSwapInterval() > 0)
      SDL_GL_SetSwapInterval(refreshes);
    // If the display isn't faster than the frame rate, it limits the rate by itself. Waiting for the full time would
    // miss a refresh now and then.
    bool limited = mode.refresh_rate > 0 && mode.refresh_rate <= rate + 1;
    auto time = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>((limited ? 0.95 : 1) / rate));
    next_ = std::max(next_ + time, Clock::now() - time);  // a late frame doesn't delay the following ones
    std::this_thread::sleep_until(next_);
  }

 private:
  using Clock = std::chrono::steady_clock;
  SDL_Window* window_;
  int refreshes_ = 1;
  Clock::time_point next_ = Clock::now();
};

// Notices when the computer runs out of memory, which SDL only reports on phones.
class MemoryWatch {
 public:
  // Returns true once, until there is enough memory again.
  bool isNewlyLow() {
    if (Clock::now() < next_) return false;
    next_ = Clock::now() + std::chrono::seconds(2);
    constexpr float low = 0.05f, enough = 0.1f;
    float free = device().freeMemory();
    bool wasLow = std::exchange(isLow_, free < (isLow_ ? enough : low));
    return isLow_ && !wasLow;
  }

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point next_ = Clock::now();
  bool isLow_ = false;
};

}  // namespace

WindowOptions WindowOptions::read(int count, char** args, std::initializer_list<std::string_view> others) {
  WindowOptions options;
  for (int i = 1; i < count; ++i) {
    std::string_view option = args[i];
    auto value = [&]() -> std::string_view {
      if (++i >= count) throw Error(format("{0} needs a value", option));
      return args[i];
    };
    if (option == "--headless") {
      options.headless = true;
    } else if (option == "--times") {
      options.times = true;
    } else if (option == "--shot") {
      options.shot = value();
    } else if (option == "--after") {
      auto text = value();
      if (!tryParse(text, options.after) || !(options.after >= 0))
        throw Error(format("--after takes a number of seconds, not \"{0}\"", text));
    } else if (option == "--size") {
      auto text = value();
      auto cross = text.find('x');
      if (cross == text.npos || !tryParse(text.substr(0, cross), options.width) ||
          !tryParse(text.substr(cross + 1), options.height) || options.width < 1 || options.height < 1 ||
          options.width > 16384 || options.height > 16384)
        throw Error(format("--size takes a size such as 1280x720, not \"{0}\"", text));
    } else if (option.starts_with("--") && std::ranges::find(others, option) == others.end()) {
      throw Error(format("unknown option {0}", option));
    }
  }
  return options;
}

struct Window::Parts {
  explicit Parts(const WindowOptions& options) {
    if (options.headless) SDL_SetHint("SDL_VIDEODRIVER", "offscreen");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // otherwise, it also leaves the game
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");      // the input method shows the letters that it composes
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) fail("No display is available");
    if (!options.headless && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
      SDL_QuitSubSystem(SDL_INIT_VIDEO);
      throw DisplayError("No display is available; use --headless to run without one");
    }
    // Without a window, as in tests, the game is drawn as on phones. The windows of computers prefer OpenGL 3.3, since
    // some drivers show wrong colours with OpenGL ES.
    if (!open(options, options.headless) && !open(options, !options.headless))
      fail("The graphics driver has neither OpenGL 3.3 nor OpenGL ES 3.0");
    // The driver stays loaded until the program ends, since loading it is slow and unloading leaks memory.
    [[maybe_unused]] static const int loaded = SDL_GL_LoadLibrary(nullptr);
    SDL_GL_SetSwapInterval(options.headless ? 0 : 1);
    start();
  }
  ~Parts() {
    shown = nullptr;
    painter.reset();
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    SDL_DestroyWindow(window);
  }
  // Starts to draw with a new context.
  void start() {
    openGl();
    painter = std::make_unique<Painter>();
    shown = painter.get();
  }
  // Opens a window with OpenGL ES 3.0, which phones have, or with OpenGL 3.3. Returns false if the driver lacks it.
  bool open(const WindowOptions& options, bool es) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, es ? SDL_GL_CONTEXT_PROFILE_ES : SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, es ? 0 : 3);
    if (es)  // otherwise, phones choose the fewest bits per colour that they have, which shows in gradients
      for (auto size : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE}) SDL_GL_SetAttribute(size, 8);
    auto flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                              options.height, unsigned(flags));
    if (window && !SDL_GL_CreateContext(window)) SDL_DestroyWindow(std::exchange(window, nullptr));
    return window;
  }
  [[noreturn]] static void fail(const char* what) { throw DisplayError(format("{0}: {1}", what, SDL_GetError())); }

  SDL_Window* window = nullptr;
  std::unique_ptr<Painter> painter;
};

Window::Window(Engine& engine, const WindowOptions& options) : engine_(engine), options_(options) {
  parts_ = std::make_unique<Parts>(options);
  SDL_GL_GetDrawableSize(parts_->window, &screen.width, &screen.height);
  auto text = [](GLenum name) { return reinterpret_cast<const char*>(gl.GetString(name)); };
  GLint kilobytes = 0;  // remains 0 if the driver doesn't tell
  gl.GetIntegerv(GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX, &kilobytes);
  device().graphics = {glVersion(), text(GL_RENDERER), text(GL_VENDOR), kilobytes / 1024, 35};
  setScreenCapture([] { return shown ? shown->read() : nullptr; });
  Texture::readTarget = [](const Texture& target) { return surfaceOf(target).read(); };
  engine_.draw = [this] { draw(); };
  if (!options.headless) speaker::open();
}

Window::~Window() {
  if (!options_.headless) speaker::close();
  engine_.draw = nullptr;
  setScreenCapture(nullptr);
  Texture::readTarget = nullptr;
}

void Window::draw() {
  auto& painter = *parts_->painter;
  painter.paint();
  followTyping(parts_->window);
  // Without a window, nothing else ends a frame, and the driver would queue them all.
  if (options_.headless) return gl.Finish();
  painter.copyTo(0);
  SDL_GL_SwapWindow(parts_->window);
}

void Window::processEvents() {
  int windowWidth, windowHeight;
  SDL_GetWindowSize(parts_->window, &windowWidth, &windowHeight);
  auto place = [&](float x, float y) { return Vector2(x, 1 - y) * screen.size(); };
  auto mouse = [&](int x, int y) { return place(float(x) / float(windowWidth), float(y) / float(windowHeight)); };
  // Maps the arbitrary finger ids of SDL to small numbers for the game.
  static std::map<SDL_FingerID, int> fingers;
  auto& input = engine::input();

  for (SDL_Event event; SDL_PollEvent(&event);) {
    switch (event.type) {
      case SDL_QUIT:
        application().quitting = true;
        break;
      case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
          SDL_GL_GetDrawableSize(parts_->window, &screen.width, &screen.height);
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) engine_.onFocus.raise(true);
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) engine_.onFocus.raise(false);
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) engine_.pause(paused_ = true);
        if (event.window.event == SDL_WINDOWEVENT_RESTORED && paused_) engine_.pause(paused_ = false);
        break;
      case SDL_RENDER_DEVICE_RESET:  // a phone has dropped the context in the background, and created another one
        parts_->start();
        engine_.onContextLost.raise();
        break;
      case SDL_APP_LOWMEMORY:
        engine_.onLowMemory.raise();
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        if (event.button.which == SDL_TOUCH_MOUSEID) break;
        if (event.button.button == SDL_BUTTON_RIGHT)
          event.type == SDL_MOUSEBUTTONDOWN ? input.keyDown(rightMouseButton) : input.keyUp(rightMouseButton);
        if (event.button.button != SDL_BUTTON_LEFT) break;
        event.type == SDL_MOUSEBUTTONDOWN ? input.keyDown(leftMouseButton) : input.keyUp(leftMouseButton);
        if (event.type == SDL_MOUSEBUTTONDOWN)
          input.fingerDown(0, mouse(event.button.x, event.button.y));
        else
          input.fingerUp(0, mouse(event.button.x, event.button.y));
        break;
      case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID) input.fingerMove(0, mouse(event.motion.x, event.motion.y));
        break;
      case SDL_MOUSEWHEEL:
        wheel.turn(event.wheel.preciseY);
        break;
      case SDL_FINGERDOWN: {
        int number = 0;
        for (auto& [id, taken] : fingers) number = std::max(number, taken + 1);
        fingers[event.tfinger.fingerId] = number;
        input.fingerDown(number, place(event.tfinger.x, event.tfinger.y));
        break;
      }
      case SDL_FINGERMOTION:
        input.fingerMove(fingers[event.tfinger.fingerId], place(event.tfinger.x, event.tfinger.y));
        break;
      case SDL_FINGERUP:
        input.fingerUp(fingers[event.tfinger.fingerId], place(event.tfinger.x, event.tfinger.y));
        fingers.erase(event.tfinger.fingerId);
        break;
      case SDL_KEYDOWN:
      case SDL_KEYUP: {
        bool paste = event.key.keysym.sym == SDLK_v && (event.key.keysym.mod & KMOD_CTRL);
        auto key = paste ? Key::Paste : keyOf(event.key.keysym.sym);
        if (key == Key::None) break;
        if (event.type == SDL_KEYDOWN)
          input.keyDown(key);
        else
          input.keyUp(key);
        break;
      }
      case SDL_TEXTINPUT:
        input.type(event.text.text);
        break;
      default:
        break;
    }
  }
}

void Window::run() {
  using Clock = std::chrono::steady_clock;
  auto seconds = [](auto time) { return std::chrono::duration<double>(time).count(); };
  auto start = Clock::now(), lastReport = start;
  FrameClock frameClock(parts_->window);
  MemoryWatch memory;
  double work = 0, longest = 0;
  int frames = 0;
  StrayTap::pause = 0.3;
  while (!application().quitting) {
    auto begin = Clock::now();
    processEvents();
    if (paused_) {  // as on a phone, where the game doesn't run in the background
      SDL_WaitEventTimeout(nullptr, 1000);
      continue;
    }
    if (memory.isNewlyLow()) engine_.onLowMemory.raise();
    if (application().keepScreenOn == (SDL_IsScreenSaverEnabled() == SDL_TRUE))
      application().keepScreenOn ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    engine_.step();
    auto end = Clock::now();
    double took = seconds(end - begin);
    work += took;
    longest = std::max(longest, took);
    ++frames;
    if (options_.times && seconds(end - lastReport) >= 1) {
      auto line =
          format("{0} frames, {1:0.0} ms each, the longest {2:0.0} ms\n", frames, work / frames * 1000, longest * 1000);
      fputs(line.c_str(), stdout);
      fflush(stdout);
      lastReport = end;
      work = longest = 0;
      frames = 0;
    }
    if (!options_.shot.empty() && seconds(end - start) >= options_.after) {
      files::write(options_.shot, parts_->painter->read()->toPng());
      return;
    }
    frameClock.waitForNext();
  }
  engine_.onQuit.raise();
}

}  // namespace engine
