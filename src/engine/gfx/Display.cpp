/*
 * Opens one display at a time, be it a window, a software context without one or nothing, and
 * keeps it in s_display. Open closes the former one, makes the context and then the device that
 * draws with it; Close lets go of the device before the context. BeginFrame takes over the
 * window's size and visibility, and Present shows the screen's picture at the end. The real device
 * is current only while drawing is on and the window can be seen; otherwise the idle one takes its
 * place.
 */
#include "engine/gfx/Display.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL2/SDL.h>

#include <cstdlib>

#include "engine/gfx/GlesDevice.h"
#include "engine/platform/WindowPlace.h"

namespace {
// A context without a window, that of a driver that draws by software.
class OffscreenContext {
public:
    static std::unique_ptr<OffscreenContext> Make() {
        // Has to come before EGL starts. The last 0 keeps a value that the environment already
        // has.
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
        auto made = std::make_unique<OffscreenContext>();
        made->m_display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        // Without the 0, EGL would look for configurations that can draw into windows, which is
        // its default.
        const EGLint configWishes[] = {EGL_SURFACE_TYPE, 0, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_NONE};
        const EGLint contextWishes[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        EGLConfig config = nullptr;
        EGLint count = 0;
        if (!eglInitialize(made->m_display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_ES_API) ||
            !eglChooseConfig(made->m_display, configWishes, &config, 1, &count) || count == 0)
            return nullptr;
        made->m_context = eglCreateContext(made->m_display, config, EGL_NO_CONTEXT, contextWishes);
        return eglMakeCurrent(made->m_display, EGL_NO_SURFACE, EGL_NO_SURFACE, made->m_context) ? std::move(made)
                                                                                                : nullptr;
    }
    ~OffscreenContext() {
        if (!m_context) return;
        // A context that is still current would only be marked for destruction, so it is released
        // first.
        eglMakeCurrent(m_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(m_display, m_context);
    }

private:
    EGLDisplay m_display = EGL_NO_DISPLAY;
    EGLContext m_context = EGL_NO_CONTEXT;
};

class WindowContext {
public:
    static std::unique_ptr<WindowContext> Make(const DisplayOptions& options) {
        SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
        // On failure no object exists yet, so the destructor doesn't quit a subsystem that never
        // began.
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;
        // SDL reads these attributes when it makes the window and the context, so they are set
        // before both.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        auto made = std::make_unique<WindowContext>();
        const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                             (options.isMaximized ? SDL_WINDOW_MAXIMIZED : 0) |
                             (options.isFullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
        const Resolution size = SizeFor(options);
        made->window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                        size.width, size.height, flags);
        if (!made->window) return nullptr;
        SDL_SetWindowMinimumSize(made->window, WindowPlace::kLeast.width, WindowPlace::kLeast.height);
        made->m_context = SDL_GL_CreateContext(made->window);
        // The destructor cleans up here: it destroys the window and quits the subsystem, but skips
        // the context that is null.
        if (!made->m_context) return nullptr;
        SDL_GL_SetSwapInterval(1);
        SDL_StopTextInput();  // the system begins with it on; a ScreenKeyboard turns it on
        return made;
    }
    ~WindowContext() {
        if (m_context) SDL_GL_DeleteContext(m_context);
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    SDL_Window* window = nullptr;

private:
    // Windows are opened on the first screen.
    static Resolution SizeFor(const DisplayOptions& options) {
        // The usable part of the screen, without bars of the system. If it can't be found out, the
        // size stays as asked.
        SDL_Rect room;
        if (!options.isFitted || SDL_GetDisplayUsableBounds(0, &room) != 0) return {options.width, options.height};
        return WindowPlace::Fit({options.width, options.height}, {room.w, room.h});
    }

    SDL_GLContext m_context = nullptr;
};

struct OpenDisplay {
    DisplayKind kind = DisplayKind::None;
    int width = 1280, height = 720;
    Rect safeArea;  // empty: everything
    std::unique_ptr<OffscreenContext> offscreen;
    std::unique_ptr<WindowContext> window;
    std::unique_ptr<Device> device;
    bool isDrawing = true;
    bool isSeen = true;
};
OpenDisplay s_display;

void TakeSize() {
    int width = 0, height = 0;
    // In pixels, which can be more than the window's own units: 1280 by 720 may be 2560 by 1440 on
    // a dense screen. Resize is called only on a change, since it also forgets the safe area.
    SDL_GL_GetDrawableSize(s_display.window->window, &width, &height);
    if (width != s_display.width || height != s_display.height) Display::Resize(width, height);
}

void ApplyDrawing() {
    const bool isDrawn = s_display.isDrawing && s_display.isSeen;
    Device::SetCurrent(isDrawn ? s_display.device.get() : nullptr);
    // Comes after the device is current again, so that listeners can paint at once.
    // SetDrawing(true) calls them even if drawing was on already.
    if (isDrawn) Display::OnDrawingAgain();
}
}  // namespace

Event<void()> Display::OnDrawingAgain;

bool Display::Open(const DisplayOptions& options) {
    Close();
    s_display.kind = options.kind;
    s_display.width = options.width;
    s_display.height = options.height;
    if (options.kind == DisplayKind::Window) {
        s_display.window = WindowContext::Make(options);
        if (!s_display.window) Log::Error("No window can be opened: {0}", SDL_GetError());
    } else if (options.kind == DisplayKind::Offscreen) {
        s_display.offscreen = OffscreenContext::Make();
        if (!s_display.offscreen) Log::Error("No offscreen display can be opened (EGL error {0:#x})", eglGetError());
    }
    if (s_display.window || s_display.offscreen) s_display.device = NewGlesDevice();
    // DisplayKind::None needs no device and succeeds; SetCurrent then gets null and picks the idle
    // one.
    if (options.kind != DisplayKind::None && !s_display.device) {
        Close();
        return false;
    }
    // The window may have got another size than the one asked for, so it is read before the first
    // frame.
    if (s_display.window) TakeSize();
    Device::SetCurrent(s_display.device.get());
    return true;
}

void Display::Close() {
    Device::SetCurrent(nullptr);
    DeviceObject::NoteNewDevice();  // what the last one has made ends with it
    // Goes first, while its context still lives: the assignment below replaces the members in the
    // order of their declaration, and so the contexts before the device. It also brings back the
    // size of 1280 by 720 and switches drawing on.
    s_display.device = nullptr;
    s_display = {};
}

DisplayKind Display::Kind() { return s_display.kind; }
int Display::Width() { return s_display.width; }
int Display::Height() { return s_display.height; }

void Display::Resize(int width, int height) {
    s_display.width = width;
    s_display.height = height;
    // It was measured for the old size; empty, it stands for the whole display again.
    s_display.safeArea = {};
}

void Display::BeginFrame() {
    if (!s_display.window) return;
    TakeSize();
    const Uint32 flags = SDL_GetWindowFlags(s_display.window->window);
    const bool isSeen = (flags & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) == 0;
    // Stores the new state and compares it with the old one, so the device changes and listeners
    // are called only when the window appears or vanishes.
    if (std::exchange(s_display.isSeen, isSeen) != isSeen) ApplyDrawing();
}

Rect Display::SafeArea() {
    if (s_display.safeArea.width > 0) return s_display.safeArea;
    return {0, 0, static_cast<float>(s_display.width), static_cast<float>(s_display.height)};
}

void Display::SetSafeArea(const Rect& area) { s_display.safeArea = area; }

void Display::SetDrawing(bool isDrawing) {
    s_display.isDrawing = isDrawing;
    ApplyDrawing();
}

void Display::Present() {
    if (!s_display.window || !s_display.isSeen) return;
    int width = 0, height = 0;  // not the picture's, when the window has changed since the frame began
    SDL_GL_GetDrawableSize(s_display.window->window, &width, &height);
    // With drawing switched off the idle device shows nothing here, but the swap below still takes
    // place.
    Device::Current().ShowOnWindow(RenderTarget::Screen(), width, height);
    SDL_GL_SwapWindow(s_display.window->window);
}

void Display::SetWaitingForScreen(bool isWaiting) {
    if (s_display.window) SDL_GL_SetSwapInterval(isWaiting ? 1 : 0);
}

SDL_Window* Display::Window() { return s_display.window ? s_display.window->window : nullptr; }
