#pragma once
#include <memory>

#include "engine/Base.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

ENUM(LogType, Error, Assert, Warning, Log, Exception);

// Writes a line to the console and passes it to the listeners of onLog(). Use Logger instead, whose lines end up here,
// too, unless it lacks the type. Thread-safe.
void log(LogType type, std::string_view text);

// Raised on the main thread for each line, with its text, call stack (for errors) and type. Lines from other threads
// and from listeners are delayed until the start of the next frame.
Event<Text, Text, LogType>& onLog();

// Makes the calling thread the one that notifies listeners.
void notifyListenersOnThisThread();

// Returns an output for Logger that passes all its lines to log().
std::shared_ptr<Logger::Output> console();

}  // namespace engine
