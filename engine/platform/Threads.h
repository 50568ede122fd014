#pragma once
#include <functional>

namespace engine {

// Runs `work` on the main thread at the start of the next frame. Thread-safe.
void postToMain(std::function<void()> work);

// Runs all functions posted to the main thread. Called each frame; functions posted meanwhile wait for the next one.
void runPosted();

// Runs `work` on a thread that reads and decodes files, one function after the other. It must not use game objects.
void runInBackground(std::function<void()> work);
// The same, on a thread that only decodes videos, so that they don't wait for files.
void runForVideos(std::function<void()> work);

}  // namespace engine
