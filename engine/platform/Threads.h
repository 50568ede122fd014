#pragma once
#include <functional>

namespace engine {

// Runs on the main thread at the beginning of the next frame. For every thread.
void postToMain(std::function<void()> work);

// Work posted to the main thread, which a frame does first. What is posted meanwhile waits for the next frame.
void runPosted();

// Runs on a thread that reads and decodes files, one piece after the other. To be kept free of the game's objects.
void runInBackground(std::function<void()> work);

}  // namespace engine
