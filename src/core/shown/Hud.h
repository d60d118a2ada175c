#pragma once
#include "core/OverridableBool.h"
#include "core/Question.h"
#include "engine/Core.h"

class Dungeon;
class qvControl;
class qvGUIManager;
class qvPanel;
enum class DungeonDataDirection : int;

struct HudMargins {
    float left = 0, right = 0, top = 0;
};

// What players see beside the world while they play: hearts, coins, guns and items. It looks by itself at what they
// have; here the game says when none of it is to be seen. Without a HUD nothing comes of it.
class Hud {
public:
    static inline constinit Question<Hud*()> Instance{[]() -> Hud* { return nullptr; }};

    // All slides away until the same reason brings it back. An empty one is "generic".
    static void Hide(const std::string& reason = {});
    static void Show(const std::string& reason = {});
    // A fight, or what somebody says, needs the whole picture: the floor's name goes.
    static inline Event<void()> OnPictureNeeded;
    static inline Event<void()> OnPictureScaled;
    static inline Event<void(Dungeon* floor)> OnFloorShown;
    // Its cards stand below the buttons that change guns and items, wherever players have moved those.
    static inline constinit Question<void()> PlaceCards{[] {}};
    // What it takes of the picture at its edges while it is there, in parts of it: its numbers beside a text of that
    // width, and hearts with armour.
    static inline constinit Question<HudMargins(float width)> MarginsOfNumbers{[](float) { return HudMargins(); }};
    static inline constinit Question<HudMargins()> MarginsOfHearts{[] { return HudMargins(); }};

    virtual void HideCoreUI(const std::string& reason = {}) = 0;
    virtual void ShowCoreUI(const std::string& reason = {}) = 0;
    virtual bool IsCoreUIVisible() const = 0;
    // Guns and items; permanent is for the rest of the HUD's life.
    virtual void ToggleLowerPanels(bool targetVisible, bool permanent = false, const std::string& source = {}) = 0;
    virtual void SetForceHideGunPanel(bool value) = 0;
    virtual void SetForceHideItemPanel(bool value) = 0;
    virtual void ToggleUICamera(bool enable) = 0;  // with all that lies before it
    // The pause menu, and what it has opened.
    virtual bool IsPausePanelOpened() = 0;
    virtual bool HasOpenPauseSubmenu() = 0;
    virtual void ShowNoticeInMenu(const std::string& text) = 0;

    // --- What a scene adds ---

    virtual qvGUIManager* Manager() = 0;
    virtual qvControl* CardOfGuns() = 0;  // null while it can't be seen
    // Slides in from that side, and away again when reversed.
    virtual qvPanel* AddControlToMotionGroups(qvControl* control, DungeonDataDirection dir, bool nonCore = false) = 0;
    virtual void MoveNonCoreGroupOnscreen(qvControl* control, bool reversed = false) = 0;
    virtual void RemoveControlFromMotionGroups(qvControl* control) = 0;

    // The marks with which pads and the mouse aim are hidden.
    static inline OverridableBool CursorOverride{false};

protected:
    ~Hud() = default;
};
