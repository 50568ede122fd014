/*
 * Prints log lines to stderr and raises onLog() for them on a single thread. Lines of Logger come
 * in through Console, others through log(), and all end in write(). Where write() can't notify
 * listeners at once, it posts the event to the main thread, which raises it when it runs posted
 * work.
 */
#include "engine/Log.h"

#include <cstdio>

#include "engine/platform/Threads.h"

namespace engine {

namespace {

// True only on a thread that called notifyListenersOnThisThread(), and false there while listeners
// run. Without that gap, a listener that logs would call itself without end.
thread_local bool listenersAreHere = false;

void write(LogType type, Text text, Text stack) {
  auto level = type == LogType::Log ? Logger::Normal : type == LogType::Warning ? Logger::Warning : Logger::Failure;
  fprintf(stderr, "%s%s\n%s", Logger::stamp(level).c_str(), text.c_str(),
          type == LogType::Exception ? stack.c_str() : "");
  if (!listenersAreHere) {
    postToMain([=] { onLog().raise(text, stack, type); });
    return;
  }
  listenersAreHere = false;  // lines logged by the listeners wait for the next frame
  onLog().raise(text, stack, type);
  listenersAreHere = true;
}

struct Console : Logger::Output {
  void printLine(std::string_view line, Logger::Level level) override {
    // Indexed by level, so the order has to match Logger::Level.
    constexpr LogType types[] = {LogType::Log, LogType::Warning, LogType::Error};
    log(types[level], line);
  }
  void printException(std::string_view, const std::exception_ptr& failure, std::string_view message) override {
    auto text = messageOf(failure);
    if (!message.empty()) text.append(" (").append(message).append(")");
    if (auto cause = causeOf(failure)) text += ", after: " + messageOf(cause);
    write(LogType::Exception, text, stackOf(failure));
  }
};

}  // namespace

void log(LogType type, std::string_view text) {
  bool failed = type != LogType::Log && type != LogType::Warning;
  // The Error is never thrown; it only supplies the current call stack.
  write(type, text, failed ? Error("").stack() : "");
}

Event<Text, Text, LogType>& onLog() {
  // Never deleted, so it can still be used while other static objects are destroyed at exit.
  static auto& event = *new Event<Text, Text, LogType>;
  return event;
}

void notifyListenersOnThisThread() { listenersAreHere = true; }

std::shared_ptr<Logger::Output> console() { return std::make_shared<Console>(); }

}  // namespace engine
