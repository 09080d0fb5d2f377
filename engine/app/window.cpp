/*
 * Opens an SDL window with an OpenGL ES 2.0 context and shows the game's frame in it, scaled and
 * centred. arrange() works out where the frame lies, tells the renderer and keeps the place in
 * shown_; poll() uses the same place to turn mouse and finger events into frame positions. SDL
 * counts the starts of its video subsystem, so each successful one here is matched by a quit, in
 * the destructor once a Window exists.
 */
#include "engine/app/window.h"

#include <SDL.h>
#include <dlfcn.h>
#include <link.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/render/renderer.h"

namespace engine {
namespace {

// SDL uses these values when it creates the window and the context, so they must be set before
// both.
void requestContext() {
    constexpr struct {
        SDL_GLattr attribute;
        int value;
    } wanted[] = {
        {SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
        {SDL_GL_CONTEXT_MAJOR_VERSION, 2},
        {SDL_GL_CONTEXT_MINOR_VERSION, 0},
        {SDL_GL_STENCIL_SIZE, 0},  // see Renderer::beginMask()
        {SDL_GL_DEPTH_SIZE, 0},
        {SDL_GL_DOUBLEBUFFER, 1},
    };
    for (const auto& entry : wanted) SDL_GL_SetAttribute(entry.attribute, entry.value);
}

// The graphics driver would be unloaded with the window; what it leaks could then not be told from our own.
int keepLoaded(dl_phdr_info* library, size_t, void*) {
    // RTLD_NOLOAD touches only what is loaded already, and RTLD_NODELETE then keeps it for good.
    // The main program has an empty name and is passed over.
    if (*library->dlpi_name) dlopen(library->dlpi_name, RTLD_NOW | RTLD_NOLOAD | RTLD_NODELETE);
    return 0;
}

// Smaller in the same shape where the screen has no room for it.
Size fitted(Size pixels) {
    const Size room = Window::room();
    if (room.width <= 0 || room.height <= 0) return pixels;
    // The 1 keeps a small frame from being enlarged. A frame of 2048x1536 with room for 1920x1000
    // gets the scale 0.651, about 1333x1000.
    const float scale = std::min({1.0f, room.width / pixels.width, room.height / pixels.height});
    return {pixels.width * scale, pixels.height * scale};
}

// Without a display the library falls back to drivers on which a game would run unseen for ever.
bool showsWindows(const std::string& driver) {
    return driver != "offscreen" && driver != "dummy" && driver != "evdev";
}

}  // namespace

std::unique_ptr<Window> Window::open(const std::string& title, Size frame, WindowMode mode) {
    // The driver is chosen when the subsystem starts, so the hint has to come first.
    if (mode == WindowMode::headless) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        logf("window: no display: %s", SDL_GetError());
        return nullptr;
    }
    if (mode != WindowMode::headless && !showsWindows(SDL_GetCurrentVideoDriver())) {
        log("window: no display: set DISPLAY or WAYLAND_DISPLAY, or play by script without a window");
        // No Window exists yet whose destructor would do this.
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    std::unique_ptr<Window> window(new Window);
    requestContext();
    window->frame_ = frame;
    const Size size = mode == WindowMode::headless ? frame : fitted(frame);
    window->window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                       static_cast<int>(size.width), static_cast<int>(size.height),
                                       SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    if (window->window_) window->context_ = SDL_GL_CreateContext(window->window_);
    // Catches a failed window too, as the context then stays null. The destructor cleans up
    // whichever half was made.
    if (!window->context_) {
        logf("window: no OpenGL ES 2.0: %s", SDL_GetError());
        return nullptr;
    }
    SDL_GL_SetSwapInterval(0);  // the main loop keeps the pace
    // Only now, with the context made, are the driver's libraries loaded and there to be kept.
    dl_iterate_phdr(keepLoaded, nullptr);
    window->arrange();
    return window;
}

Window::~Window() {
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// Works before any window is open. If the bounds cannot be had they stay zero, and fitted() leaves
// the size alone.
Size Window::room() {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return {};
    SDL_Rect bounds{};
    SDL_GetDisplayUsableBounds(0, &bounds);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return {static_cast<float>(bounds.w), static_cast<float>(bounds.h)};
}

// A frame of 1024x768 in a window of 1600x900 gets the scale 1.172: it is shown as 1200x900, with
// borders of 200 to the left and right.
void Window::arrange() {
    int width = 0, height = 0;
    SDL_GetWindowSize(window_, &width, &height);
    size_ = {static_cast<float>(width), static_cast<float>(height)};
    const float scale = std::min(size_.width / frame_.width, size_.height / frame_.height);
    const Size shown{frame_.width * scale, frame_.height * scale};
    shown_ = {Vec2{(size_.width - shown.width) / 2, (size_.height - shown.height) / 2}, shown};
    renderer().placeFrame(size_ == frame_ ? Size() : frame_, shown_);
}

void Window::poll(const std::function<void(const SDL_Event&)>& handle) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        // Comes before moveToFrame(), so that later events in the queue are already measured by
        // the new size.
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) arrange();
        moveToFrame(event);
        handle(event);
    }
}

// Mouse places are window pixels and become frame pixels: with borders of 200 and a frame of 1024
// shown 1200 wide, x 800 becomes about 512. On a border the result lies outside the frame: x 100
// gives -85. The relative motion of the mouse stays in window pixels.
void Window::moveToFrame(SDL_Event& event) const {
    const float scale = frame_.width / shown_.size.width;
    const auto move = [&](int& x, int& y) {
        x = static_cast<int>((static_cast<float>(x) - shown_.left()) * scale);
        y = static_cast<int>((static_cast<float>(y) - shown_.bottom()) * scale);
    };
    switch (event.type) {
        case SDL_MOUSEMOTION:
            return move(event.motion.x, event.motion.y);
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return move(event.button.x, event.button.y);
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            // SDL gives fingers as fractions of the window; they become fractions of the frame,
            // below 0 or above 1 on a border.
            event.tfinger.x = (event.tfinger.x * size_.width - shown_.left()) / shown_.size.width;
            event.tfinger.y = (event.tfinger.y * size_.height - shown_.bottom()) / shown_.size.height;
            return;
        default:
            return;
    }
}

void Window::present() { SDL_GL_SwapWindow(window_); }

Image Window::readFrame() const {
    const Size size = framePixels();
    return readPixels(static_cast<int>(size.width), static_cast<int>(size.height));
}

}  // namespace engine
