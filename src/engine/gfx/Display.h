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
    std::string title = "Game";
    int width = 1280;
    int height = 720;
    bool isFullscreen = false;
};

// What the game is seen on. Without one, cameras behave as with DisplayKind::None at 1280 by 720.
class Display {
public:
    // False, and an error in the log, when there is no screen or no OpenGL ES 3.0.
    static bool Open(const DisplayOptions& options);
    static void Close();

    static DisplayKind Kind();
    // In pixels.
    static int Width();
    static int Height();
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
    // To be called when the window's size has changed.
    static void NoteResized();
};
