#pragma once
// The place that the game draws to: a window on the desktop, or none at all, with the same pixels.
// Open one for the life of the process: textures and shaders end with it.

#include <functional>
#include <memory>
#include <string>

#include "engine/render/texture.h"

union SDL_Event;
struct SDL_Window;

namespace engine {

enum class WindowMode { visible, headless };

class Window {
  public:
    // Null, with the reason in the log, when there is no display or no OpenGL ES 2.0.
    static std::unique_ptr<Window> open(const std::string& title, Size pixels, WindowMode mode);
    ~Window();

    SDL_Window* handle() const { return window_; }
    Size framePixels() const;
    // Hands over every event that has arrived since the last call.
    void poll(const std::function<void(const SDL_Event&)>& handle);
    void present();
    // What was drawn since the last present(): ask before the next one.
    Image readFrame() const;

  private:
    Window() = default;
    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
};

}  // namespace engine
