#pragma once
// The place that the game draws to: a window on the desktop, or none at all, with the same pixels.
// Open one for the life of the process: textures and shaders end with it.
// The game's frame keeps its size. A window of another one shows it as large as it fits, between borders.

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
    static std::unique_ptr<Window> open(const std::string& title, Size frame, WindowMode mode);
    // What the desktop leaves for windows; nothing when there is no display.
    static Size room();
    ~Window();

    SDL_Window* handle() const { return window_; }
    Size framePixels() const { return frame_; }
    // Hands over every event that has arrived since the last call, with its place in the frame.
    void poll(const std::function<void(const SDL_Event&)>& handle);
    void present();
    // What was drawn since the last present(): ask before the next one.
    Image readFrame() const;

  private:
    Window() = default;
    void arrange();
    void moveToFrame(SDL_Event& event) const;
    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    Size frame_, size_;
    Rect shown_;  // the frame in the window, from either edge
};

}  // namespace engine
