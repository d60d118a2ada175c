#pragma once
#include <string>

#include "engine/core/Event.h"
#include "engine/math/Rect.h"

struct SDL_Window;

enum class DisplayKind {
    Window,
    Offscreen,  // drawn by software into memory
    None,       // nothing is rasterised, but cameras work out what they see
};

struct DisplayOptions {
    DisplayKind kind = DisplayKind::Window;
    std::string title;
    int width = 1280;
    int height = 720;
    // Where that size has no room on the screen, a window gets one that suits it.
    bool isFitted = false;
    // It comes back to its size afterwards.
    bool isMaximized = false;
    bool isFullscreen = false;
};

// What the game is seen on. Without one, cameras behave as with DisplayKind::None at 1280 by 720.
class Display {
public:
    // False, and an error in the log, when there is no screen or no OpenGL ES 3.0.
    static bool Open(const DisplayOptions& options);
    static void Close();

    static DisplayKind Kind();
    // In pixels, and the same for a whole frame.
    static int Width();
    static int Height();
    // For pictures without a window. A window is resized by the Screen.
    static void Resize(int width, int height);
    // The part without cut-outs and rounded corners, in pixels from the lower left corner.
    static Rect SafeArea();
    static void SetSafeArea(const Rect& area);

    // Off, nothing is rasterised, as with DisplayKind::None.
    static void SetDrawing(bool isDrawing);
    // Targets have missed what was drawn meanwhile: who paints one only when something changes paints it again.
    static Event<void()> OnDrawingAgain;
    // Shows what was drawn; waits for the screen's next picture in a window.
    static void Present();
    // Some screens take a picture a second from a window that can't be seen, for which a game of two can't wait.
    static void SetWaitingForScreen(bool isWaiting);

    // For events and input; null without a window.
    static SDL_Window* Window();
    // Takes over what has become of the window since the last frame: its size, and whether anybody can see it. In the
    // midst of a frame only some of those who compare sizes would notice.
    static void BeginFrame();
};
