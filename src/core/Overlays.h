#pragma once
#include "core/Question.h"
#include "engine/Core.h"

// Where something lies above the game, lowest first: what is said and asked in the game itself; the map; the menus of
// the HUD and the book; windows, and questions over them; what covers everything. In one place the later one lies
// above.
enum class OverlayPlace { Game, Speech, Map, Menu, Window, Question, Cover };

enum class OverlayTime { RunsOn, StopsAlone, StopsAlways };  // alone: unless a partner plays on elsewhere
enum class OverlayThumbs { Free, Locked, Hidden, HiddenOnly };

// What it takes from the game while it is there.
struct OverlayClaims {
    bool presses = true;  // whatever lies below hears no key, button, click or touch
    bool heroes = false;  // they stand still
    OverlayTime time = OverlayTime::RunsOn;
    OverlayThumbs thumbs = OverlayThumbs::Hidden;  // the controls on the touch screen
};

// The hold on its place above the game, a field of whoever lies there:
//     m_overlay.Open(this, OverlayPlace::Menu, {.heroes = true}, [this] { Close(); });
// It ends when it is closed, and by itself with its owner, or while he is switched off.
class Overlay {
public:
    // Takes it away when something stronger comes: a fight, the end of a life or a run. What has none stays.
    using Withdraw = std::function<void()>;

    Overlay() = default;
    Overlay(const Overlay&) = delete;
    Overlay& operator=(const Overlay&) = delete;
    ~Overlay() { Close(); }

    void Open(Component* owner, OverlayPlace place, const OverlayClaims& claims = {}, Withdraw withdraw = {});
    void Close();
    bool IsOpen() const;
    // Whether this frame's presses reach it, which whatever came later to the same place keeps for itself as well.
    bool Hears() const;

private:
    int m_id = 0;
};

// Everything that lies above the game.
class Overlays {
public:
    // Whether this frame's presses reach what lies there. Who has closed or opened something by a press keeps it to
    // himself: until the next frame nothing below hears any.
    static bool Hears(OverlayPlace place);
    static bool HoldHeroes();
    static bool StopTime();
    // Once a frame, since what stops time may end by itself.
    static void LetTimeFollow();
    static bool LockThumbs();
    static bool HideThumbs();

    // Until the next frame nobody hears anything, for a press that is meant for the program itself.
    static void TakePresses();
    // Takes away all that can be, the uppermost first.
    static void MakeWay();

    // Whether somebody elsewhere goes on while this player looks at a window.
    static inline constinit Question<bool()> IsTimeShared{[] { return false; }};
};
