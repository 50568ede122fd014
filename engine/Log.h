#pragma once
#include <memory>

#include "engine/Base.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

ENUM(LogType, Error, Assert, Warning, Log, Exception);

// A line of a type that Logger doesn't have; the lines of Logger, the usual way into the log, come here as well. It is
// written to the console and told to the listeners of onLog. For every thread.
void log(LogType type, std::string_view text);

// Text, call stack (for errors) and type of each line, on the main thread. Lines from other threads, and from the
// listeners, come at the beginning of the next frame.
Event<Text, Text, LogType>& onLog();

// Makes the calling thread the one on which listeners are told.
void tellListenersHere();

// The console of Logger, so that all its lines come here.
std::shared_ptr<Logger::Output> console();

}  // namespace engine
