#include "engine/app/window.h"

#include <SDL.h>
#include <dlfcn.h>
#include <link.h>

#include <algorithm>

#include "engine/base/log.h"

namespace engine {
namespace {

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
    if (*library->dlpi_name) dlopen(library->dlpi_name, RTLD_NOW | RTLD_NOLOAD | RTLD_NODELETE);
    return 0;
}

// Smaller in the same shape where the screen has no room for it.
Size fitted(Size pixels) {
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0) return pixels;
    const float scale = std::min(
        {1.0f, static_cast<float>(room.w) / pixels.width, static_cast<float>(room.h) / pixels.height});
    return {pixels.width * scale, pixels.height * scale};
}

}  // namespace

std::unique_ptr<Window> Window::open(const std::string& title, Size pixels, WindowMode mode) {
    if (mode == WindowMode::headless) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        logf("window: no display: %s", SDL_GetError());
        return nullptr;
    }
    std::unique_ptr<Window> window(new Window);
    requestContext();
    if (mode != WindowMode::headless) pixels = fitted(pixels);
    window->window_ =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                         static_cast<int>(pixels.width), static_cast<int>(pixels.height), SDL_WINDOW_OPENGL);
    if (window->window_) window->context_ = SDL_GL_CreateContext(window->window_);
    if (!window->context_) {
        logf("window: no OpenGL ES 2.0: %s", SDL_GetError());
        return nullptr;
    }
    SDL_GL_SetSwapInterval(0);  // the main loop keeps the pace
    dl_iterate_phdr(keepLoaded, nullptr);
    return window;
}

Window::~Window() {
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Size Window::framePixels() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

void Window::poll(const std::function<void(const SDL_Event&)>& handle) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) handle(event);
}

void Window::present() { SDL_GL_SwapWindow(window_); }

Image Window::readFrame() const {
    const Size size = framePixels();
    return readPixels(static_cast<int>(size.width), static_cast<int>(size.height));
}

}  // namespace engine
